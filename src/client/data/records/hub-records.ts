import { flag, nested, text, valuesOf } from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';
import { ServerException, VersionNumber } from '@client/data/records/shared-records';

/** A desktop program of the same user, which has found this page at the server. */
export class BrowserConnectPackage extends record({
  InstanceId: text,
  ConnectionId: text,
  BrowserConnectionId: text,
  ClientVersion: nested(VersionNumber),
  Exception: nested(ServerException),
}) {}

export class MessagePackage extends record({
  /** The id of a message that was too long for the hub. */
  MessageId: text,
}) {}

/** Has another client of the hub do something. */
export class InvokeMethodPackage extends extend(MessagePackage, {
  DestinationId: text,
  TransactionId: text,
  Method: text,
  Arguments: valuesOf<unknown>(),
  Anonymous: flag,
}) {}
