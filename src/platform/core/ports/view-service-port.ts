/** What others change of the view on show. */
interface OxViewOnShow {
  // The class belongs to a higher layer.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  componentInstance?: any;
  isSecondaryToolBarVisible?: boolean;
}

/** What components use of the shell's view service, which registers as "OxViewService". */
export interface OxViewServicePort {
  /** Whether the view is shown in a designer. */
  readonly isDesignMode: boolean;
  readonly model: { readonly view?: OxViewOnShow };
  /** Whether automatic focus may go to this element. */
  isFocusable(element: Element | null | undefined): boolean;
  /** Focuses the first control that wants it, under the element or in the current view. */
  setFocus(element?: Element): void;
  /** Acts on Escape and Enter while a slide-out panel is open. */
  executeActionOnKeyDown(event: unknown, eventId: string): void;
}
