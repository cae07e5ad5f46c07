/*
 * Serves the live channel in two forms, sockets and long polls. A client trades its session for a
 * connection token at negotiate and shows that token in every later request. Start makes the hub
 * deliver the registration message, over the socket if one is connected, else through the queue
 * that polls empty. Socket upgrades do not pass through the routes but through the server's own
 * `upgrade` event, which robot connections share.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { WebSocketServer } from 'ws';
import { sendJson } from '../http/api';
import { Refusal } from '../http/refusal';
import { wantsRobot } from '../robot-link/broker';
import type { World } from '../world';
import type { Connection } from './hub';

const PREFIX = '/signalr';
const LONGEST_POLL = 60_000;
/**
 * Milliseconds between pulses on a socket; negotiate announces the same value in seconds, 10.
 */
const KEEP_ALIVE = 10_000;

/** Negotiation, start, polls, and the sockets themselves. */
export function pushRoutes(server: FastifyInstance, world: World): void {
  const connectionOf = (request: FastifyRequest): Connection => {
    const { connectionToken } = request.query as Record<string, string | undefined>;
    const connection = world.push.find(connectionToken);
    if (!connection) throw new Refusal(403, 'push.messages.unknownConnection');
    return connection;
  };

  server.get(`${PREFIX}/negotiate`, async (request, reply) => {
    const session = String(request.headers['usertoken']);
    const account = world.accounts.byToken(session);
    if (!account) throw new Refusal(401, 'login.messages.sessionExpired');
    const { token, id } = world.push.negotiate(account, session);
    return sendJson(reply, 200, {
      Url: PREFIX,
      ConnectionToken: token,
      ConnectionId: id,
      KeepAliveTimeout: KEEP_ALIVE / 1000,
      DisconnectTimeout: 30,
      TryWebSockets: world.push.webSockets,
      ProtocolVersion: '2.1',
    });
  });

  server.get(`${PREFIX}/start`, async (request, reply) => {
    world.push.register(connectionOf(request));
    return sendJson(reply, 200, { Response: 'started' });
  });

  server.get(`${PREFIX}/poll`, async (request, reply) => {
    const connection = connectionOf(request);
    connection.answerPoll?.();
    // Waiting messages are answered at once. Otherwise the request is held until `answerPoll` is
    // called, the client goes away or a minute passes; the answer may then hold no messages.
    if (!connection.waiting.length)
      await new Promise<void>((resolve) => {
        const timer = setTimeout(resolve, LONGEST_POLL);
        connection.answerPoll = () => {
          clearTimeout(timer);
          resolve();
        };
        // The event also follows a normal answer; the promise is settled by then, so the extra
        // call changes nothing.
        reply.raw.on('close', connection.answerPoll);
      });
    connection.answerPoll = undefined;
    return sendJson(reply, 200, world.push.take(connection));
  });

  const sockets = new WebSocketServer({ noServer: true });
  server.server.on('upgrade', (request, socket, head) => {
    // This comes first because robot connections are known by their sub-protocol and carry no
    // connection token.
    if (wantsRobot(request)) return world.site.admit(request, socket, head);
    // The request holds only path and query; the base is there because `URL` needs one, and its
    // host is not used.
    const url = new URL(request.url ?? '', 'http://cloud');
    const connection = world.push.find(url.searchParams.get('connectionToken') ?? undefined);
    if (url.pathname !== `${PREFIX}/connect` || !connection || !world.push.webSockets) {
      // An upgrade has no Fastify reply, so the refusal is written to the socket by hand.
      socket.end('HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n');
      return;
    }
    sockets.handleUpgrade(request, socket, head, (client) => {
      // From now on `deliver` writes to the socket. Messages queued earlier go out with the next
      // delivery, in one frame.
      connection.socket = client;
      client.send(JSON.stringify({ C: connection.id, S: 1, M: [] }));
      const pulse = setInterval(() => client.send('{}'), KEEP_ALIVE);
      client.on('close', () => {
        clearInterval(pulse);
        // This forgets the token too, so a client that lost its socket has to negotiate again.
        world.push.drop(connection);
      });
    });
  });
  server.addHook('preClose', async () => world.stop());
}
