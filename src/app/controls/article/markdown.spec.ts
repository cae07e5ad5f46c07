/*
 * Checks which picture addresses survive rendering, both written inline and defined at the end of
 * the text.
 */
import { renderMarkdown } from './markdown';

const png = 'data:image/png;base64,iVBORw0KGgo=';

it.each([
  ['embedded', `![Map](${png})`, png],
  ['embedded at the end of the text', `![Map][1]\n\n[1]: <${png}>`, png],
  ['from the web', '![Map](https://example.com/map.svg)', 'https://example.com/map.svg'],
  ['that could hold a script', '![Map](data:image/svg+xml;base64,PHN2Zz4=)', null],
  ['that could, at the end', '![Map][1]\n\n[1]: data:image/svg+xml;base64,PHN2Zz4=', null],
  ['that is a page', '![Map](data:text/html,hello)', null],
  ['that runs', '![Map](javascript:alert(1))', null],
  ['of nowhere', '![Map](map.png)', null],
  ['that is only linked', `[Map](${png})`, null],
])('a picture %s is shown or described', (_which, text, source) => {
  const content = renderMarkdown(text);
  expect(content.querySelector('img')?.getAttribute('src') ?? null).toBe(source);
  // A shown picture leaves no text behind, while a refused one is replaced by its description. The
  // linked picture also ends as plain text, because its link loses the address and is unwrapped.
  expect(content.textContent!.trim()).toBe(source ? '' : 'Map');
  expect(content.querySelector('a')).toBeNull();
});
