/** Texts of the REST layer and of the connectivity service. */
export const restStrings = {
  $id: 'ox.rest',
  $source: 'Quarl',
  message: 'Please wait, making REST call...',
  invalidToken: 'Invalid ERP token was provided. Please pass a valid token.',
  exit: 'Exit',
  retry: 'Retry',
  msgLostConnection:
    'The services are offline. You can press Retry to attempt to restore connectivity or press Exit to exit the application',
  msgReconnecting: 'The server connection has been lost. We are trying to re-connect...',
};
