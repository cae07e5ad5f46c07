import { HttpContext } from '@angular/common/http';
import { Injectable } from '@angular/core';
import {
  catchError,
  defer,
  expand,
  map,
  merge,
  mergeMap,
  Observable,
  of,
  retry,
  Subject,
  Subscription,
  switchMap,
  take,
  tap,
  timeout,
  TimeoutError,
  timer,
} from 'rxjs';
import { InBackground, NetworkDown } from '@app/core';
import { ApplicationEnvironment } from '@app/model';
import { BaseService } from '../http/base-service';
import { type Frame, frameReader, pollTexts } from './frames';

const HUB = 'MainHub';
const PROTOCOL = '2.1';
const PREFIX = '/signalr';
const connectionData = JSON.stringify([{ name: HUB }]);

const ANSWER_TIMEOUT = 30_000;
const POLL_TIMEOUT = 90_000;
const NEXT_POLL = 5;
/** An answer without a message comes at the end of a long poll. If it doesn't, the cloud is not to be asked all the time. */
const NEXT_POLL_AFTER_SILENCE = 1000;

const FIRST_WAIT = 5000;
const LONGEST_WAIT = 60_000;

interface Negotiation {
  ConnectionToken?: string;
  ConnectionId: string;
  ProtocolVersion: string;
  /** Where everything after the negotiation is asked for. */
  Url?: string;
  TryWebSockets: boolean;
  /** The cloud lets a socket be silent for so many seconds. */
  KeepAliveTimeout?: number | null;
}

/**
 * The channel on which the cloud tells at once what has changed: a socket, or polls that are answered when there is
 * something to tell.
 */
@Injectable({ providedIn: 'root' })
export class SignalRService extends BaseService {
  readonly OnMessageReceived = new Subject<string>();
  /** The channel was broken or closed, and is there again. Nobody has heard what the cloud has said meanwhile. */
  readonly Reopened = new Subject<void>();

  private channel = Subscription.EMPTY;
  private hasMissed = false;
  private requests = Date.now();

  /** From now on there is a channel whenever there is a session; one that breaks is opened again. */
  connect(): void {
    if (!this.channel.closed) return;
    this.channel = this.eachSession(() => this.lasting()).subscribe((text) =>
      this.OnMessageReceived.next(text),
    );
  }

  disconnect(): void {
    // Who signs in afterwards reads everything anyway.
    this.hasMissed ||= this.context.sessionInfo.HasToken;
    this.channel.unsubscribe();
  }

  private lasting(): Observable<string> {
    let failures = 0;
    let opened = 0;
    return defer(() => {
      opened = Date.now();
      return this.open();
    }).pipe(
      retry({
        delay: (failure: Error) => {
          this.hasMissed = true;
          if (Date.now() - opened > LONGEST_WAIT) failures = 0;
          const wait = Math.min(FIRST_WAIT * 2 ** failures++, LONGEST_WAIT);
          this.logger.debug(`NS [SignalR] broken: ${failure.message}`);
          // Not at the same moment as everybody else whose channel broke with this one.
          return merge(timer(wait * (1 + Math.random() / 2)), this.comesBack()).pipe(take(1));
        },
      }),
    );
  }

  private open(): Observable<string> {
    const negotiate = { clientProtocol: PROTOCOL, connectionData, _: this.requests++ };
    return this.ask<Negotiation>(`${PREFIX}/negotiate`, negotiate).pipe(
      switchMap((negotiation) => {
        if (!negotiation.ConnectionToken) throw new Error('no connection token');
        return negotiation.TryWebSockets ? this.socket(negotiation) : this.polls(negotiation);
      }),
    );
  }

  private socket(negotiation: Negotiation): Observable<string> {
    const { ConnectionId, KeepAliveTimeout, Url = PREFIX } = negotiation;
    const transport = 'webSockets';
    const query = { ...identity(transport, negotiation), tid: Math.floor(Math.random() * 11) };
    const address = this.pushAddress(`${Url}/connect`, query).replace(/^http/, 'ws');
    const frames = new Observable<string>((received) => {
      const socket = new WebSocket(address);
      const starting = new Subscription();
      socket.onopen = () =>
        starting.add(
          this.start(transport, negotiation).subscribe({ error: (e) => received.error(e) }),
        );
      socket.onmessage = ({ data }) => received.next(data);
      socket.onclose = () => received.error(new Error('the socket was closed'));
      return () => {
        starting.unsubscribe();
        socket.onclose = null;
        socket.close();
      };
    });
    // A phone that changes networks keeps a dead socket, which nobody closes.
    const watched = KeepAliveTimeout
      ? frames.pipe(timeout({ each: KeepAliveTimeout * 3000 }))
      : frames;
    return watched.pipe(mergeMap(frameReader(HUB, ConnectionId)));
  }

  private polls(negotiation: Negotiation): Observable<string> {
    const transport = 'longPolling';
    const { Url = PREFIX } = negotiation;
    const poll = defer(() =>
      this.ask<Frame | null>(`${Url}/poll`, identity(transport, negotiation), POLL_TIMEOUT),
    ).pipe(
      catchError((failure) => {
        if (failure instanceof TimeoutError) return of(null);
        throw failure;
      }),
      map((frame) => frame ?? {}),
    );
    const next = ({ M }: Frame) =>
      timer(M?.length ? NEXT_POLL : NEXT_POLL_AFTER_SILENCE).pipe(switchMap(() => poll));
    return this.start(transport, negotiation).pipe(
      switchMap(() => poll),
      expand(next),
      mergeMap(pollTexts),
    );
  }

  private start(transport: string, negotiation: Negotiation): Observable<unknown> {
    const { Url = PREFIX } = negotiation;
    const query = { ...identity(transport, negotiation), _: this.requests++ };
    return this.ask<{ Response?: string }>(`${Url}/start`, query).pipe(
      tap(({ Response }) => {
        if (Response !== 'started') throw new Error(`the cloud has not started ${transport}`);
        this.logger.debug(`NS [SignalR] ${transport} started`);
        if (this.hasMissed) this.Reopened.next();
        this.hasMissed = false;
      }),
    );
  }

  private ask<T>(path: string, query: object, patience = ANSWER_TIMEOUT): Observable<T> {
    const context = new HttpContext().set(InBackground, true);
    return this.http.get<T>(this.pushAddress(path, query), { context }).pipe(
      timeout(patience),
      tap(() => {
        if (!this.context.ConnectivityIsEnabled) throw new NetworkDown();
      }),
    );
  }

  private pushAddress(path: string, query: object): string {
    const address = `${ApplicationEnvironment.HostApiUrl}${path}?${this.FormatUrlParameters(query)}`;
    this.logger.debug(`NS [SignalR] ${address}`);
    return address;
  }
}

const identity = (transport: string, { ConnectionToken, ProtocolVersion }: Negotiation) => ({
  transport,
  clientProtocol: ProtocolVersion,
  connectionToken: ConnectionToken,
  connectionData,
});
