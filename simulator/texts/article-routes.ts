import { existsSync, readFileSync } from 'node:fs';
import type { Api } from '../http/api';
import { Refusal } from '../http/refusal';
import { languageByCode } from './languages';

const folder = new URL('./articles/', import.meta.url);

/** What people may read before they have signed in. */
const publicArticles = ['LoginUserUnvalidated', 'ArticleDoesNotExist', 'GDPR'];

/** An article is a markdown file named after its key; its first line is the title. English is complete. */
function article(key: string, language: string) {
  if (!languageByCode(language) || !/^[\w-]+$/.test(key)) throw new Refusal(404);
  const file = [language, 'eng']
    .map((code) => new URL(`${code}/${key}.md`, folder))
    .find((candidate) => existsSync(candidate));
  if (!file) throw new Refusal(404);
  const [title, ...lines] = readFileSync(file, 'utf8').split('\n');
  return { Key: key, Title: title.replace(/^# /, ''), Content: lines.join('\n').trim() };
}

export function articleRoutes(api: Api): void {
  api.open('GET', 'article/public/:key/:language', ({ params }) => {
    if (!publicArticles.includes(params['key'])) throw new Refusal(404);
    return article(params['key'], params['language']);
  });
  api.route('GET', 'article/:key/:language', ({ params }) =>
    article(params['key'], params['language']),
  );
}
