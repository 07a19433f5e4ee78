import type { FastifyReply, FastifyRequest } from 'fastify';
import { createCompany, type Company } from './company/company.ts';
import type { Operation } from './operation.ts';
import { errorEnvelope, loginRequired, ServerError } from './protocol.ts';
import { entryOfDocument } from './search/entries.ts';
import {
  describeParts,
  type Misbehaviour,
  type ServerHandles,
  TestControl,
} from './test-control.ts';

type Envelope = (content: unknown) => unknown;

/** Runs the operations that clients call, on a company that lives until the server is reset. */
export class CallHandler implements ServerHandles {
  readonly control = new TestControl();
  private documentCount: number | undefined;
  /** Opened by the first call that needs it, since many tests of the client make none. */
  private company: Company | undefined;

  constructor(documentCount: number | undefined) {
    this.documentCount = documentCount;
  }

  reset(documentCount: number | undefined): void {
    this.documentCount = documentCount;
    this.company?.hub.close();
    this.company = undefined;
    this.control.reset();
  }

  endSessions(): void {
    this.company?.sessions.clear();
  }

  mails(): readonly unknown[] {
    return this.company?.mails ?? [];
  }

  sendNews(event: string, values: unknown[]): void {
    this.company?.hub.send(event, values);
  }

  /** Answers a call with its result or failure, each in the envelope that clients expect. */
  async answer(
    name: string,
    operation: Operation | undefined,
    request: FastifyRequest,
    reply: FastifyReply,
    wrap: Envelope,
    wrapError: Envelope = (envelope) => envelope,
  ) {
    try {
      const outcome = await this.run(name, operation, request);
      if ('result' in outcome) return reply.send(wrap(outcome.result));
      if (outcome.noAnswer) {
        reply.hijack();
        request.raw.socket.destroy();
        return reply;
      }
      // Not as JSON, which would put the text in quotes.
      return reply
        .code(outcome.status ?? 200)
        .serializer(String)
        .send(outcome.body ?? '');
    } catch (error) {
      if (!(error instanceof ServerError)) console.error(`${name} failed:`, error);
      return reply.send(wrapError(errorEnvelope(error)));
    }
  }

  /** Does what a call asks for, or what a test has asked for in its place. */
  private async run(
    name: string,
    operation: Operation | undefined,
    request: FastifyRequest,
  ): Promise<Misbehaviour | { result: unknown }> {
    this.control.record({
      operation: name,
      method: request.method,
      url: request.url,
      headers: request.headers,
      request: request.body instanceof FormData ? describeParts(request.body) : request.body,
    });
    const misbehaviour = this.control.takeMisbehaviour(name);
    if (misbehaviour?.isHeld) await this.control.untilRecovery();
    if (misbehaviour?.status || misbehaviour?.body || misbehaviour?.noAnswer) return misbehaviour;
    if (misbehaviour?.falseResult) return { result: false };
    if (misbehaviour?.error) {
      const { Message, Type, Data } = misbehaviour.error;
      throw new ServerError(Message, Type, Data);
    }

    if (!operation) throw new ServerError(`The sample server has no operation ${name}.`);
    const query = request.query as Record<string, string>;
    const token = String((operation.tokenInQuery ? query : request.headers)['qv-token'] ?? '');
    const company = (this.company ??= openCompany(this.documentCount));
    const user = company.sessions.get(token);
    if (operation.needsToken !== false) {
      if (!token) throw loginRequired('NoToken');
      if (!user) throw loginRequired('InvalidConnection');
    }
    const { folder, zone } = request.params as Record<string, string | undefined>;
    const origin = `${request.protocol}://${request.host}`;
    const result = await operation.run({
      request: request.body,
      query,
      company,
      user: user!,
      token,
      headers: request.headers,
      ipAddress: request.ip,
      // Options are flags.
      isOverridden: (Number(request.headers['qv-options']) & 2) > 0,
      address: [origin, folder, zone].filter(Boolean).join('/'),
    });
    return { result: result ?? null };
  }
}

function openCompany(documents?: number): Company {
  const company = createCompany(documents);
  // Read now, so that the first search is as quick as the others.
  company.documents.forEach(entryOfDocument);
  return company;
}
