/*
 * Describes e-signature envelopes: `SigPackage` holds its recipients and content items as lists of
 * the other two classes, which must come first because `listOf` receives them while the module
 * loads.
 */
import type { SigEnvelopeStatus } from '@client/data/enums/workflow-enums';
import { date, flag, id, listOf, plain, text, whole } from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';

/**
 * Has a status of its own, apart from that of the envelope, so the two are to be read separately.
 */
export class SigRecipient extends record({
  Id: id,
  SigEnvelopeId: id,
  RecipientId: text,
  Name: text,
  Email: text,
  Order: whole,
  Status: plain<SigEnvelopeStatus>(),
  StatusDate: date,
}) {}

export class SigContentItem extends record({
  Id: id,
  SigEnvelopeId: id,
  Order: whole,
}) {}

/** An e-signature envelope of an entity. */
export class SigPackage extends record({
  Id: id,
  Name: text,
  /** The envelope's id at the provider. */
  ProviderId: text,
  ProviderAccountId: text,
  CreatedOn: date,
  ModifiedOn: date,
  Status: plain<SigEnvelopeStatus>(),
  IsAncillary: flag,
  Exceptions: text,
  DocumentVersionId: id,
  PackageId: id,
  Recipients: listOf(SigRecipient),
  /** Empty while nothing has been signed. */
  ContentItems: listOf(SigContentItem),
}) {}
