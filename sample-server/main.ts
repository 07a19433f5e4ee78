import { join } from 'node:path';
import { sampleLogin } from './company/people.ts';
import { startServer } from './server.ts';

const { address } = await startServer({
  port: Number(process.env['PORT'] ?? 4300),
  clientFolder: process.argv[2] ?? join(import.meta.dirname, '../dist/client'),
});
console.log(`The client and the sample server are at ${address}`);
console.log(`Sign in as ${sampleLogin.username} with the password ${sampleLogin.password}`);
