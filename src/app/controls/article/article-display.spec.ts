/*
 * Drives the article display against a service whose answers the test releases by hand, so that
 * failures and late arrivals come in a chosen order. Each request leaves a subject in a map under
 * its key and language, and the helpers answer or fail it from there. Titles and loading states go
 * into one shared list, which makes their order testable. Fake timers stand in for the short delay
 * before each load.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { ArticleService, type HelpArticle } from '@app/cloud';
import { ApplicationContext } from '@app/core';
import { ArticleDisplayComponent } from './article-display';

const articles = { GetArticle: vi.fn(), GetPublicArticle: vi.fn() };
let answers: Map<string, Subject<Partial<HelpArticle>>>;
let told: string[];

beforeEach(() => {
  vi.useFakeTimers();
  answers = new Map();
  told = [];
  const request = (kind: string) => (key: string, language: string) => {
    const answer = new Subject<Partial<HelpArticle>>();
    // A repeated request replaces the subject under the same name, so a retry is answered through
    // the new one.
    answers.set(`${kind}${key}/${language}`, answer);
    return answer;
  };
  articles.GetArticle.mockImplementation(request(''));
  articles.GetPublicArticle.mockImplementation(request('public/'));
  TestBed.configureTestingModule({ providers: [{ provide: ArticleService, useValue: articles }] });
  // Must be set before the component is created, since it reads the language while it is
  // constructed.
  TestBed.inject(ApplicationContext).sessionInfo.LanguageCode = 'fra';
});
afterEach(() => vi.useRealTimers());

function create(publicMode = false) {
  const fixture = TestBed.createComponent(ArticleDisplayComponent);
  const display = fixture.componentInstance;
  fixture.componentRef.setInput('publicMode', publicMode);
  // Outputs don't repeat earlier values, so the subscriptions come before the first article is
  // opened.
  display.Title.subscribe((title) => told.push(title));
  display.Loading.subscribe((loading) => told.push(String(loading)));
  const icons: unknown[] = [];
  display.NavigationIcon.subscribe((icon) => icons.push(icon));
  const open = (key: string) => {
    fixture.componentRef.setInput('ArticleId', key);
    // The component waits 10 ms before it loads; until then there is no request to answer.
    vi.advanceTimersByTime(10);
  };
  const text = () => {
    fixture.detectChanges();
    return fixture.nativeElement.textContent.trim();
  };
  return { display, icons, open, text };
}

function answer(request: string, Title: string): void {
  answers.get(request)!.next({ Title });
  answers.get(request)!.complete();
}

const fail = (request: string, status: number) =>
  answers.get(request)!.error(new HttpErrorResponse({ status }));

it('tells title and loading, and shows another article for one that is missing', () => {
  const { open, text } = create(true);
  open('Care');
  answer('public/Care/fra', 'Care of the robot');
  // Loading ends twice for one answer, once with the value and once with the completion. Taking
  // everything out of the list lets the next check start from nothing.
  expect(told.splice(0)).toEqual(['true', 'Care of the robot', 'false', 'false']);
  expect(text()).toBe('Care of the robot');

  open('Lost');
  expect(text()).toBe('');
  fail('public/Lost/fra', 404);
  answer('public/ArticleDoesNotExist/fra', 'Missing');
  // The second true belongs to the replacement article: its load starts inside the error handler,
  // before the false that ends the failed one.
  expect(told).toEqual(['true', 'true', 'false', 'Missing', 'false', 'false']);
  expect(text()).toBe('Missing');
});

it.each([
  ['a failure', () => fail('Care/fra', 500)],
  ['no network', () => answers.get('Care/fra')!.next({})],
])('offers to try again after %s', (_, happen) => {
  const { display, open, text } = create();
  open('Care');
  happen();
  expect(text()).toContain('Retry');
  // Called directly, a retry loads at once, without the delay.
  display.GetArticle();
  answer('Care/fra', 'There');
  expect(text()).toBe('There');
});

// Both requests are open together. The answer for A carries an older load number than B, so
// neither its text nor its title gets through.
it('shows what was asked for last, whatever arrives last', () => {
  const { open, text } = create();
  open('A');
  open('B');
  answer('B/fra', 'Title B');
  answer('A/fra', 'Title A');
  expect(text()).toBe('Title B');
  expect(told).not.toContain('Title A');
});

it('finds the way back through the articles', () => {
  const { display, icons, open } = create();
  // A map keeps the place of a key that is set again. Without clearing it before going back, the
  // renewed request for Alarms would stay behind Blades and not be last.
  const last = () => [...answers.keys()].at(-1);
  const go = (act: () => void) => {
    act();
    vi.advanceTimersByTime(10);
    return [last(), icons.at(-1)];
  };
  open('Root');
  expect(go(() => display.ChangeArticle('Alarms'))).toEqual(['Alarms/fra', 'arrow_back']);
  expect(go(() => display.ChangeArticle('Blades'))).toEqual(['Blades/fra', 'arrow_back']);
  answers.clear();
  expect(go(() => display.GoBack())).toEqual(['Alarms/fra', 'arrow_back']);
  // The way so far is forgotten from the article that it leads to.
  expect(go(() => display.ChangeArticle('ROOT'))).toEqual(['ROOT/fra', null]);
  answers.clear();
  // With an empty history nothing is requested, and the arrow stays away.
  expect(go(() => display.GoBack())).toEqual([undefined, null]);
});
