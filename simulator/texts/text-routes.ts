import type { Api } from '../http/api';
import { Refusal } from '../http/refusal';
import { languageByCode, languageById, languages } from './languages';
import { table } from './tables';

/** Languages and their tables of texts; the sign-in page reads them, so they need no session. */
export function textRoutes(api: Api): void {
  api.open('GET', 'language', () => languages);
  api.open('GET', 'language/:code', ({ params }) => {
    const language = languageByCode(params['code']);
    if (!language) throw new Refusal(404);
    return language;
  });
  api.open('GET', 'translation/:id', ({ params }) => {
    const id = Number(params['id']);
    if (!languageById(id)) throw new Refusal(404);
    return table(id);
  });
}
