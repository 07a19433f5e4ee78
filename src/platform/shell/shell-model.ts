import type { OxComponentModel } from '@platform/components/base/component-model';
import type { OxActionItem, OxActionsModel } from './actions/action-items';
import type { OxSidebar } from './side-bar/sidebar';
import type { OxSlidingPanel } from './slide-outs/sliding-panel';
import type { OxViewModel } from './view/view-model';

/** A text of the indicator strip with a look of its own. */
export interface OxIndicatorItem {
  id?: string;
  text: string;
  color?: string;
  hidden?: boolean;
}

/** The strip that tells who works where. */
export interface OxIndicator {
  items?: string[];
  itemswithColor?: OxIndicatorItem[];
  userName?: string;
  plantName?: string;
  companyName?: string;
  disabled?: boolean;
}

/** The banner that names the mode the application runs in. */
export interface OxShellMode {
  modeText?: string;
  disabled?: boolean;
}

/** What the shell uses of the menu bar or the phone bar. */
export interface OxMenuBar {
  actions?: OxActionsModel;
  setActionData(items: OxActionItem[]): void;
}

/** The model of the shell's frame, with the live parts of the frame. */
export interface OxShellModel extends OxComponentModel {
  mode: OxShellMode;
  indicator?: OxIndicator;
  view?: OxViewModel;
  menuBarComponent?: OxMenuBar;
  slidingPanelComponent?: OxSlidingPanel;
  /** The side bar of the menu bar. */
  sidebarComponent?: OxSidebar;
  /** The lowest side bar of the slide-out panels. */
  firstSidebarComponent?: OxSidebar;
}
