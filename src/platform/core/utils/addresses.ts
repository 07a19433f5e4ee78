/** A server's address in its parts, as the session hands it to the REST service. */
export interface OxUrlResolver {
  /** Ends in "://". */
  protocol: string;
  /** The address without the protocol and without a "/" at its end. */
  serverName: string;
  /** The whole address; empty when there is no server. */
  serverUrl: string;
  restPath?: string;
  token?: string;
}

/** Takes an address apart; one without "http://" or "https://" gets the given protocol. */
export function resolveServerUrl(
  address: string | null | undefined,
  protocol?: string | null,
  restPath?: string,
  token?: string,
): OxUrlResolver {
  const text = (address ?? '').trim().replace(/\/$/, '');
  const ownProtocol = /^https?:\/\//i.exec(text)?.[0];
  const serverName = text.slice(ownProtocol?.length ?? 0);
  const usedProtocol =
    ownProtocol?.toLowerCase() ?? (protocol ? protocol.replace(/(:\/\/)?$/, '://') : 'https://');
  return {
    protocol: usedProtocol,
    serverName,
    serverUrl: serverName && usedProtocol + serverName,
    restPath,
    token,
  };
}

/** The first query value of that name anywhere in the address, behind "#" too; "" when absent. */
export function getUrlParameter(name: string, address: string): string {
  const wantedName = name.replace(/[^\w-]/g, '\\$&');
  const match = new RegExp(`[?&]${wantedName}=([^&#]*)`).exec(address);
  return match ? decodeQueryValue(match[1]) : '';
}

/** The address with one more query value at its end, written as it is. */
export function addUrlParameter(name: string, value: string | number, address: string): string {
  return `${address}${address.includes('?') ? '&' : '?'}${name}=${value}`;
}

function decodeQueryValue(value: string): string {
  const text = value.replace(/\+/g, ' ');
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** Whether to follow an address is to run a script in this page, as browsers read it. */
export function runsScript(address: string): boolean {
  try {
    return new URL(address, document.baseURI).protocol === 'javascript:';
  } catch {
    return false;
  }
}

/** The address of the page, without its query and its route. */
export function pageAddress(): string {
  const { origin, pathname } = window.location;
  return origin + pathname;
}
