import type { TemplateRef } from '@angular/core';
import type {
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import type { OxActionItem, OxActionsModel } from '../actions/action-items';
import type { OxHeroBarModel } from './hero-bar-model';
import type { OxStatusModel } from './status';

/** An entry of the context menu that a view builds from its actions. */
export type OxViewContextMenuItem = Pick<
  OxActionItem,
  'id' | 'sysType' | 'icon' | 'disabled' | 'oxBinding' | 'showInDataTree' | 'divider' | 'sequence'
> & {
  text?: string;
  onAction(model: object, item: OxActionItem): void;
};

/** The badge beside a view's title. */
export interface OxTitleBadge {
  /** A text, or the string id of one. */
  text: string;
  icon?: string;
}

/** The model of a screen's view. The view and shell services hold that of the screen on show. */
export interface OxViewModel extends OxComponentModel {
  /** A text, or the string id of one. */
  title?: string;
  titleBadge?: OxTitleBadge;
  showTitleBadge?: boolean;
  titleBadgeModel?: OxComponentModel;
  subTitleTemplate?: TemplateRef<unknown>;
  showDynamicTemplete?: TemplateRef<unknown>;
  status?: OxStatusModel;
  showStatus?: boolean;
  /** Installed when the view appears; later ones by `OxViewService.setActionsModel`. */
  actions?: OxActionsModel;
  showActions?: boolean;
  /** Set by the action toolbar while it shows secondary icons. */
  isSecondaryToolBarVisible?: boolean;
  heroBar?: OxHeroBarModel;
  showHeroBar?: boolean;
  showMobileHeroBar?: boolean;
  enableNavigation?: boolean;
  showViewHelp?: boolean;
  /** Whether the view's first control gets the focus when the view is shown. */
  autoTabIndex?: boolean;
  showMenuButton?: boolean;
  /** What the phone bar shows of the screen. */
  actionData?: OxActionItem[];
  /** Built from the actions. */
  contextMenu?: { items: OxViewContextMenuItem[] };
  showProgressBar?: boolean;
  /**
   * Called for files dropped or dragged anywhere on the page outside the header, which hands them
   * to the action with the id "erp-attachments".
   */
  oxOnFileDrop?: (event: DragEvent) => void;
  oxOnFileDragging?: (event: DragEvent) => void;
  onSetActionsModel?: (actions: OxActionsModel | undefined) => void;
  onSetContextMenuModel?: (actions: OxActionsModel | undefined) => void;
  oxOnHelpClick?: OxComponentEventHandler;
}
