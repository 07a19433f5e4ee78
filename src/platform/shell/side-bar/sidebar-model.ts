import { InjectionToken } from '@angular/core';
import type { ComponentRef, Type, ViewRef } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import type { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import type { OxExpansion, OxPosition, OxRenderMode } from '@platform/core/enums/shell-enums';

/** A side bar and the panel that it shows. Owners keep the record to show the same panel again. */
export interface OxSidebarModel extends OxComponentModel {
  /** The panel's component. */
  component?: Type<unknown>;
  /** Loads the component the first time that it is needed. */
  componentLoader?: () => Promise<Type<unknown>>;
  /** The panel's model. */
  componentModel?: OxPanelModel;
  position?: OxPosition;
  /** In pixels, or a CSS length. */
  width?: number | string;
  expansion?: OxExpansion;
  pinned?: boolean;
  allowPinning?: boolean;
  /** Whether the menu bar decides about pinning, for all its side bars at once. */
  menuBarPinning?: boolean;
  mode?: OxRenderMode;
  allowResizing?: boolean;
  /** The settings path of the width, shared by all users. */
  storageKey?: string;
  statusValue?: OxMessageStatus;
  /** The panel that was created, kept to be shown again. */
  viewRef?: ViewRef;
  componentRef?: ComponentRef<unknown>;
  /** Called whenever the panel has been created. */
  onLoad?: () => void;
  /** Answers the user's swipe in place of closing at once. */
  onDismiss?: () => void;
  /** Presses the close icon of the panel's frame; answers whether there is one. */
  pressCloseIcon?: () => boolean;
  oxOnExpand?: OxComponentEventHandler;
  oxOnCollapse?: OxComponentEventHandler;
}

/** What side bars read of the model of the panel that they show. */
export interface OxPanelModel extends OxComponentModel {
  /** A text, or the string id of one. */
  title?: string;
  /** Whether the panel is hidden, not taken out of the page, when another one takes its place. */
  stayInDOM?: boolean;
  /** Whether the panel is created anew at each opening. */
  shouldDestroyOnClose?: boolean;
  /** Called when the panel is shown, with whether it was created for this. */
  onPanelComponentLoaded?: (isFirstLoad: boolean) => void;
}

/** A panel that a side bar has brought into the page. */
export interface OxLoadedPanel {
  viewRef?: ViewRef;
  componentRef?: ComponentRef<unknown>;
  /** Whether the panel was created now. */
  firstLoad: boolean;
}

/** The side bar, as its panel and the panel's parts see it. */
export interface OxPanelHost {
  readonly model: OxSidebarModel;
  readonly isExpanded: boolean;
  readonly isPinned: boolean;
  /** Whether the side bar is open: now, and at every change. */
  readonly expansionChanges: Observable<boolean>;
}

/** The side bar that hosts a component, if any does. */
export const OX_PANEL_HOST = new InjectionToken<OxPanelHost>('OxPanelHost');
