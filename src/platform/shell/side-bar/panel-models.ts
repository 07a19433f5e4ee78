import { copyProperties } from '@platform/core/objects/copy-properties';
import type { OxMenuBarItem } from '../menu-bar/menu-bar-item';
import type { OxBasePanelModel } from './base-panel';
import type { OxPanelExtensionModel } from './shell-panel-content';

/** What a panel shows that wants a width of its own. */
export interface OxWidePanelModel {
  panelWidth?: number | string;
  [field: string]: unknown;
}

/**
 * Hands the fields to the panel behind an item of the menu bar. The panel is created when the item
 * is opened first: until then the latest fields wait with the item.
 */
export function fillPanel(
  item: OxMenuBarItem,
  fields: object,
  extensionModel?: OxPanelExtensionModel,
): void {
  const fill = (model: OxBasePanelModel) => mergePanelModel(model, fields, extensionModel);
  if (item.panel) {
    fill(item.panel.model);
  } else {
    item.onLoad = fill;
  }
}

/** Copies the fields into a panel's model, record by record; an extension model is shared. */
export function mergePanelModel(
  model: OxBasePanelModel,
  fields: object,
  extensionModel?: OxPanelExtensionModel,
): void {
  copyProperties(fields, model, { overwrite: true });
  if (extensionModel) {
    model.extensionModel = extensionModel;
  }
}

/** Changes the panel's model, or adds the change to what waits for the panel. */
export function changePanel(item: OxMenuBarItem, change: (model: OxBasePanelModel) => void): void {
  if (item.panel) {
    change(item.panel.model);
  } else {
    const { onLoad } = item;
    item.onLoad = (model) => {
      onLoad?.(model);
      change(model);
    };
  }
}

/** Gives the side bar the width that the content of the panel wants; some panels have a default. */
export function takePanelWidth(item: OxMenuBarItem, contentField: string): void {
  changePanel(item, (model) => {
    const { panelWidth } = (model as Record<string, OxWidePanelModel>)[contentField];
    if (item.sidebar && panelWidth !== undefined) {
      item.sidebar.width = panelWidth;
    }
  });
}

/** Sets what the panel's extension shows, if the panel exists and has one. */
export function setExtensionContext({ panel }: OxMenuBarItem, context: unknown): void {
  const extensionModel = panel?.model.extensionModel;
  if (extensionModel) {
    extensionModel.extensionContext = context;
  }
}
