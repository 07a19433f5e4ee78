import type { Observable } from 'rxjs';

/** What a rule does to a control. */
export enum OxRowRuleStatusAction {
  Bold = 0,
  Error = 1,
  Warning = 2,
  Info = 3,
  Success = 4,
  OK = 5,
  Highlight = 6,
  Disabled = 7,
  Mandatory = 8,
  Invisible = 9,
  ReadOnly = 10,
  Required = 11,
  LabelText = 12,
  Status = 13,
  ShowInToolBar = 14,
  showInSecondaryToolBar = 15,
  ChangeImage = 16,
}

/** A condition outside the rows, whose value comes from a stream. */
// Each condition has a value type of its own.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export interface OxRuleCondition<T = any> {
  valueSubscriber: () => Observable<T>;
  comparer: (value: T) => boolean;
  /** The value, or a function that gives it, until the stream has delivered. */
  defaultValue?: T | (() => T);
  /** Turns a delivered value into the one that is compared. */
  valueRetriever?: (value: T) => T;
}
