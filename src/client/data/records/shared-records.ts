import type { SecurityPermission, UserFlags } from '@client/data/enums/entity-enums';
import {
  content,
  date,
  flag,
  id,
  plain,
  text,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';

/** One entry of an access-control list. */
export class Permission extends record({
  EntityId: id,
  RoleOrUserId: id,
  PermissionLevel: plain<SecurityPermission>(),
}) {}

/** The server's error record. */
export class ServerException extends record({
  Message: text,
  Type: text,
  Stack: text,
  Data: value,
}) {}

/** A setting of the user or the company. */
export class SettingEntry extends record({
  Id: id,
  InstanceId: id,
  Name: text,
  Type: value,
  Value: content,
}) {}

/** The short form of an inbox, a folder or any other named entity with permissions. */
export class SlimInbox extends record({
  Id: id,
  Name: text,
  EffectivePermissions: plain<SecurityPermission>(),
  /** What the user may do inside; for a content type, whether documents can be added. */
  Permissions: plain<SecurityPermission>(),
}) {
  static readonly isSlim = true;
}

/** Documents in a folder or an inbox. */
export class ContainerArg extends record({
  ContainerId: id,
  ChildId: valuesOf<string>(),
}) {}

export class SlimCustomField extends extend(SlimInbox, {
  Type: value,
}) {}

export class SlimRole extends record({
  Id: id,
  Name: text,
  /** Whether the current user belongs to the role. */
  IsMember: flag,
}) {
  static readonly isSlim = true;
}

export class SlimUser extends record({
  Id: id,
  Username: text,
  Active: flag,
  Flags: plain<UserFlags>(),
  SiteUser: flag,
  Name: text,
  Permissions: value,
}) {
  static readonly isSlim = true;
}

/** One entry of a map, such as a user preference. */
export class KeyValue extends record({
  Key: text,
  Value: content,
}) {
  static readonly isSlim = true;
}

export class VersionNumber extends record({
  Major: whole,
  Minor: whole,
  Build: whole,
}) {}

/** A client connected to the server's hub. */
export class ClientConnection extends record({
  ConnectionId: text,
  UserId: id,
  MachineName: text,
  IPAddress: text,
  MachineId: text,
  Hub: text,
  PingStart: date,
  InstanceId: id,
  Domain: text,
}) {}
