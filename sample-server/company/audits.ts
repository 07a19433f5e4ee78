/** What somebody has done to a document. */
export interface Audit {
  EntityId: string;
  CreatedOn: Date;
  UserName: string;
  Guest: string;
  ActionType: string;
  Title: string;
  Description: string;
  IPAddressStr: string;
}
