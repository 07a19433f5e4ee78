import { PassThrough } from 'node:stream';

const hubName = 'companyInstanceHub';

/** Tells signed-in clients what happens, each by a stream that stays open. */
export class Hub {
  private readonly streams = new Map<string, PassThrough>();
  private messageCount = 0;

  /** Opens the stream of a client that has got this id before. */
  connect(id: string): PassThrough {
    const stream = new PassThrough();
    this.disconnect(id);
    this.streams.set(id, stream);
    stream.once('close', () => {
      if (this.streams.get(id) === stream) this.streams.delete(id);
    });
    stream.write('data: initialized\n\n');
    this.write(stream, { S: 1, M: [] });
    return stream;
  }

  disconnect(id: string): void {
    this.streams.get(id)?.end();
  }

  isConnected(id: string): boolean {
    return this.streams.has(id);
  }

  /** Sends an event to one client, or to all. */
  send(event: string, values: readonly unknown[], id?: string): void {
    const stream = id === undefined ? undefined : this.streams.get(id);
    for (const receiver of id === undefined ? this.streams.values() : [stream]) {
      if (receiver) this.write(receiver, { M: [{ H: hubName, M: event, A: values }] });
    }
  }

  close(): void {
    for (const stream of this.streams.values()) stream.end();
  }

  private write(stream: PassThrough, message: object): void {
    const json = JSON.stringify({ C: String(this.messageCount++), ...message });
    stream.write(`data: ${json}\n\n`);
  }
}
