/** A record of column values. Rows are held by reference and told apart by identity. */
// Rows come from servers and applications, which alone know the types of their columns.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type OxDataRow = Record<string, any>;
