import { Readable } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';
import { constants } from 'node:zlib';
import fastifyCompress from '@fastify/compress';
import fastify, { type FastifyReply, type FastifyRequest } from 'fastify';
import { serveClient } from './client-files.ts';
import { createCompany, type Company } from './company/company.ts';
import type { Operation } from './operation.ts';
import { errorEnvelope, fromJson, loginRequired, ServerError, toJson } from './protocol.ts';
import { entryOfDocument } from './search/entries.ts';
import { fileFunctions, type ServedFile } from './services/files.ts';
import { hubOperations } from './services/hub.ts';
import { outsidePages } from './services/outside-pages.ts';
import { services } from './services/services.ts';
import { pageWith, uploads } from './services/uploads.ts';
import { webServer } from './services/web-server.ts';
import { describeParts, type Misbehaviour, TestControl } from './test-control.ts';

export interface ServerOptions {
  /** 0 takes any free port. */
  port: number;
  /** Folder of the built client. */
  clientFolder: string;
  /** How many documents the company has; 1,200 when not given. */
  documents?: number;
}

export interface RunningServer {
  address: string;
  close(): Promise<void>;
}

function own<T>(table: Record<string, T> | undefined, key: string): T | undefined {
  return table && Object.hasOwn(table, key) ? table[key] : undefined;
}

/** For what browsers load by themselves, which look at nothing but the status. */
function withStatus(status: number, reply: FastifyReply) {
  return (envelope: unknown) => {
    reply.code(status);
    return envelope;
  };
}

function openCompany(documents?: number): Company {
  const company = createCompany(documents);
  // Read now, so that the first search is as quick as the others.
  company.documents.forEach(entryOfDocument);
  return company;
}

/** Starts the server on this machine's loopback address only. */
export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const { port, clientFolder } = options;
  const app = fastify({
    forceCloseConnections: true,
    bodyLimit: 100 * 1024 * 1024,
    // Clients write a double slash before some services and a slash after web-server operations.
    routerOptions: { ignoreDuplicateSlashes: true, ignoreTrailingSlash: true },
  });
  const control = new TestControl();
  let documentCount = options.documents;
  // Opened by the first call that needs it, since many tests of the client make none.
  let company: Company | undefined;

  /** Does what a call asks for, or what a test has asked for in its place. */
  async function run(
    name: string,
    operation: Operation | undefined,
    request: FastifyRequest,
  ): Promise<Misbehaviour | { result: unknown }> {
    control.record({
      operation: name,
      method: request.method,
      url: request.url,
      headers: request.headers,
      request: request.body instanceof FormData ? describeParts(request.body) : request.body,
    });
    const misbehaviour = control.takeMisbehaviour(name);
    if (misbehaviour?.delay) await wait(misbehaviour.delay);
    if (misbehaviour?.status || misbehaviour?.body || misbehaviour?.noAnswer) return misbehaviour;
    if (misbehaviour?.falseResult) return { result: false };
    if (misbehaviour?.error) {
      const { Message, Type, Data } = misbehaviour.error;
      throw new ServerError(Message, Type, Data);
    }

    if (!operation) throw new ServerError(`The sample server has no operation ${name}.`);
    const query = request.query as Record<string, string>;
    const token = String((operation.tokenInQuery ? query : request.headers)['qv-token'] ?? '');
    company ??= openCompany(documentCount);
    const user = company.sessions.get(token);
    if (operation.needsToken !== false) {
      if (!token) throw loginRequired('NoToken');
      if (!user) throw loginRequired('InvalidConnection');
    }
    const { folder } = request.params as { folder?: string };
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
      address: `${request.protocol}://${request.host}${folder ? `/${folder}` : ''}`,
    });
    return { result: result ?? null };
  }

  async function answer(
    name: string,
    operation: Operation | undefined,
    request: FastifyRequest,
    reply: FastifyReply,
    wrap: (result: unknown) => unknown,
    wrapError: (envelope: unknown) => unknown = (envelope) => envelope,
  ) {
    try {
      const outcome = await run(name, operation, request);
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

  app.removeAllContentTypeParsers();
  app.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, body, done) => done(null, Object.fromEntries(new URLSearchParams(String(body)))),
  );
  app.addContentTypeParser(
    'multipart/form-data',
    { parseAs: 'buffer' },
    ({ headers }: FastifyRequest, body: Buffer<ArrayBuffer>) =>
      new Response(body, { headers: { 'content-type': headers['content-type']! } }).formData(),
  );
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body ? fromJson(String(body)) : undefined);
    } catch {
      done(Object.assign(new Error('The request is no JSON text.'), { statusCode: 400 }));
    }
  });
  app.setReplySerializer(toJson);

  // The client's files come first, since they have their own compression.
  await serveClient(app, clientFolder);
  await app.register(fastifyCompress, {
    encodings: ['br', 'gzip'],
    brotliOptions: { params: { [constants.BROTLI_PARAM_QUALITY]: 4 } },
  });
  control.addRoutes(app, {
    reset: (documents = options.documents) => {
      documentCount = documents;
      company?.hub.close();
      company = undefined;
      control.reset();
    },
    mails: () => company?.mails ?? [],
    sendNews: (event, values) => company?.hub.send(event, values),
  });

  // Everything is also reached below a folder, since each zone has one.
  for (const folder of ['', '/:folder']) {
    for (const [name, operation] of Object.entries(webServer)) {
      app.all(`${folder}/${name}`, (request, reply) =>
        answer(name, operation, request, reply, (result) => result),
      );
    }
    const serveFile = (
      name: string,
      operation: Operation | undefined,
      request: FastifyRequest,
      reply: FastifyReply,
    ) => {
      const send = (result: unknown) => {
        const { type, content, status = 200, headers } = result as ServedFile;
        reply.code(status);
        reply.headers({ 'content-type': type, 'cache-control': 'no-store', ...headers });
        return Buffer.from(content);
      };
      return answer(name, operation, request, reply, send, withStatus(404, reply));
    };
    app.get(`${folder}/GetFile.ashx`, (request, reply) => {
      const { functionName = '' } = request.query as Record<string, string>;
      return serveFile(`GetFile/${functionName}`, own(fileFunctions, functionName), request, reply);
    });
    for (const [name, operation] of Object.entries(outsidePages)) {
      app.all(`${folder}/${name}`, (request, reply) => serveFile(name, operation, request, reply));
    }
    // News must leave at once, and not wait until there is enough to be compressed.
    app.all(`${folder}/signalr/:operation`, { compress: false }, (request, reply) => {
      const { operation = '' } = request.params as Record<string, string>;
      return answer(
        `Hub/${operation}`,
        own(hubOperations, operation),
        request,
        reply,
        (result) => {
          if (result instanceof Readable) {
            reply.headers({ 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
          }
          return result;
        },
        withStatus(403, reply),
      );
    });
    app.post(`${folder}/GeneralUpload.ashx`, (request, reply) => {
      const { uploadType = '' } = request.query as Record<string, string>;
      const asPage = (envelope: unknown) => {
        reply.type('text/html; charset=utf-8');
        return Buffer.from(pageWith(envelope));
      };
      return answer(
        `GeneralUpload/${uploadType}`,
        own(uploads, uploadType),
        request,
        reply,
        (result) => asPage({ Result: result }),
        asPage,
      );
    });
    // Clients write "restssl" when they reach the server over https.
    app.all(`${folder}/:area/:service.svc/:rest(^rest(?:ssl)?$)/:operation?`, (request, reply) => {
      const { area, service, operation = '' } = request.params as Record<string, string>;
      return answer(
        `${service}/${operation}`,
        own(own(services, `${area}/${service}`), operation),
        request,
        reply,
        (result) => ({ Result: result }),
      );
    });
  }

  const address = await app.listen({ port, host: '127.0.0.1' });
  return { address, close: () => app.close() };
}
