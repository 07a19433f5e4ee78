/*
 * Replaces the body parsers of a Fastify app with its own, chosen by content type.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { fromJson } from './protocol.ts';

/** Reads forms, uploads, XML as its text and, whatever the client calls it, JSON with its exact numbers. */
export function readRequestBodies(app: FastifyInstance): void {
  // Without this, Fastify's built-in JSON parser would take application/json before the catch-all
  // below, and long numbers would lose digits.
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
  app.addContentTypeParser('text/xml', { parseAs: 'string' }, (_request, body, done) =>
    done(null, body),
  );
  // Takes each type that no parser above matches. An empty body becomes undefined instead of
  // failing as JSON.
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body ? fromJson(String(body)) : undefined);
    } catch {
      done(Object.assign(new Error('The request is no JSON text.'), { statusCode: 400 }));
    }
  });
}
