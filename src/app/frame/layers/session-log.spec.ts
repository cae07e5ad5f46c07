/*
 * Checks the two things the log does by itself: following new lines, and collecting the session
 * data once somebody has agreed. Time is faked, because scrolling and asking both wait for timers,
 * and the channel is replaced by a mock that keeps what it was given.
 */
import { TestBed } from '@angular/core/testing';
import { ApplicationContext, DialogService, Logger } from '@app/core';
import { OpenLayers } from '@app/platform';
import { SESSION_DATA_CHANNEL } from './session-data';
import { CustomLoggerComponent } from './session-log';

describe('CustomLoggerComponent', () => {
  const send = vi.fn(async () => undefined);

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [{ provide: SESSION_DATA_CHANNEL, useValue: send }],
    });
    TestBed.inject(Logger).activate(false);
  });
  afterEach(() => vi.useRealTimers());

  it('follows new lines until somebody scrolls up', () => {
    const logger = TestBed.inject(Logger);
    const fixture = TestBed.createComponent(CustomLoggerComponent);
    fixture.detectChanges();
    const list: HTMLElement = fixture.nativeElement.querySelector('.lines');
    const scrollTo = (list.scrollTo = vi.fn());
    // With these sizes the list is at its end from a `scrollTop` of 799, since 799 + 200 reaches
    // 1000 - 1.
    Object.defineProperties(list, {
      scrollHeight: { value: 1000 },
      clientHeight: { value: 200 },
    });
    const scroll = (top: number) => {
      list.scrollTop = top;
      list.dispatchEvent(new Event('scroll'));
    };
    // Writes one line and returns how often the list was scrolled for it. Change detection has to
    // run between the two waits: it notices the line and starts the timer of 100 ms.
    const write = () => {
      scrollTo.mockClear();
      logger.info('one more');
      vi.advanceTimersByTime(5);
      fixture.detectChanges();
      vi.advanceTimersByTime(100);
      return scrollTo.mock.calls.length;
    };
    expect(write()).toBe(1);
    // On its way to the end.
    scroll(400);
    expect(write()).toBe(1);
    // Less than the 400 before, so somebody has scrolled up and the next line must not move the
    // list. At 800 the end is reached and following starts again.
    scroll(300);
    expect(write()).toBe(0);
    scroll(800);
    expect(write()).toBe(1);
    TestBed.inject(OpenLayers).dismissNewest();
    expect(logger.DisplayAppLogger).toBe(false);
  });

  it('sends the last lines and the session, without what opens it', () => {
    const logger = TestBed.inject(Logger);
    const { sessionInfo } = TestBed.inject(ApplicationContext);
    sessionInfo.Token = '0f8fad5b-d9cb-469f-a165-70867728950e';
    sessionInfo.Login = 'staff@example.com';
    for (let line = 1; line <= 90; line++) logger.info(`line ${line}`);
    logger.warn('not sent');
    vi.advanceTimersByTime(5);
    const { componentInstance: log } = TestBed.createComponent(CustomLoggerComponent);
    const dialogs = TestBed.inject(DialogService);
    // Cancelling comes first, so a single call of `send` at the end proves that only `Copy` sends.
    for (const label of ['Cancel', 'Copy']) {
      log.onSendContent();
      expect(dialogs.IsAsking).toBe(false);
      vi.advanceTimersByTime(250);
      dialogs.answer(label);
    }
    expect(send).toHaveBeenCalledOnce();
    const text = JSON.stringify(send.mock.calls[0]);
    expect(text).toContain('staff@example.com');
    expect(text).not.toContain(sessionInfo.Token);
    expect(text).toContain('"001":"Info: line 11"');
    expect(text).toContain('"080":"Info: line 90"');
    expect(text).not.toContain('not sent');
  });
});
