/*
 * Declares the records for users, folders, scanning, company databases and data links as classes
 * whose fields come from a map of names to kinds. The map is an argument of `record` or `extend`,
 * which run while the module loads, so a class used by another has to stand above it:
 * `DataLinkQueryPackage` needs both `DataLinkQuery` and `DataLinkConnection`. The classes add no
 * methods of their own.
 */
import type {
  GatewayPermission,
  SecurityPermission,
  UserFlags,
} from '@client/data/enums/entity-enums';
import {
  date,
  flag,
  id,
  keyValues,
  listOfOwnType,
  nested,
  plain,
  text,
  value,
  valuesOf,
  whole,
} from '@client/data/records/field-kinds';
import { extend, record } from '@client/data/records/record';
import { SlimInbox } from '@client/data/records/shared-records';

/**
 * `plain` gets the enums of `Flags` and `DirectGatewayPermissions` as types alone, which are gone
 * at run time, so a value outside the enum isn't noticed here.
 */
export class User extends record({
  Id: id,
  Username: text,
  FirstName: text,
  LastName: text,
  Active: flag,
  Flags: plain<UserFlags>(),
  ConnectionId: text,
  DistinguishedName: text,
  UserPrincipalName: text,
  NetBiosName: text,
  InstanceAdmin: flag,
  HasPassword: flag,
  SiteUser: flag,
  Named: flag,
  DirectGatewayPermissions: plain<GatewayPermission>(),
  RoleMembership: valuesOf<string>(),
  IsMultiuser: flag,
  ReadOnlyUser: flag,
  RequireNewPassword: flag,
  PasswordExpired: flag,
  EmailValidated: date,
  IsProxyGuest: flag,
  ProxyGuestAuthId: id,
  LastLogon: date,
  IsGuest: flag,
}) {}

/**
 * A folder with its subfolders, nested to any depth. `listOf(FolderTree)` would throw here,
 * because a class can't be read until its own `extends` clause has been evaluated; hence
 * `listOfOwnType`.
 */
export class FolderTree extends extend(SlimInbox, {
  Children: listOfOwnType,
}) {
  /**
   * Narrows the type without creating a field. Without `declare`, the subclass could define
   * `Children` again as undefined after the base constructor has run, and the subfolders would be
   * lost.
   */
  declare Children: FolderTree[];
}

export class FolderWatcher extends record({
  FolderId: id,
  UserId: id,
}) {}

export class ScanSettings extends record({
  Id: id,
  Name: text,
  ScannerName: text,
  AdvancedSettings: value,
  Resolution: whole,
  Color: value,
  Duplex: flag,
  AutoSizeDetection: flag,
  PageSize: value,
  Landscape: flag,
  Rotation: value,
  Deskew: flag,
  Despeckle: flag,
  OnePagePerFile: flag,
  RemoveBlankPages: flag,
  RemoveBlankSides: flag,
  SplitMethod: value,
  SplitDetectSides: flag,
  BarcodeText: value,
  RemoveBarcodeCoversheet: flag,
  BarcodeType: value,
  BarcodeEnhancementOption: value,
  BarcodeReadMode: value,
  BarcodeBandHeight: value,
  BarcodeSpiralRadius: value,
  BarcodeSpiralStepAmt: value,
  BlankPageMargin: value,
  BlankPageThreshold: value,
  DefinedSplitMethodPageCount: whole,
  BarcodeRegionLeft: value,
  BarcodeRegionTop: value,
  BarcodeRegionWidth: value,
  BarcodeRegionHeight: value,
  BarcodeSettings: keyValues,
}) {}

/** A company database that the user may work in. */
export class CompanyInstance extends record({
  Id: id,
  CompanyId: id,
  /** Name of the database; the company has its own. */
  Name: text,
  Server: text,
  HostServer: text,
  HostDB: text,
  Description: text,
  Active: flag,
  Group: value,
  Created: date,
  CompanyName: text,
}) {}

export class ReportRunnerInfo extends record({
  Id: id,
  CompanyInstanceId: id,
  MachineId: id,
  MachineName: text,
}) {}

export class DataLinkQuery extends record({
  Id: id,
  ConnectionId: text,
  Name: text,
  QueryDefinition: text,
  UpdateDefinition: text,
  Created: date,
  Modified: date,
  EffectivePermissions: plain<SecurityPermission>(),
}) {}

export class DataLinkConnection extends record({
  Id: id,
  Name: text,
  DataLinkType: value,
  Definition: value,
  Created: date,
  Modified: date,
  MachineId: id,
  IsUninitialized: flag,
  EffectivePermissions: plain<SecurityPermission>(),
}) {}

/**
 * The query's own fields stay at the top level; the connection is nested as a record.
 */
export class DataLinkQueryPackage extends extend(DataLinkQuery, {
  DataLinkConnection: nested(DataLinkConnection),
  ReturnAllData: flag,
  DontValidateParameters: flag,
}) {}

export class RecognitionOptions extends record({
  BarcodeType: valuesOf<unknown>(),
  Enhancement: valuesOf<unknown>(),
  ReadMode: keyValues,
  OcrModules: keyValues,
  OcrCharFilters: keyValues,
  OcrLanguageCode: text,
}) {}
