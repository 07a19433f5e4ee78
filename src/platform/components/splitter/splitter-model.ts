import type { EventEmitter, TemplateRef } from '@angular/core';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import type { OxDesignableModel } from '../base/designable-component';

type PaneEmitter = EventEmitter<OxComponentEventArgs<OxSplitterPaneModel>>;

/** One pane. The splitter writes the size and the state that the user gives it. */
export interface OxSplitterPaneModel {
  template?: TemplateRef<unknown>;
  /** In pixels or per cent, such as "25%". A pane without a size takes what the others leave. */
  size?: string;
  min?: string;
  max?: string;
  /** False keeps the user from changing the size. */
  resizable?: boolean;
  /** False cuts off what doesn't fit. */
  scrollable?: boolean;
  /** Whether a press on the bar beside the pane closes and opens it. */
  collapsible?: boolean;
  collapsed?: boolean;
  /** The content of a pane that is hidden from the start is created when the pane is first shown. */
  hidden?: boolean;
  /** The event is the new size. */
  oxOnSizeChange?: PaneEmitter;
  /** The event is the new state. */
  oxOnCollapsedChange?: PaneEmitter;
  oxOnClick?: PaneEmitter;
}

export type OxSplitterPaneEvent = 'oxOnSizeChange' | 'oxOnCollapsedChange' | 'oxOnClick';

export interface OxSplitterModel extends OxDesignableModel {
  /** Panes that come before those written inside the splitter. */
  panes?: OxSplitterPaneModel[];
  /** "vertical" places the panes one above the other, anything else side by side. */
  orientation?: string;
  oxOnSplitBarClick?: OxComponentEventHandler;
  oxOnSplitBarDragStart?: OxComponentEventHandler;
  oxOnSplitBarDragEnd?: OxComponentEventHandler;
}
