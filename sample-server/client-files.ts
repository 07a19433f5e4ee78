import { existsSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import { Readable } from 'node:stream';
import { buffer } from 'node:stream/consumers';
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';

const compress = promisify(brotliCompress);
/** Larger files, in bytes, would keep the page waiting for the best compression. */
const largeSize = 1_000_000;

// The build puts a hash of the content into these names: "main-7HAZAP5P.js", "chunk--icZvTP3.js".
const hashedName = /^(media\b|(chunk|main|polyfills|styles|worker)-)/;
const textType = /^text\/|javascript|json|svg/;

/** Serves the built client. A missing file is a 404: no address falls back to the start page. */
export async function serveClient(app: FastifyInstance, folder: string): Promise<void> {
  if (!existsSync(folder)) {
    app.get('/', (_request, reply) =>
      reply.code(404).send(`The client is not built yet: there is no folder ${folder}.`),
    );
    return;
  }
  const root = resolve(folder);
  await app.register(async (scope) => {
    scope.addHook('onSend', createFileCompression());
    await scope.register(fastifyStatic, {
      root,
      cacheControl: false,
      setHeaders: (reply, path) => {
        reply.header(
          'cache-control',
          hashedName.test(relative(root, path))
            ? 'public, max-age=31536000, immutable'
            : 'no-cache',
        );
      },
    });
  });
}

/**
 * Compresses each file once, as small as it gets, and keeps the result: the best compression takes
 * too long for every page load, and a weaker one would make the client look larger than it is.
 */
function createFileCompression() {
  const files = new Map<string, { version: unknown; body: Promise<Buffer> }>();

  return async (request: FastifyRequest, reply: FastifyReply, payload: unknown) => {
    const isWholeText =
      reply.statusCode === 200 && textType.test(String(reply.getHeader('content-type')));
    const takesBrotli = /\bbr\b/.test(String(request.headers['accept-encoding']));
    if (!(payload instanceof Readable) || !isWholeText || !takesBrotli) return payload;

    const path = request.url.split('?')[0]!;
    const version = reply.getHeader('etag');
    let file = files.get(path);
    if (file?.version === version) {
      payload.destroy();
    } else {
      file = { version, body: buffer(payload).then(compressFile) };
      files.set(path, file);
    }
    const body = await file!.body;
    reply.headers({
      'content-encoding': 'br',
      'content-length': body.length,
      vary: 'accept-encoding',
    });
    return body;
  };
}

function compressFile(content: Buffer): Promise<Buffer> {
  const quality = content.length > largeSize ? 5 : constants.BROTLI_MAX_QUALITY;
  return compress(content, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } });
}
