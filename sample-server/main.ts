/*
 * Starts the sample server with settings from the environment and the command line, then prints
 * where it runs and how to sign in.
 */
import { join } from 'node:path';
import { sampleLogin } from './company/people.ts';
import { startServer } from './server.ts';

const port = Number(process.env['PORT'] ?? 4300);
/**
 * Unset, zero and text that is no number all become undefined.
 */
const documents = Number(process.env['DOCUMENTS']) || undefined;
const clientFolder = process.argv[2] ?? join(import.meta.dirname, '../dist/client');

try {
  const { address } = await startServer({ port, clientFolder, documents });
  console.log(`The client and the sample server are at ${address}`);
  console.log(`Sign in as ${sampleLogin.username} with the password ${sampleLogin.password}`);
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is in use. Name another one in the environment variable PORT.`);
  process.exitCode = 1;
}
