import compress from '@fastify/compress';
import files from '@fastify/static';
import type { FastifyInstance } from 'fastify';
import { resolve } from 'node:path';
import { sendJson } from './api';

/** The build puts a hash into these names, so their content never changes. */
const hashed = /-\w{8}\.(js|css|woff2?)$/;
const belongsToCloud = /^\/(api|signalr|mail|_\w+)(\/|$)/;

/**
 * Serves the built application; addresses of its pages, which are no files, lead to its index. It has
 * a scope of its own because the cloud's answers are not compressed: for a large fleet that takes
 * longer than sending it.
 */
export async function serveApplication(server: FastifyInstance, folder: string): Promise<void> {
  await server.register(async (application) => {
    await application.register(compress);
    await application.register(files, {
      root: resolve(folder),
      cacheControl: false,
      setHeaders: (reply, path) => {
        reply.header(
          'Cache-Control',
          hashed.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
        );
      },
    });
    application.setNotFoundHandler(async (request, reply) => {
      const [path] = request.url.split('?');
      const isPage = request.method === 'GET' && !belongsToCloud.test(path) && !/\.\w+$/.test(path);
      return isPage ? reply.sendFile('index.html') : sendJson(reply, 404, undefined);
    });
  });
}
