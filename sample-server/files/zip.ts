import { crc32 } from 'node:zlib';

/** Packs files without compression. Office documents are such archives too. */
export function createZip(
  files: Iterable<[name: string, content: string | Uint8Array]>,
): Buffer<ArrayBuffer> {
  const entries: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const [name, content] of files) {
    const body = Buffer.from(content as string);
    const path = Buffer.from(name);
    const description = describeEntry(path, body);
    const entry = Buffer.concat([signature(0x04034b50), description, path, body]);
    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    const maker = Buffer.from([20, 0]);
    directory.push(Buffer.concat([signature(0x02014b50), maker, description, place, path]));
    entries.push(entry);
    offset += entry.length;
  }
  const end = Buffer.alloc(18);
  end.writeUInt16LE(entries.length, 4);
  end.writeUInt16LE(entries.length, 6);
  end.writeUInt32LE(Buffer.concat(directory).length, 8);
  end.writeUInt32LE(offset, 12);
  return Buffer.concat([...entries, ...directory, signature(0x06054b50), end]);
}

function signature(value: number): Buffer<ArrayBuffer> {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32LE(value);
  return bytes;
}

/** What the entry and the directory both say of a file. */
function describeEntry(path: Buffer, body: Buffer): Buffer<ArrayBuffer> {
  const bytes = Buffer.alloc(26);
  bytes.writeUInt16LE(20, 0);
  // Names are written in UTF-8.
  bytes.writeUInt16LE(0x0800, 2);
  // The first day that the format knows.
  bytes.writeUInt16LE(0x21, 8);
  bytes.writeUInt32LE(crc32(body), 10);
  bytes.writeUInt32LE(body.length, 14);
  bytes.writeUInt32LE(body.length, 18);
  bytes.writeUInt16LE(path.length, 22);
  return bytes;
}
