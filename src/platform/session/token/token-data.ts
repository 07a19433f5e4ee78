/** The platform's access token with what is needed to renew it. */
export interface OxTokenData {
  /** The server that the token belongs to; empty for tokens of identity providers. */
  url: string;
  userId: string;
  password: string;
  /** Nothing when the server answered without a bearer token. */
  token?: string;
  createdUTC: number;
  /** The token's end in milliseconds since 1970. */
  expiresUTC: number;
  expiresInSecs: number;
  /** For the cookie that a desktop shell keeps. */
  sameSite?: string;
}

/** A token as a server or an identity provider hands it out. */
export interface OxTokenAnswer {
  AccessToken?: string;
  /** "Bearer" for a token that can be used. */
  TokenType?: string;
  /** In seconds. */
  ExpiresIn?: number;
}
