import { decodeBase64 } from './base64';

/**
 * The payload text of a JSON Web Token, for display only: its signature is not checked. Empty when
 * the text is no such token.
 */
export function readTokenPayload(token: string | null | undefined): string {
  const payload = (token ?? '').split('.')[1] ?? '';
  try {
    const bytes = decodeBase64(payload.replace(/-/g, '+').replace(/_/g, '/'));
    return new TextDecoder().decode(bytes);
  } catch {
    return '';
  }
}
