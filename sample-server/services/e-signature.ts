import { randomUUID } from 'node:crypto';
import type { Company, UserAccount } from '../company/company.ts';
import { completeEnvelope } from '../company/envelopes.ts';
import { escapeXml } from '../files/text.ts';
import type { Call, Service } from '../operation.ts';
import { loginRequired, ServerError } from '../protocol.ts';
import { requireRight } from './document-rights.ts';
import type { ServedFile } from './files.ts';

const accountId = '20394';

/** What the provider gives a user who has signed in there. */
function createProviderToken(company: Company, { record }: UserAccount) {
  const token = randomUUID();
  company.signatureTokens.set(token, record.Id);
  return { access_token: token, token_type: 'Bearer', expires_in: 28_800 };
}

/** Refuses whoever hasn't signed in at the provider, or comes with the token of somebody else. */
function requireSignIn({ company, user, request }: Call): void {
  const token = request.AuthData?.Token?.access_token;
  if (company.signatureTokens.get(token) !== user.record.Id) {
    throw new ServerError('Sign in at the signature service first.');
  }
}

function findEnvelope(company: Company, member: 'Id' | 'ProviderId', id: unknown) {
  for (const stored of company.documents) {
    const envelope = stored.SigPackages.find((candidate) => candidate[member] === id);
    if (envelope) return { stored, envelope };
  }
  throw new ServerError(`There is no envelope with the id ${id}.`);
}

function refreshToken({ company, user, request }: Call) {
  if (!company.signatureTokens.delete(request?.access_token)) {
    throw new ServerError('The signature service no longer knows this sign-in.');
  }
  return createProviderToken(company, user);
}

function createView(call: Call): string {
  requireSignIn(call);
  const { envelope } = findEnvelope(call.company, 'ProviderId', call.request.EnvelopeId);
  return `${call.address}/SignaturePage?envelope=${envelope.ProviderId}`;
}

/** Whoever was asked to sign has done so by the time somebody looks. */
function updateStatus(call: Call): string {
  requireSignIn(call);
  for (const id of call.request.ProviderIds) {
    completeEnvelope(findEnvelope(call.company, 'ProviderId', id).envelope, new Date());
  }
  return '';
}

function deleteEnvelope(call: Call): true {
  const { company, user, request } = call;
  if (request.DeleteInProvider) requireSignIn(call);
  const { stored, envelope } = findEnvelope(company, 'Id', request.SigEnvelopeId);
  requireRight(stored, user, 'modify');
  stored.SigPackages = stored.SigPackages.filter((other) => other !== envelope);
  return true;
}

/** What was sent out for signature, at a provider of its own. */
export const eSignatureService: Service = {
  GetDocuSignSettings: { run: () => ({ IsTrialAccount: true, AccountId: accountId }) },
  RefreshToken: { run: refreshToken },
  CreateView: { run: createView },
  UpdateStatus: { run: updateStatus },
  Delete: { run: deleteEnvelope },
};

/**
 * The provider sends the user's browser here after its sign-in. The client that asked for it, named
 * in the state together with its session, hears of it through the hub.
 */
function finishSignIn({ company, query }: Call): ServedFile {
  const state = JSON.parse(query['state'] ?? '{}');
  const user = company.sessions.get(state.Token);
  if (!user) throw loginRequired('InvalidConnection');
  if (!query['code'] || !company.hub.isConnected(state.ConnectionId)) {
    throw new ServerError('Nobody waits for this sign-in.');
  }
  const account = { is_default: true, account_id: accountId, base_uri: 'https://sign.example' };
  const notice = {
    UserInfo: { accounts: [account] },
    IsDesignatedUser: state.IsDesignatedUser === true,
    Token: createProviderToken(company, user),
  };
  company.hub.send('onSendDocuSign', [notice], state.ConnectionId);
  return page('You are signed in. Go back to your documents.');
}

function showEnvelope({ company, query }: Call): ServedFile {
  const { Name } = findEnvelope(company, 'ProviderId', query['envelope']).envelope;
  return page(`The signature service shows "${Name}" here.`);
}

function page(text: string): ServedFile {
  return {
    type: 'text/html; charset=utf-8',
    content: `<!doctype html><title>Signatures</title><p>${escapeXml(text)}</p>`,
  };
}

/** Pages that open outside the client. */
export const signaturePages: Service = {
  'DocuSignHandlers/DocuSignAuthenticationHandler.ashx': { needsToken: false, run: finishSignIn },
  SignaturePage: { needsToken: false, run: showEnvelope },
};
