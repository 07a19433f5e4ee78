import { constants } from 'node:zlib';
import fastifyCompress from '@fastify/compress';
import fastify from 'fastify';
import { CallHandler } from './calls.ts';
import { serveClient } from './client-files.ts';
import { toJson } from './protocol.ts';
import { readRequestBodies } from './request-bodies.ts';
import { addRoutes } from './routes.ts';

export interface ServerOptions {
  /** 0 takes any free port. */
  port: number;
  /** Folder of the built client. */
  clientFolder: string;
  /** How many documents the company has; 1,200 when not given. */
  documents?: number;
  /** Lets pages load and run more than the client does, such as other hosts in their frames. */
  withoutPolicy?: boolean;
}

export interface RunningServer {
  address: string;
  close(): Promise<void>;
}

/** What pages of the client may load and run. A real server should send the same. */
const contentSecurityPolicy = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob:",
  "font-src 'self' data:",
  "worker-src 'self' blob:",
  "frame-src 'self' blob:",
  "connect-src 'self' blob:",
  "object-src 'none'",
  "base-uri 'self'",
  "frame-ancestors 'self'",
].join('; ');

/** The page of the support chat runs its vendor's script, and so counts as another site. */
const chatPage = '/assets/live-chat/live-chat.html';
const chatPolicy = [
  'sandbox allow-scripts allow-forms allow-popups',
  "default-src 'self' data: https://chat.example.com wss://chat.example.com",
  "style-src 'self' 'unsafe-inline' https://chat.example.com",
  "object-src 'none'",
].join('; ');

/** Starts the server on this machine's loopback address only. */
export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const app = fastify({
    forceCloseConnections: true,
    bodyLimit: 100 * 1024 * 1024,
    // A web server before this one says how clients reach it.
    trustProxy: 'loopback',
    // Clients write a double slash before some services and a slash after web-server operations.
    routerOptions: { ignoreDuplicateSlashes: true, ignoreTrailingSlash: true },
  });
  if (!options.withoutPolicy) {
    app.addHook('onRequest', async ({ url }, reply) => {
      const [path] = url.split('?');
      reply.header(
        'content-security-policy',
        path === chatPage ? chatPolicy : contentSecurityPolicy,
      );
      if (path === '/sysconfig.json') {
        reply.header('access-control-allow-origin', '*');
      }
    });
  }
  readRequestBodies(app);
  app.setReplySerializer(toJson);

  // The client's files come first, since they have their own compression.
  await serveClient(app, options.clientFolder);
  await app.register(fastifyCompress, {
    encodings: ['br', 'gzip'],
    brotliOptions: { params: { [constants.BROTLI_PARAM_QUALITY]: 4 } },
  });
  const calls = new CallHandler(options.documents);
  calls.control.addRoutes(app, calls, options.documents);
  addRoutes(app, '', calls);
  // Each zone has a folder, also below the one in which another web server offers this server.
  addRoutes(app, '/:folder', calls);
  addRoutes(app, '/:folder/:zone', calls);

  const address = await app.listen({ port: options.port, host: '127.0.0.1' });
  return { address, close: () => app.close() };
}
