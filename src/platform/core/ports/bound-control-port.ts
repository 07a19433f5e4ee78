/**
 * What the data layer uses of a control that is bound to a column. The control's other members are
 * its own affair.
 */
export interface OxBoundControlPort {
  /** The binding as it was given, empty or missing on an unbound control. */
  readonly oxbinding?: string;
  readonly: boolean;
  readonly value?: unknown;
  /** The value as the control shows it, which may not have reached the column yet. */
  getNativeValue?(): unknown;
  /** Reads, or with an argument sets, whether losing the focus has no effect for now. */
  preventBlurByViewChange(prevent?: boolean): boolean | undefined;
  /** Takes the focus back from another control, which can't hold on to it. */
  takeFocusBack(): void;
}
