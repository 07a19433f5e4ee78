/**
 * The one shared record of the build. Sign-in sets the two addresses, and every reader sees the
 * current values.
 */
export const environment = {
  production: true,
  /** Address of the document server. */
  baseUrl: '',
  /** Address of the web server. */
  webServerUrl: '',
};
