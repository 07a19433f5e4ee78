import { join } from 'node:path';
import { expect } from '@playwright/test';
import type { Mail } from '../sample-server/company/company.ts';
import { sampleLogin } from '../sample-server/company/people.ts';
import { startServer, type ServerOptions } from '../sample-server/server.ts';
import type { Misbehaviour, ReceivedCall } from '../sample-server/test-control.ts';
import { root } from '../tools/run.mjs';

/** The sample server of one worker, with what tests tell it and ask it. */
export class SampleServer {
  readonly address: string;
  private readonly stop: () => Promise<void>;

  private constructor(address: string, stop: () => Promise<void>) {
    this.address = address;
    this.stop = stop;
  }

  /** Starts a server on a free port, serving the client with its test pages. */
  static async start(options: Pick<ServerOptions, 'withoutPolicy'>): Promise<SampleServer> {
    const clientFolder = join(root, 'dist', 'client-test');
    const { address, close } = await startServer({ port: 0, clientFolder, ...options });
    return new SampleServer(address, close);
  }

  /** Makes the next calls of an operation go wrong. */
  async misbehave(misbehaviour: Misbehaviour): Promise<void> {
    await this.post('misbehave', misbehaviour);
  }

  /** Holds the answer to the call that an action makes, until the server recovers. */
  async hold(operation: string, act: () => Promise<void>): Promise<void> {
    const before = (await this.calls(operation)).length;
    await this.misbehave({ operation, isHeld: true });
    await act();
    // What comes next must not take its place.
    await expect.poll(() => this.calls(operation)).toHaveLength(before + 1);
  }

  /** Ends the session of the signed-in user, who learns of it with the next answer. */
  async endSession(): Promise<void> {
    await this.post('end-session');
  }

  /** Ends all misbehaviour, and sends the answers that were held. */
  async recover(): Promise<void> {
    await this.post('recover');
  }

  /** The calls that arrived since the test began, oldest first. */
  async calls(operation?: string): Promise<ReceivedCall[]> {
    const answer = await fetch(`${this.address}/__test/calls`);
    const calls = (await answer.json()) as ReceivedCall[];
    return calls.filter((call) => !operation || call.operation === operation);
  }

  /** The e-mails that the server has sent since the test began. */
  async mails(): Promise<Mail[]> {
    return (await (await fetch(`${this.address}/__test/mails`)).json()) as Mail[];
  }

  /** Tells all open pages of an event of the hub, such as "onPushAlert". */
  async sendNews(event: string, ...values: unknown[]): Promise<void> {
    await this.post('news', { event, values });
  }

  /** Saves a preference of the signed-in user, which the page reads at its next start. */
  async setPreference(Key: string, value: string | object): Promise<void> {
    const Value = typeof value === 'string' ? value : JSON.stringify(value);
    const token = (await this.calls()).findLast(({ headers }) => headers['qv-token'])!.headers[
      'qv-token'
    ];
    await fetch(`${this.address}/HostingV2/User.svc/rest/SetPreferences`, {
      method: 'POST',
      headers: { 'qv-token': token as string },
      body: JSON.stringify([{ Key, Value }]),
    });
  }

  /** Lets somebody else do something meanwhile, such as "Workflow/DocumentBackSteps". */
  async callAs(username: string, operation: string, request: unknown): Promise<void> {
    const ask = async (path: string, body: unknown, token = '') => {
      const answer = await fetch(`${this.address}/${path}`, {
        method: 'POST',
        headers: { 'qv-token': token },
        body: JSON.stringify(body),
      });
      const { Error: failure, Result } = await answer.json();
      if (failure) throw new Error(failure.Message);
      return Result;
    };
    const { password: Password } = sampleLogin;
    const login = { Username: username, Password };
    const { Token } = await ask('HostingV2/User.svc/rest/LogIn', login);
    const [service, name] = operation.split('/');
    await ask(`MaravelV2/${service}.svc/rest/${name}`, request, Token);
  }

  /** Takes back all that the tests changed. A test of many rows asks for 10,000 documents. */
  async reset(documents?: number): Promise<void> {
    await this.post('reset', { documents });
  }

  close(): Promise<void> {
    return this.stop();
  }

  private async post(path: string, body?: unknown): Promise<void> {
    const answer = await fetch(`${this.address}/__test/${path}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    });
    if (!answer.ok) throw new Error(await answer.text());
  }
}
