import { Injectable } from '@angular/core';
import { once, post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';

/** The e-signature service's own record of a sign-in, passed on as it came. */
export interface SignatureToken {
  /** Seconds. */
  expires_in?: number;
  [member: string]: unknown;
}

/** With what the server acts at the e-signature service for a user. */
export interface ESignAuthData {
  /** The address of the user's account there. */
  BaseUri: string;
  Token: SignatureToken;
  AccountId: string;
}

/** Envelopes at the e-signature service, which the server asks for its clients. */
@Injectable({ providedIn: 'root' })
export class ESignService extends serviceProxy('MaravelV2/ESign.svc/rest', 'ESign', {
  refreshToken: post<SignatureToken, SignatureToken>('RefreshToken', once),
  /** Nothing where no e-signature service is set up. */
  getDocuSignSettings: post<void, { IsTrialAccount?: boolean } | null>('GetDocuSignSettings'),
  /** The answer is the address of a page. */
  createView: post<
    { AuthData: ESignAuthData; EnvelopeId: string; NoCallback: true; CreateConsole: true },
    string
  >('CreateView'),
  /** The answer is what went wrong, if anything. */
  updateStatus: post<{ ProviderIds: string[]; AuthData: ESignAuthData }>('UpdateStatus'),
  /** The answer is true, or what went wrong. */
  deleteEnvelope: post<{
    SigEnvelopeId: string;
    DeleteInProvider: boolean;
    AuthData: ESignAuthData | null;
  }>('Delete', once),
}) {}
