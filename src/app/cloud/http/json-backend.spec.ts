import { ReadableStream } from 'node:stream/web';
import { HttpClient, HttpContext, type HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { OnMembers } from './json-backend';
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

it('hands on the members of a long list while the rest arrives, each of them once and whole', async () => {
  const members = Array.from({ length: 3000 }, (_, id) => ({
    ...{ id, name: `a},{"b ${'–'.repeat(id % 40)}`, parts: [{ id }, { id: [id, { id }] }] },
  }));
  for (const answer of [
    { members, total: 3000 },
    { total: 3000, members },
  ]) {
    const taken: unknown[] = [];
    const portions: number[] = [];
    const context = new HttpContext().set(OnMembers, (some) => {
      portions.push(some.length);
      taken.push(...some);
    });
    TestBed.resetTestingModule();
    const pieces = new ReadableStream<Uint8Array>({
      start(stream) {
        const bytes = new TextEncoder().encode(JSON.stringify(answer));
        for (let at = 0; at < bytes.length; at += 9999) stream.enqueue(bytes.slice(at, at + 9999));
        stream.close();
      },
    });
    vi.stubGlobal('fetch', async () => new Response(pieces as BodyInit));
    TestBed.configureTestingModule({ providers: [provideCloud()] });
    const read = TestBed.inject(HttpClient).get<typeof answer>('/large', { context });
    const rest = await firstValueFrom(read);
    expect(rest.total).toBe(3000);
    expect([...taken, ...rest.members]).toEqual(members);
    expect(portions.length).toBeGreaterThan(1);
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
