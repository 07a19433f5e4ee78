/** The question whether to renew a session; "{timer}" becomes the seconds left. */
export const tokenStrings = {
  $id: 'ox.token',
  $source: 'Quarl',
  renewMessage: 'Your session is about to expire in {timer} seconds. Renew?',
  extendSessionMessage: 'If you press OK, the system will attempt to extend the current session.',
  tokenRenewalError: 'Token renewal operation failed.',
  signInFailed: 'You could not be signed in. Please try again.',
};
