/*
 * Gives the panels of a side bar their common start, hand-over and shut-down. On init the panel
 * passes its extension model and a width to the content and footer found in its template; when the
 * extension model is replaced later, the parts get the new one as well. Opening, closing and
 * pinning are reported through the panel's events and the callbacks in its model.
 */
import { Directive, EventEmitter, Output, ViewChild, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { OxComponentKind } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxShellPanelContent } from './shell-panel-content';
import type { OxPanelExtensionModel } from './shell-panel-content';
import { OxShellPanelFooter } from './shell-panel-footer';
import { OX_PANEL_HOST } from './sidebar-model';
import type { OxPanelHost, OxPanelModel } from './sidebar-model';

export interface OxBasePanelModel extends OxPanelModel {
  /** The second content area, one record for the panel and its parts. */
  extensionModel?: OxPanelExtensionModel;
  onPinnedChanged?: (isPinned: boolean) => void;
  oxOnActivate?: OxComponentEventHandler;
  oxOnDeactivate?: OxComponentEventHandler;
}

const widthWithoutHost = '290px';

/** Base of every panel that a side bar shows. */
@Directive()
export abstract class OxBasePanel<TModel extends OxBasePanelModel = OxBasePanelModel>
  extends OxBaseComponent<TModel>
  implements OnInit
{
  /** Tells that the panel's side bar has opened. */
  @Output() readonly oxOnActivate = new EventEmitter<OxComponentEventArgs>();
  /** Tells that it has closed. */
  @Output() readonly oxOnDeactivate = new EventEmitter<OxComponentEventArgs>();

  /**
   * Static queries are resolved before ngOnInit, which already writes to both parts. A part inside
   * a conditional block of the template would not be found.
   */
  @ViewChild(OxShellPanelContent, { static: true }) content?: OxShellPanelContent;
  @ViewChild(OxShellPanelFooter, { static: true }) footer?: OxShellPanelFooter;

  /** The side bar that shows the panel. */
  panelHost: OxPanelHost | undefined = inject(OX_PANEL_HOST, { optional: true }) ?? undefined;

  override getDefaultModel(): Partial<TModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxBasePanel',
      configKey: 'ox.base.panel',
      componentType: OxComponentKind.Container,
    };
  }

  /**
   * The base class goes first, then the parts are filled. The width is read once here: that of the
   * host's model, or 290px for a panel that stands in no side bar.
   */
  override ngOnInit(): void {
    super.ngOnInit();
    this.shareExtension();
    for (const part of this.parts) {
      part.model.activeWidth = this.panelHost ? this.panelHost.model.width : widthWithoutHost;
    }
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // Without this the parts would keep the record they got in ngOnInit.
    if (key === 'extensionModel') {
      this.shareExtension();
    }
  }

  /**
   * A template may leave out either part, so missing ones are dropped before the loops.
   */
  private get parts(): (OxShellPanelContent | OxShellPanelFooter)[] {
    return [this.content, this.footer].filter((part) => !!part);
  }

  /** Hands the panel's extension to its parts. */
  protected shareExtension(): void {
    this.parts.forEach((part) => (part.model.extensionModel = this.model.extensionModel));
  }

  activate(): void {
    this.oxEventHandler('oxOnActivate', this);
  }

  /** Also closes the panel's extension. */
  deactivate(): void {
    // The extension is marked as closed before the event is raised.
    const { extensionModel } = this.model;
    if (extensionModel) {
      extensionModel.extended = false;
    }
    this.oxEventHandler('oxOnDeactivate', this);
  }

  onPinnedChanged(isPinned: boolean): void {
    this.model.onPinnedChanged?.(isPinned);
  }
}
