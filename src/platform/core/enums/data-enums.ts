/** What happened to a data table. */
export enum OxDataTableChangeKind {
  load = 0,
  add = 1,
  clear = 2,
  delete = 3,
  replace = 4,
  modify = 5,
  commit = 6,
  rollback = 7,
}

/** The value that a data table writes into a row's `RowMod` field when it marks changes. */
export enum OxRowModValue {
  added = 'A',
  updated = 'U',
  deleted = 'D',
  unchanged = '',
}

/** The pointer of a row that has no unchanged copy. */
export enum OxOriginalPointer {
  added = -1,
}

/** How the rows of one data view are copied into another. */
export enum OxMergeMode {
  Replace = 'replace',
  Merge = 'merge',
}

export enum OxCriteriaJoin {
  and = 'and',
  or = 'or',
}

export enum OxCriteriaValueType {
  string = 'string',
  number = 'number',
  boolean = 'boolean',
  date = 'date',
}

export enum OxCriteriaOperator {
  eq = 'eq',
  neq = 'neq',
  gt = 'gt',
  ge = 'ge',
  lt = 'lt',
  le = 'le',
}

/** The comparison operators as criteria texts write them. */
export enum OxCriteriaOperatorSymbol {
  eq = '=',
  neq = '<>',
  gt = '>',
  ge = '>=',
  lt = '<',
  le = '<=',
}

/** The kind of a node of a parsed criteria. */
export enum OxCriteriaNodeKind {
  argument = 'a',
  operator = 'o',
  join = 'j',
  criteria = 'c',
  block = 'b',
  not = 'n',
}

/** Where a binding event comes from; decides the name under which it is broadcast. */
export enum OxBindingSourceType {
  OxValue = 'OxValue',
  DataView = 'OxDataView',
  General = 'General',
  OxButton = 'OxButton',
}

export enum OxRowRuleEventType {
  Action = 'Action',
  RuleBuilder = 'RuleBuilder',
}

/** CSS classes that row rules put on controls and grid rows. */
export enum OxRowRuleClass {
  Error = 'ox-row-rule-error',
  Warning = 'ox-row-rule-warning',
  Success = 'ox-row-rule-success',
  Info = 'ox-row-rule-info',
  Disabled = 'ox-row-rule-disabled',
}

export enum OxRowRuleActionKind {
  control = 0,
  user = 1,
  value = 2,
  disableRow = 3,
  disableRule = 4,
  custom = 5,
  rows = 6,
}

export enum OxRuleSetChangeKind {
  clear = 0,
  set = 1,
  add = 2,
  disabled = 3,
  condition = 4,
  criteria = 5,
  refresh = 6,
  remove = 7,
}
