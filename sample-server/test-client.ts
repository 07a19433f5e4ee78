import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, beforeEach } from 'node:test';
import { sampleLogin } from './company/people.ts';
import { toJson } from './protocol.ts';
import { startServer, type RunningServer } from './server.ts';

export interface Envelope {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each test knows what it holds
  Result?: any;
  Error?: { Message: string; Type: string; Data: unknown };
}

/** Starts a server for the tests of a file, and lets it forget everything before each of them. */
export function useServer() {
  let server: RunningServer;
  let clientFolder: string;

  before(async () => {
    clientFolder = await mkdtemp(join(tmpdir(), 'client-'));
    await writeFile(join(clientFolder, 'index.html'), '<!doctype html><title>Client</title>');
    server = await startServer({ port: 0, clientFolder });
  });
  after(async () => {
    await server.close();
    await rm(clientFolder, { recursive: true });
  });
  beforeEach(() => post('/__test/reset'));

  function post(path: string, body?: unknown, token?: string, headers = {}): Promise<Response> {
    return fetch(server.address + path, {
      method: 'POST',
      headers: {
        'Content-Type': 'application/json',
        ...(token ? { 'qv-token': token } : {}),
        ...headers,
      },
      body: body === undefined ? undefined : toJson(body),
    });
  }

  function call(operation: string, body?: unknown, token?: string): Promise<Envelope> {
    const [service, name] = operation.split('/');
    const area = ['Company', 'User'].includes(service!) ? 'HostingV2' : 'MaravelV2';
    return bodyOf(post(`/${area}/${service}.svc/rest/${name}`, body, token));
  }

  function logIn(username = sampleLogin.username, password = sampleLogin.password) {
    return call('User/LogIn', { Username: username, Password: password });
  }

  async function signIn(username?: string): Promise<string> {
    return (await logIn(username)).Result.Token;
  }

  return {
    /** The running server's address, once the tests have begun. */
    get address() {
      return server.address;
    },
    get clientFolder() {
      return clientFolder;
    },
    post,
    call,
    logIn,
    signIn,
  };
}

/** The body of an answer; each test knows what it holds. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export async function bodyOf(response: Response | Promise<Response>): Promise<any> {
  return (await response).json();
}
