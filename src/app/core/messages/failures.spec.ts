/*
 * Checks which sentence `failureText` picks for a failed request: the body's own words, a
 * looked-up key, the sentence for the status, or one that the screen supplies. Each row of the
 * table holds a case name, a failure and a fragment that the result must contain. Translations sit
 * in a static field that outlives a test, so they are set before each one and cleared after it.
 */
import { TranslationStoreService } from '../translation/store';
import { failureText, NetworkDown, Unanswered } from './failures';

const refused = (status: number, error?: unknown) => ({ status, error });
/**
 * The angle brackets make `wordsOf` reject it, so a 403 with this body falls back to the sentence
 * for its status.
 */
const page = '<html><head><title>403</title></head><body>Forbidden by proxy</body></html>';

describe('what is said about a failed request', () => {
  beforeEach(() => (TranslationStoreService.TranslationValues = { 'a.key': 'Not today' }));
  afterEach(() => (TranslationStoreService.TranslationValues = null));

  it.each<[string, unknown, string]>([
    ['the text of a key', refused(409, 'a.key'), 'Not today'],
    ['a plain text', refused(409, 'The robot is busy.'), 'The robot is busy.'],
    ['no key without a text', refused(400, 'b.key'), 'The cloud could not read this request.'],
    ['no page source', refused(403, page), 'You do not have the right to do this.'],
    ['no address', refused(404, 'Nothing at https://cloud.example/api/a'), 'Something went wrong.'],
    ['no record', refused(500, { a: 1 }), 'The cloud could not do this.'],
    ['no empty body', refused(422, null), 'Something went wrong.'],
    ['no code', refused(422, '0f8fad5b-d9cb-469f-a165-70867728950e'), 'Something went wrong.'],
    ['no novel', refused(500, 'word '.repeat(100)), 'The cloud could not do this.'],
    ['a cloud that is down', refused(0, new ProgressEvent('error')), 'Server did not respond'],
    ['a cloud that is slow', refused(408, 'Not in time.'), 'Server did not respond'],
    ['a network that is off', new NetworkDown(), 'Please activate network!'],
    ['an update, not the words of a gateway', refused(503, 'Not now.'), 'are being updated'],
    ['an open end', new Unanswered(), 'Nobody knows whether this has arrived'],
  ])('%s', (_case, failure, said) => expect(failureText(failure)).toContain(said));

  it('lets a screen say what a status means there, and repeats nothing', () => {
    // The 0 is found through the status of `Unanswered`. The 302 further down gives nothing,
    // although "a.key" has a text, because that status returns before the body is looked at.
    const own = { 0: ['x', 'Which one?'], 404: ['y', 'Who?'] } as const;
    expect(failureText(refused(404), own)).toBe('Who?');
    expect(failureText(new Unanswered(), own)).toBe('Which one?');
    expect(failureText(refused(302, 'a.key'))).toBe('');
  });
});
