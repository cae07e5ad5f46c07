import type { FastifyInstance } from 'fastify';
import { crc32, deflateSync } from 'node:zlib';

const SIZE = 256;
const greens = ['#4f8a3c', '#54903f', '#5a9745', '#629f4b'].map((color) =>
  Buffer.from(color.slice(1), 'hex'),
);

/** Pictures of the ground for the map: the same freshly mown lawn, wherever one looks. */
export function tileRoutes(server: FastifyInstance): void {
  const lawn = tile();
  server.get('/tiles/:type/:z/:x/:file', (_request, reply) =>
    reply.type('image/png').header('Cache-Control', 'public, max-age=86400').send(lawn),
  );
}

function tile(): Buffer {
  const rows = Buffer.alloc(SIZE * (SIZE + 1));
  for (let y = 0; y < SIZE; y++)
    for (let x = 0; x < SIZE; x++) {
      // Stripes as the mower leaves them, and blades of grass that catch the light.
      const stripe = Math.floor(x / 32) % 2;
      const blade = (x * 7919 + y * 104729 + x * y * 31) % 97 < 24 ? 1 : 0;
      rows[y * (SIZE + 1) + 1 + x] = stripe * 2 + blade;
    }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(SIZE, 0);
  header.writeUInt32BE(SIZE, 4);
  // Eight bits a pixel, colours from a palette.
  header.set([8, 3], 8);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.concat(greens)),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(name: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(name, 'latin1'), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const sum = Buffer.alloc(4);
  sum.writeUInt32BE(crc32(content));
  return Buffer.concat([length, content, sum]);
}
