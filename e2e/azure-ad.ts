/*
 * Plays the authorize, token and log-out addresses of Azure AD for one page by intercepting its
 * requests. An authorize request stores its nonce, which the ID token of a later token request has
 * to repeat. The refusal and the nonce are shared by all requests of the page, so sign-ins have to
 * follow one another.
 */
import type { Page } from '@playwright/test';

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');

/**
 * Answers in place of Azure AD, which knows one user. The function returned makes it refuse the next
 * sign-in.
 */
export async function playAzureAd(page: Page, user: string): Promise<(reason: string) => void> {
  let refusal = '';
  let nonce: string | null = null;
  await page.route('https://login.microsoftonline.com/**', async (route) => {
    const request = route.request();
    const { pathname, searchParams } = new URL(request.url());
    const leadTo = (address: string) =>
      route.fulfill({
        contentType: 'text/html',
        body: `<script>location.replace(${JSON.stringify(address)})</script>`,
      });
    const client_info = encode({ uid: user, utid: 'tenant' });
    if (pathname.endsWith('/logout')) {
      await leadTo(searchParams.get('post_logout_redirect_uri')!);
    } else if (pathname.endsWith('/authorize')) {
      // Kept for the token request, which doesn't carry it.
      nonce = searchParams.get('nonce');
      const answer: Record<string, string> = refusal
        ? { error: 'access_denied', error_description: refusal }
        : { code: 'code', client_info };
      // Cleared once used, so the sign-in after a refusal succeeds.
      refusal = '';
      const state = searchParams.get('state')!;
      await leadTo(
        `${searchParams.get('redirect_uri')}#${new URLSearchParams({ state, ...answer })}`,
      );
    } else {
      // The token built from these claims ends with a dot and an empty signature, in line with its
      // algorithm "none".
      const claims = { nonce, oid: user, sub: user, tid: 'tenant', preferred_username: user };
      await route.fulfill({
        headers: { 'access-control-allow-origin': '*' },
        json: {
          token_type: 'Bearer',
          scope: new URLSearchParams(request.postData()!).get('scope'),
          expires_in: 3600,
          // Names the directory that was chosen.
          access_token: pathname,
          id_token: `${encode({ alg: 'none' })}.${encode(claims)}.`,
          client_info,
        },
      });
    }
  });
  return (reason) => (refusal = reason);
}
