export enum OxHttpMethod {
  Get = 0,
  Post = 1,
  Put = 2,
  Delete = 3,
  Options = 4,
  Head = 5,
  Patch = 6,
}

/** The expected body type of a REST call. */
export enum OxResponseType {
  json = 'json',
  text = 'text',
  blob = 'blob',
  arraybuffer = 'arraybuffer',
}

/** The comparison operators of the OData query builder. */
export enum OxFilterOperator {
  eq = 'eq',
  ne = 'ne',
  gt = 'gt',
  ge = 'ge',
  lt = 'lt',
  le = 'le',
  endswith = 'endswith',
  startswith = 'startswith',
  contains = 'contains',
}

/** The error name of a call that needs a token when none is held. */
export enum INVALID_TOKEN {
  INVALID_TOKEN = 'INVALID_TOKEN',
}
