/*
 * Makes the envelopes in which a document version went out for signature, one for each state it is
 * given, and lets one be completed later. Both ways build the signed copy with the same helper, so
 * its id doesn't depend on when the envelope was completed.
 */
import { idOf } from './ids.ts';

/** How far an envelope or one of its recipients is; the numbers travel. */
export const envelopeStates = { sent: 2, completed: 16, voided: 256 };

export type EnvelopeState = keyof typeof envelopeStates;

/**
 * The order counts: it gives the recipients their numbers 1 and 2 and the last digit of their ids.
 */
const signers = ['Olivia Hart', 'Anna Keller'];

/** What was sent out for signature, the oldest first. Only a completed envelope has a signed copy. */
export function createEnvelopes(
  states: readonly EnvelopeState[],
  versionId: string,
  title: string,
  n: number,
  sent: Date,
) {
  return states.map((state, index) => {
    // The second envelope of document 7 is number 701, and its recipients are 7010 and 7011.
    const id = idOf('envelope', n * 100 + index);
    // Each further envelope starts a day after the one before, which keeps the list in order of
    // age.
    const created = new Date(sent.getTime() + index * 86_400_000);
    const modified = new Date(created.getTime() + 5 * 3_600_000);
    return {
      Id: id,
      Name: title,
      ProviderId: `7c0f4a11-0000-4000-9000-${String(n * 100 + index).padStart(12, '0')}`,
      ProviderAccountId: '20394',
      CreatedOn: created,
      ModifiedOn: modified,
      Status: envelopeStates[state],
      IsAncillary: false,
      Exceptions: state === 'voided' ? 'The second signer has left the company.' : null,
      DocumentVersionId: versionId,
      Recipients: signers.map((name, order) => ({
        Id: idOf('recipient', (n * 100 + index) * 10 + order),
        SigEnvelopeId: id,
        RecipientId: String(order + 1),
        Name: name,
        Email: `${name.toLowerCase().replace(' ', '.')}@alderfinch.example`,
        Order: order + 1,
        Status: envelopeStates[state],
        StatusDate: modified,
      })),
      ContentItems: state === 'completed' ? [createSignedContent(id)] : [],
    };
  });
}

export type Envelope = ReturnType<typeof createEnvelopes>[number];

/**
 * Swaps the first two characters of the envelope's id, so the copy has an id of its own that can
 * be derived again at any time.
 */
function createSignedContent(envelopeId: string) {
  return { Id: envelopeId.replace(/^../, '93'), SigEnvelopeId: envelopeId, Order: 0 };
}

/** All have signed an envelope that was on its way. */
export function completeEnvelope(envelope: Envelope, now: Date): void {
  // A voided or completed envelope keeps its state and dates, so a second call changes nothing.
  if (envelope.Status !== envelopeStates.sent) return;
  envelope.Status = envelopeStates.completed;
  envelope.ModifiedOn = now;
  envelope.ContentItems = [createSignedContent(envelope.Id)];
  for (const recipient of envelope.Recipients) {
    recipient.Status = envelopeStates.completed;
    recipient.StatusDate = now;
  }
}
