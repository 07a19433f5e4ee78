import type { FastifyInstance } from 'fastify';

/** How the next calls of an operation go wrong. What is not given goes on as usual. */
export interface Misbehaviour {
  /**
   * "LogIn", or "BulkData/Get" where several services have an operation of that name; "*" stands for
   * all of them.
   */
  operation: string;
  /** How many calls are affected; 1 when not given. */
  times?: number;
  /** Keeps the answer back until the server recovers. */
  isHeld?: boolean;
  /** HTTP status to answer with, such as 429 or 503. */
  status?: number;
  /** Text to answer with, such as a page or half an answer. */
  body?: string;
  /** Closes the connection without any answer. */
  noAnswer?: boolean;
  error?: { Message: string; Type?: string; Data?: unknown };
  /** Answers a Result of false without doing the work. */
  falseResult?: boolean;
}

/** What a test can do to the server besides making it misbehave. */
export interface ServerHandles {
  reset(documents: number | undefined): void;
  /** Forgets who is signed in. */
  endSessions(): void;
  /** The e-mails that the server has sent. */
  mails(): readonly unknown[];
  /** Tells all clients of an event of the hub. */
  sendNews(event: string, values: unknown[]): void;
}

/** A call as the server received it, so that a test can check what was sent. */
export interface ReceivedCall {
  /** Service and operation: "User/LogIn". */
  operation: string;
  method: string;
  url: string;
  headers: Record<string, unknown>;
  request: unknown;
}

/** What an upload holds, in its order: the texts, and what is known of each file. */
export function describeParts(form: FormData) {
  return [...form].map(([name, part]) =>
    typeof part === 'string'
      ? { name, value: part }
      : { name, fileName: part.name, type: part.type, size: part.size },
  );
}

/** Lets a browser test make the server misbehave and see what it was asked. */
export class TestControl {
  private misbehaviours: Misbehaviour[] = [];
  private calls: ReceivedCall[] = [];
  private recovery = Promise.withResolvers<void>();

  /** Waits until a test ends all misbehaviour. */
  untilRecovery(): Promise<void> {
    return this.recovery.promise;
  }

  reset(): void {
    this.recover();
    this.calls = [];
  }

  record(call: ReceivedCall): void {
    this.calls.push(call);
  }

  /** Uses up one turn of the first misbehaviour that waits for this operation. */
  takeMisbehaviour(operation: string): Misbehaviour | undefined {
    const waiting = this.misbehaviours.find(
      (candidate) =>
        candidate.operation === '*' ||
        operation === candidate.operation ||
        operation.endsWith(`/${candidate.operation}`),
    );
    if (waiting) {
      waiting.times = (waiting.times ?? 1) - 1;
      if (waiting.times <= 0) {
        this.misbehaviours = this.misbehaviours.filter((other) => other !== waiting);
      }
    }
    return waiting;
  }

  private recover(): void {
    this.misbehaviours = [];
    this.recovery.resolve();
    this.recovery = Promise.withResolvers();
  }

  /** Adds the addresses under "/__test/". */
  addRoutes(app: FastifyInstance, server: ServerHandles, usualDocuments?: number): void {
    // A test of many rows sends {"documents": 10000}. The next reset brings back the usual number.
    app.post('/__test/reset', (request, reply) => {
      const { documents } = (request.body ?? {}) as { documents?: number };
      server.reset(documents ?? usualDocuments);
      return reply.code(204).send();
    });
    app.post('/__test/misbehave', (request, reply) => {
      const misbehaviour = request.body as Misbehaviour | undefined;
      if (!misbehaviour?.operation) {
        return reply.code(400).send('Name the operation, such as "LogIn" or "BulkData/Get".');
      }
      this.misbehaviours.push(misbehaviour);
      return reply.code(204).send();
    });
    app.post('/__test/recover', (_request, reply) => {
      this.recover();
      return reply.code(204).send();
    });
    app.post('/__test/end-session', (_request, reply) => {
      server.endSessions();
      return reply.code(204).send();
    });
    app.post('/__test/news', (request, reply) => {
      const { event, values } = request.body as { event: string; values?: unknown[] };
      server.sendNews(event, values ?? []);
      return reply.code(204).send();
    });
    app.get('/__test/mails', () => server.mails());
    app.get('/__test/calls', () => this.calls);
  }
}
