import type { IncomingHttpHeaders } from 'node:http';
import type { Company, UserAccount } from './company/company.ts';

/** What an operation works with: the request and everything the server knows. */
export interface Call {
  /** The request's JSON body, read; undefined when there was none. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each operation knows its request
  request: any;
  /** Query parameters of a GET. */
  query: Record<string, string>;
  company: Company;
  /** The signed-in user. Operations without a token don't read it. */
  user: UserAccount;
  token: string;
  /** Whether the user insists on what the server has warned of. */
  isOverridden: boolean;
  headers: IncomingHttpHeaders;
  ipAddress: string;
  /** Address at which the client reached this server, without a slash at its end. */
  address: string;
}

export interface Operation {
  /** False for what a client calls before it has signed in. */
  needsToken?: false;
  /** True for what a browser loads by itself, which sends no header. */
  tokenInQuery?: true;
  run(call: Call): unknown;
}

/** Operations by the name under which the client calls them. */
export type Service = Record<string, Operation>;
