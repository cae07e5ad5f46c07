import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { provideCloud } from './provide-cloud';

afterEach(() => vi.unstubAllGlobals());

/** What the caller gets when this comes over the network. */
function answer(body: string | null, status = 200): Promise<unknown> {
  vi.stubGlobal('fetch', async () => new Response(body, { status }));
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  return firstValueFrom(TestBed.inject(HttpClient).get('/large')).catch(
    ({ status, error }: HttpErrorResponse) => [status, error],
  );
}

it('puts letters together that lie across two portions', async () => {
  // Letters of two, three and four bytes: some end wherever a portion does.
  for (const letter of ['ö', '–', '🌱']) {
    const names = ['', 'x', 'xx', 'xxx'].map((start) => start + letter.repeat(50_000));
    for (const name of names) {
      TestBed.resetTestingModule();
      expect(await answer(JSON.stringify({ name }))).toEqual({ name });
    }
  }
});

it.each([
  ['nothing', null, 204, null],
  ['an empty success', '', 200, null],
  ['a success that is no JSON', '<html>', 200, [200, expect.any(SyntaxError)]],
  ['a reason', '"login.messages.wrongPassword"', 403, [403, 'login.messages.wrongPassword']],
  ["a gateway's page", '<html>', 502, [502, '<html>']],
  ['a refusal without a word', '', 404, [404, null]],
])('hands on %s', async (_case, body, status, expected) => {
  expect(await answer(body, status)).toEqual(expected);
});
