/*
 * Posts a SOAP envelope to a service and turns the XML that comes back into a plain object. A call
 * runs through callWS: it joins the address, has createEnvelope write the body, sends it with
 * fetch and passes the text of the response to readAnswer. The method's name ties both ends
 * together, since the request element carries it and the response is searched for the same name
 * with "Response" and "Result" added. No state is kept between calls, so a session found in an
 * answer is only handed back to the caller.
 */
import { escapeHtml } from '@platform/core/escape-html';

/** What the ERP web-access site answers to a call. */
export interface SoapAnswer {
  /**
   * Undefined when the answer has no result element; for the method "Login" that element would be
   * "LoginResult".
   */
  result?: string;
  /** Further values, by name. */
  fields: Record<string, string>;
  /** The session, when the site tells of one. */
  sessionInfo?: SessionInfo;
}

/**
 * Parsed from JSON without a check of its shape, so each value may be absent.
 */
export interface SessionInfo {
  CompanyID?: string;
  AppServerURL?: string;
  PlantID?: string;
}

/**
 * Each key becomes a prefix of the envelope. The template in createEnvelope writes "soap" and
 * "wsa" out by name, so those two can't be renamed here alone.
 */
const namespaces = {
  soap: 'http://schemas.xmlsoap.org/soap/envelope/',
  xsi: 'http://www.w3.org/2001/XMLSchema-instance',
  xsd: 'http://www.w3.org/2001/XMLSchema',
  wsa: 'http://schemas.xmlsoap.org/ws/2004/03/addressing',
  wsse: 'http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss-wssecurity-secext-1.0.xsd',
  wsu: 'http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss-wssecurity-utility-1.0.xsd',
  soapenc: 'http://schemas.xmlsoap.org/soap/encoding/',
};

/** Calls the services of the ERP web-access site. */
export class SoapClient {
  /**
   * Put directly before the method's name with nothing between, so it has to bring its own
   * separator: "urn:demo/" and "Login" give "urn:demo/Login".
   */
  constructor(private readonly erpNamespace = '') {}

  /** Fails when the site can't be reached, refuses the call or answers no XML. */
  async callWS(
    site: string,
    service: string,
    method: string,
    parameters: Record<string, unknown>,
  ): Promise<SoapAnswer> {
    // The same address serves the request and the "To" header inside the envelope.
    const address = joinPaths(site, service);
    const response = await fetch(address, {
      method: 'POST',
      headers: {
        'Content-Type': 'text/xml; charset=utf-8',
        SOAPAction: this.erpNamespace + method,
      },
      body: this.createEnvelope(address, method, parameters),
    });
    // fetch rejects only when no response arrives, so an error status has to be turned into a
    // failure here. The body of such a response is not read.
    if (!response.ok) {
      throw new Error(`The service "${service}" answered with status ${response.status}.`);
    }
    return readAnswer(await response.text(), method);
  }

  private createEnvelope(
    address: string,
    method: string,
    parameters: Record<string, unknown>,
  ): string {
    const prefixes = Object.entries(namespaces).map(([prefix, uri]) => `xmlns:${prefix}="${uri}"`);
    // Null and undefined give an empty element, while 0 and false are sent as text. Only the
    // values are escaped, so the names must be valid XML names already.
    const values = Object.entries(parameters).map(
      ([name, value]) => `<${name}>${escapeHtml(String(value ?? ''))}</${name}>`,
    );
    const erpNamespace = escapeHtml(this.erpNamespace);
    // Joined without line breaks or blanks, because an XML declaration must be the very first
    // thing in the document.
    return [
      `<?xml version="1.0" encoding="utf-8"?><soap:Envelope ${prefixes.join(' ')}>`,
      `<soap:Header><wsa:Action>${erpNamespace}${method}</wsa:Action>`,
      `<wsa:To>${escapeHtml(address)}</wsa:To></soap:Header>`,
      `<soap:Body><${method} xmlns="${erpNamespace}">${values.join('')}</${method}></soap:Body>`,
      '</soap:Envelope>',
    ].join('');
  }
}

/** The parts as one path; each may end in "/". */
export function joinPaths(...parts: string[]): string {
  // Takes one "/" off the end of each part, the last one included: "site/" and "Session/" become
  // "site/Session".
  return parts.map((part) => part.replace(/\/$/, '')).join('/');
}

function readAnswer(text: string, method: string): SoapAnswer {
  // DOMParser doesn't throw on malformed XML but returns a document with a "parsererror" element,
  // which is why that element is looked for below.
  const xml = new DOMParser().parseFromString(text, 'text/xml');
  // The "*" matches whatever namespace the site uses; the first match in document order counts, or
  // undefined when there is none.
  const find = (name: string) => xml.getElementsByTagNameNS('*', name)[0];
  if (find('parsererror')) {
    throw new SyntaxError(`The answer to "${method}" is no XML.`);
  }
  // Takes only the direct children of the response element. A repeated name keeps its last value,
  // and a missing response element leaves the map empty.
  const values = new Map(
    Array.from(find(`${method}Response`)?.children ?? [], (child) => [
      child.localName,
      child.textContent ?? '',
    ]),
  );
  const result = values.get(`${method}Result`);
  // Removed so that the result doesn't turn up a second time among the fields.
  values.delete(`${method}Result`);
  // Searched for in the whole document, not just in the response element. Its text is JSON that
  // wraps the values in a further "SessionInfo"; text that can't be parsed makes the whole call
  // fail.
  const sessionInfo = find('SessionInfo')?.textContent;
  return {
    result,
    fields: Object.fromEntries(values),
    sessionInfo: sessionInfo ? JSON.parse(sessionInfo)?.SessionInfo : undefined,
  };
}
