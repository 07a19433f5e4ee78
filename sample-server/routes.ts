import { Readable } from 'node:stream';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { CallHandler } from './calls.ts';
import type { Operation } from './operation.ts';
import { fileFunctions, type ServedFile } from './services/files.ts';
import { hubOperations } from './services/hub.ts';
import { outsidePages } from './services/outside-pages.ts';
import { services } from './services/services.ts';
import { pageWith, uploads } from './services/uploads.ts';
import { webServer } from './services/web-server.ts';

/**
 * Users send in web pages and scripts, too. Without it, such a page runs with all that a colleague who
 * opens it may do here. A real server, or what stands before it, must send the same.
 */
const filePolicy = "sandbox; default-src 'none'; style-src 'unsafe-inline'; img-src data:";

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

/** Adds all addresses that clients know, below a folder such as "/europe" or below none. */
export function addRoutes(app: FastifyInstance, folder: string, calls: CallHandler): void {
  for (const [name, operation] of Object.entries(webServer)) {
    app.all(`${folder}/${name}`, (request, reply) =>
      calls.answer(name, operation, request, reply, (result) => result),
    );
  }
  // Clients write "restssl" when they reach the server over https.
  app.all(`${folder}/:area/:service.svc/:rest(^rest(?:ssl)?$)/:operation?`, (request, reply) => {
    const { area, service, operation = '' } = request.params as Record<string, string>;
    const found = own(own(services, `${area}/${service}`), operation);
    const wrap = (result: unknown) => ({ Result: result });
    return calls.answer(`${service}/${operation}`, found, request, reply, wrap);
  });
  addFileRoutes(app, folder, calls);
  addUploadRoute(app, folder, calls);
  addHubRoute(app, folder, calls);
}

function addFileRoutes(app: FastifyInstance, folder: string, calls: CallHandler): void {
  const serve = (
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
    return calls.answer(name, operation, request, reply, send, withStatus(404, reply));
  };
  app.get(`${folder}/GetFile.ashx`, (request, reply) => {
    const { functionName = '' } = request.query as Record<string, string>;
    reply.header('content-security-policy', filePolicy);
    return serve(`GetFile/${functionName}`, own(fileFunctions, functionName), request, reply);
  });
  for (const [name, operation] of Object.entries(outsidePages)) {
    app.all(`${folder}/${name}`, (request, reply) => serve(name, operation, request, reply));
  }
}

function addUploadRoute(app: FastifyInstance, folder: string, calls: CallHandler): void {
  app.post(`${folder}/GeneralUpload.ashx`, (request, reply) => {
    const { uploadType = '' } = request.query as Record<string, string>;
    const asPage = (envelope: unknown) => {
      reply.type('text/html; charset=utf-8');
      return Buffer.from(pageWith(envelope));
    };
    const wrap = (result: unknown) => asPage({ Result: result });
    const name = `GeneralUpload/${uploadType}`;
    return calls.answer(name, own(uploads, uploadType), request, reply, wrap, asPage);
  });
}

function addHubRoute(app: FastifyInstance, folder: string, calls: CallHandler): void {
  // News must leave at once, and not wait until there is enough to be compressed.
  app.all(`${folder}/signalr/:operation`, { compress: false }, (request, reply) => {
    const { operation = '' } = request.params as Record<string, string>;
    const send = (result: unknown) => {
      if (result instanceof Readable) {
        reply.headers({ 'content-type': 'text/event-stream', 'cache-control': 'no-store' });
      }
      return result;
    };
    const refuse = withStatus(403, reply);
    const found = own(hubOperations, operation);
    return calls.answer(`Hub/${operation}`, found, request, reply, send, refuse);
  });
}
