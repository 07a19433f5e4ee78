/** What a web server tells of itself. */
export interface WebServerData {
  /** Whether the server fronts several zones, so that the user's zone must be looked up. */
  Proxy: boolean;
  MoveInProgress: boolean;
  UpdatedToken: string | null;
  Version: string | null;
  /** Address of the application server, which answers the client's calls. */
  ServerUrl: string;
  /** Address of the zone's web server. */
  ZoneUrl: string;
}

/** A zone that knows the user. */
export interface ZoneLoginPackage {
  /** Address of the zone's web server. */
  WebUrl: string;
  DisplayValue: string;
  Description: string;
}

/** The server to sign in to, or the zones to choose it from. */
export interface ZoneServerData {
  WebServerData: WebServerData;
  /** Null when there is nothing to choose; empty when no zone knows the user. */
  ZoneLoginPackages: ZoneLoginPackage[] | null;
}
