/*
 * Drives the push channel against a fake HTTP backend, with sockets turned down in the negotiation
 * so that everything goes through long polling. The first test follows negotiate, start and poll
 * under a fake clock, up to the silence after a disconnect; the second checks when a reopened
 * channel is announced.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ApplicationContext } from '@app/core';
import { ApplicationEnvironment } from '@app/model';
import { provideCloud } from '../http/provide-cloud';
import { SignalRService } from './signal-r';

afterEach(() => vi.useRealTimers());

it('polls where the cloud tells it to, waits after a failure, and stops at once', async () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const cloud = TestBed.inject(HttpTestingController);
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  const channel = TestBed.inject(SignalRService);
  const texts: string[] = [];
  channel.OnMessageReceived.subscribe((text) => texts.push(text));

  /** The one request that waits, without the host. */
  const next = async (seconds = 0) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    const waiting = cloud.match(({ url }) => url.startsWith(ApplicationEnvironment.HostApiUrl));
    expect(waiting).toHaveLength(1);
    const { pathname, searchParams } = new URL(waiting[0].request.url);
    // match has taken the request out of the controller's list, so this flush is the only way left
    // to answer it.
    return { pathname, searchParams, flush: waiting[0].flush.bind(waiting[0]) };
  };
  // Url replaces the /signalr prefix for start and poll, and version 2.0 the 2.1 that was offered.
  // The plus sign would be read back as a space if it weren't encoded in the query.
  const negotiation = { Url: '/push', ConnectionToken: 'a+b', ProtocolVersion: '2.0' };

  channel.connect();
  const negotiate = await next();
  expect(negotiate.pathname).toBe('/signalr/negotiate');
  expect(negotiate.searchParams.get('clientProtocol')).toBe('2.1');
  negotiate.flush({ ...negotiation, TryWebSockets: false });
  const start = await next();
  expect(start.pathname).toBe('/push/start');
  start.flush({ Response: 'started' });
  const poll = await next();
  expect(poll.pathname).toBe('/push/poll');
  expect(Object.fromEntries(poll.searchParams)).toEqual({
    transport: 'longPolling',
    clientProtocol: '2.0',
    connectionToken: 'a+b',
    connectionData: '[{"name":"MainHub"}]',
  });
  poll.flush(null);
  // An empty answer makes the channel wait 1000 ms before it asks again, an answer with a message
  // only 5 ms, hence the 0.005 further down.
  (await next(1)).flush({ M: [{ H: 'Any', M: 'Message', A: [{ Status: 'Ok', Text: 'hello' }] }] });
  expect(texts).toEqual(['hello']);
  (await next(0.005)).flush(null, { status: 500, statusText: 'broken' });
  // The failure has started a wait of 5 to 7.5 s. The disconnect must end it, or the ten minutes
  // would bring a new negotiation, which verify would report.
  channel.disconnect();
  await vi.advanceTimersByTimeAsync(600_000);
  cloud.verify();
});

it('says after a visit to a robot on site that nobody has listened, but not to the next user', async () => {
  TestBed.configureTestingModule({ providers: [provideCloud(), provideHttpClientTesting()] });
  const cloud = TestBed.inject(HttpTestingController);
  const context = TestBed.inject(ApplicationContext);
  const { sessionInfo } = context;
  context.ConnectivityIsEnabled = true;
  sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
  const channel = TestBed.inject(SignalRService);
  const reopened = vi.fn();
  channel.Reopened.subscribe(reopened);
  const open = () => {
    channel.connect();
    cloud
      .expectOne(({ url }) => url.includes('/negotiate'))
      .flush({ ConnectionToken: 'a+b', TryWebSockets: false });
    cloud.expectOne(({ url }) => url.includes('/start')).flush({ Response: 'started' });
  };
  open();
  expect(reopened).not.toHaveBeenCalled();
  channel.disconnect();
  open();
  expect(reopened).toHaveBeenCalledOnce();
  // The session has to end before the disconnect, which looks for a token at that moment; the
  // other way round the next user would get a Reopened.
  sessionInfo.Token = '';
  channel.disconnect();
  sessionInfo.Token = '1b4e28ba-2fa1-41d2-883f-0016d3cca427';
  open();
  expect(reopened).toHaveBeenCalledOnce();
});
