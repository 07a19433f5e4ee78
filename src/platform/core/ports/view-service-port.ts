import type { OxModel } from '../objects/model-object';

/** What components use of the shell's view service, which registers as "OxViewService". */
export interface OxViewServicePort {
  /** Whether the view is shown in a designer. */
  readonly isDesignMode: boolean;
  readonly model: OxModel;
  /** Whether automatic focus may go to this element. */
  isFocusable(element: Element | null | undefined): boolean;
  /** Focuses the first control that wants it, under the element or in the current view. */
  setFocus(element?: Element): void;
  /** Acts on Escape and Enter while a slide-out panel is open. */
  executeActionOnKeyDown(event: unknown, eventId: string): void;
}
