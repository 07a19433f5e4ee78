import type { TemplateRef, Type } from '@angular/core';
import type { Subscriber } from 'rxjs';
import type {
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import type { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import type { OxActionItem } from '../actions/action-items';
import type { OxPanelModel } from '../side-bar/sidebar-model';

/** A footer button; any field of a button's model may be set besides. */
export interface OxSlidingPanelButton extends OxComponentModel {
  /** A text, or the string id of one. */
  labelText?: string;
  title?: string;
  /** Also decides the place: primary buttons stand at the right end. */
  style?: OxButtonStyle;
  oxBinding?: string;
  oxOnClick?: OxComponentEventHandler;
}

/** How a container panel ended. */
export interface OxSlidingPanelAnswer<T = unknown> {
  cancelled: boolean;
  data?: T;
}

/** One slide-out panel. The owner's record is shared by its component, its frame and the shell. */
export interface OxSlidingPanelModel extends OxPanelModel {
  /** Also the settings path under which the panel's width is kept. */
  id?: string;
  /** That path for a panel without an id. */
  storageKey?: string;
  status?: OxMessageStatus;
  /** The classes of the icon in the header, in place of that of the status. */
  iconClass?: string;
  buttons?: OxSlidingPanelButton[];
  hideClose?: boolean;
  showButtons?: boolean;
  showTitle?: boolean;
  showActions?: boolean;
  /** The toolbar in the header. */
  actionData?: OxActionItem[];
  data?: unknown;
  /**
   * Whether the panel stays, on top, when another screen or another panel opens: only its owner takes
   * it away.
   */
  survives?: boolean;
  /** Whether the panel frames another application. */
  containsIframe?: boolean;
  onOkHandler?(data?: unknown): void;
  /** Must close the panel: Escape, the close icon and a click beside it only call this. */
  onCancelHandler?(data?: unknown): void;
  onNoHandler?(data?: unknown): void;
  /** False keeps the panel open on Escape and on a click beside it. */
  collapseOnOutsideClick?(model: OxSlidingPanelModel): boolean;
  oxOnClose?: OxComponentEventHandler;
  oxOnIconClick?: OxComponentEventHandler;
}

/** The model of a panel that shows a template of its caller and answers through a stream. */
export interface OxSlidingPanelContainerModel extends OxSlidingPanelModel {
  template?: TemplateRef<unknown>;
  className?: string;
  /** Who waits for the answer. */
  observer?: Subscriber<OxSlidingPanelAnswer>;
  /** The open panel. */
  container?: { complete(cancelled: boolean, data?: unknown): void };
}

/** How a panel that an activity opened was left. */
export enum OxSlidingPanelAction {
  Ok = 'ok',
  Cancel = 'cancel',
  No = 'no',
}

export interface OxSlidingPanelResult {
  /** The id of the request. */
  id?: string;
  closeData?: unknown;
  action: OxSlidingPanelAction;
}

/** The panels that the platform's own controls ask for. */
export enum OxSlidingPanelId {
  SearchChipSelection = 'SearchChipSelection',
}

/** Asks for a panel whose component and model the handlers of an activity may supply. */
export interface OxSlidingPanelRequest {
  id?: string;
  component?: Type<unknown>;
  model?: OxSlidingPanelModel;
  /** Whether the panel may close. */
  returnHandler?: (result: OxSlidingPanelResult) => boolean;
}
