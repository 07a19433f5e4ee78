/** The result by which an activity handler or a bound component says "cancel". */
export class OxCancelObject {
  private static shared?: OxCancelObject;

  /** The instance to return when there is nothing to tell beyond the cancelling itself. */
  static get CancelObject(): OxCancelObject {
    return (OxCancelObject.shared ??= new OxCancelObject());
  }

  constructor(
    public cancelCode = 0,
    public reason?: string,
    public data?: unknown,
  ) {}
}
