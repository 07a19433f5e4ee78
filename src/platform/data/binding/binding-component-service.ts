import { Injectable } from '@angular/core';
import { OxRowRuleActionKind } from '@platform/core/enums/data-enums';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { dataLayer } from '../data-layer';
import type { OxControlAction } from '../rules/row-rule-actions';
import { OxRowRuleStatusAction } from '../rules/row-rule-types';
import { rowRuleActionData } from './binding-event';
import type { OxBindingEvent, OxParsedBinding } from './binding-event';
import { OxBindingService } from './binding-service';

/** What is known of a bound item: its own settings, what the rules say, and whether there is data. */
export interface OxSysBinding {
  org_disabled?: boolean;
  org_readonly?: boolean;
  org_hidden?: boolean;
  org_showInToolBar?: boolean;
  org_showInSecondaryToolBar?: boolean;
  org_index?: number;
  rr_disabled?: boolean;
  rr_readonly?: boolean;
  rr_hidden?: boolean;
  rr_showInToolBar?: boolean;
  rr_showInSecondaryToolBar?: boolean;
  rr_index?: number;
  key_disabled?: boolean;
}

/** An item of a list, menu or tool bar that may be bound to a column. */
export interface OxBoundItem {
  oxBinding?: string;
  disabled?: boolean;
  readonly?: boolean;
  hidden?: boolean;
  showInToolBar?: boolean;
  showInSecondaryToolBar?: boolean;
  readonly inactive?: boolean;
  readonly index?: number;
  sequence?: number;
  /** Stays enabled without data, so that a key can be entered. */
  isKeyField?: boolean;
  sysBinding?: OxSysBinding;
}

/** The settings of an item that rules can add to. */
const settings = [
  'disabled',
  'readonly',
  'hidden',
  'showInToolBar',
  'showInSecondaryToolBar',
] as const;
type Setting = (typeof settings)[number];

const settingOfAction: Partial<Record<OxRowRuleStatusAction, Setting>> = {
  [OxRowRuleStatusAction.ReadOnly]: 'readonly',
  [OxRowRuleStatusAction.Disabled]: 'disabled',
  [OxRowRuleStatusAction.Invisible]: 'hidden',
  [OxRowRuleStatusAction.ShowInToolBar]: 'showInToolBar',
  [OxRowRuleStatusAction.showInSecondaryToolBar]: 'showInSecondaryToolBar',
};

/** Gives plain items that are bound to a column the state that bound controls have. */
@Injectable({ providedIn: 'root' })
export class OxBindingComponentService extends OxServiceBase {
  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxBindingComponentService', configKey: 'ox.binding' };
  }

  /** Sets a bound item up once, and brings its state up to date. */
  setBindingItem(item: OxBoundItem): void {
    if (item.oxBinding && !item.sysBinding) {
      installState(item);
    }
    this.setItemInitialBindingSettings(item);
  }

  /** The items that are to be shown, bound ones with their present state. */
  getVisibleItems<T extends OxBoundItem>(items: T[], skipSetup = false): T[] {
    if (!skipSetup) {
      items.filter((item) => item.oxBinding).forEach((item) => this.setBindingItem(item));
    }
    return items.filter((item) => !item.hidden && item.sysBinding?.rr_hidden !== true);
  }

  /** Reads from the bound view whether there is data, and what its rules say. */
  setItemInitialBindingSettings(item: OxBoundItem, parsedBinding?: OxParsedBinding): void {
    if (!item.oxBinding) {
      return;
    }
    const binding = parsedBinding ?? OxBindingService.parseBinding(item.oxBinding);
    const view = dataLayer.model?.view(binding);
    if (item.sysBinding && !item.isKeyField) {
      item.sysBinding.key_disabled = !view?.hasData();
    }
    // A rule that has gone since says nothing of the item any more.
    settings.forEach((setting) => delete item.sysBinding?.[`rr_${setting}`]);
    if (view) {
      const events = view.getDataRowRuleEvents(binding.view, binding.column);
      this.applyItemRowRules(events, item, binding);
    }
  }

  /** Takes over what rule events say about the item's column. */
  applyItemRowRules(
    events: readonly OxBindingEvent[],
    item: OxBoundItem,
    parsedBinding?: OxParsedBinding,
  ): void {
    const { sysBinding } = item;
    if (!item.oxBinding || !sysBinding) {
      return;
    }
    const binding = parsedBinding ?? OxBindingService.parseBinding(item.oxBinding);
    for (const event of events) {
      const data = rowRuleActionData(event);
      const isForItem = OxBindingService.isBindingEqual(
        { view: binding.view, column: event.column, oxBinding: '' },
        binding,
      );
      if (isForItem && data?.action.dataActionKind === OxRowRuleActionKind.control) {
        const setting = settingOfAction[(data.action as OxControlAction).action!];
        if (setting) {
          sysBinding[`rr_${setting}`] = data.result;
        }
      }
    }
  }
}

function installState(item: OxBoundItem): void {
  const state: OxSysBinding = { org_index: item.sequence };
  const properties: PropertyDescriptorMap = {
    inactive: property(() => Boolean(item.disabled || item.readonly)),
    index: property(() => state.org_index || state.rr_index),
  };
  for (const setting of settings) {
    state[`org_${setting}`] = item[setting];
    properties[setting] = property(
      () =>
        Boolean(state[`org_${setting}`] || state[`rr_${setting}`]) ||
        (setting === 'disabled' && state.key_disabled === true),
      (value: boolean) => (state[`org_${setting}`] = value),
    );
  }
  item.sysBinding = state;
  Object.defineProperties(item, properties);
}

function property<T>(get: () => T, set?: (value: T) => void): PropertyDescriptor {
  return { get, set, enumerable: true, configurable: true };
}
