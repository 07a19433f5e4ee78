/** Data types of fields. */
export enum DataType {
  Empty = 0,
  Object = 1,
  Boolean = 3,
  Int16 = 7,
  Int32 = 9,
  Int64 = 11,
  Double = 14,
  Decimal = 15,
  DateTime = 16,
  String = 18,
  Date = 1000,
  Guid = 1001,
  BigDecimal = 1002,
}

/** Operators of a fielded search criterion. */
export enum SearchOperator {
  NotSet = 0,
  Equals = 1,
  Contains = 2,
  StartsWith = 3,
  HasNoValue = 4,
  GreaterThanOrEqualTo = 5,
  LessThanOrEqualTo = 6,
  Between = 7,
  Before = 8,
  After = 9,
  Today = 10,
  Yesterday = 11,
  LastSevenDays = 12,
  LastThirtyDays = 13,
  Month = 14,
  Year = 15,
  DoesNotEqual = 16,
  DoesNotContain = 17,
}

/** How a criterion joins the one before it. */
export enum Concatenation {
  AND = 1,
  OR = 2,
}

/** Searches that the server defines. */
export enum PredefinedSearch {
  None = 0,
  MyApprovals = 1,
  MyWorkflows = 2,
  MyAlerts = 3,
  RecentDocuments = 4,
}

/** Kinds of saved searches. */
export enum SavedSearchType {
  UserDefined = 0,
  RecentSearch = 1,
}
