import { HttpStatusCode } from '@app/model';
import { TranslationStoreService } from '../translation/store';
import { text } from '../translation/translate';

/** The device is offline: the request never left it. */
export class NetworkDown {
  readonly status = HttpStatusCode.Unknown;
  readonly message = 'Network is down -> Connectivity: false';
}

/** A write has left the device and no answer came: nobody knows whether the cloud has done it. */
export class Unanswered {
  readonly status = HttpStatusCode.Unknown;
  readonly message = 'No answer: the request may have arrived or not';
}

/** The answer to a write was lost, and the cloud has been read since: it doesn't have it. */
export class NotTaken {
  readonly message = 'No answer, and the cloud does not have it';
}

/** A text of the application: its key and the English one. */
export type Sentence = readonly [key: string, english: string];

const unanswered: Sentence = [
  'global.messages.unanswered',
  'The cloud has not answered. Nobody knows whether this has arrived: please check before you try again.',
];
const notTaken: Sentence = [
  'global.messages.notTaken',
  'The cloud has not answered and does not have this. Please try again.',
];
export const noNetwork: Sentence = ['global.messages.no.connectivity', 'Please activate network!'];
export const serverIsSilent: Sentence = [
  'global.messages.server.not.respond.ok',
  'Server did not respond correctly!',
];
const broken: Sentence = [
  'global.messages.internalServerError',
  'The cloud could not do this. Please try again in a moment.',
];
const maintenance: Sentence = [
  'global.messages.maintenance',
  'The servers are being updated... Please try again in a few minutes. Thank you for your understanding.',
];
const others: Sentence = ['global.messages.default.error', 'Something went wrong.'];

const sentences: Partial<Record<number, Sentence>> = {
  [HttpStatusCode.Unauthorized]: [
    'global.messages.notSignedIn',
    'Your session has ended and the cloud could not be reached. Please try again in a moment.',
  ],
  [HttpStatusCode.BadRequest]: [
    'global.messages.badRequest',
    'The cloud could not read this request.',
  ],
  [HttpStatusCode.Forbidden]: [
    'global.messages.forbidden',
    'You do not have the right to do this.',
  ],
};

/** The cloud answers nobody for a while. */
export const isMaintenance = (failure: unknown) =>
  (failure as { status?: number } | null)?.status === HttpStatusCode.ServiceUnavailable;

/**
 * What the user reads about a request that has failed: the cloud's own words when they are meant for people, else the
 * sentence for its status. Empty when there is nothing left to say.
 *
 * @param own what a status means on this screen; 0 stands for a write without an answer
 */
export function failureText(failure: unknown, own: Partial<Record<number, Sentence>> = {}): string {
  const say = ([key, english]: Sentence) => text(key, english);
  if (failure instanceof Unanswered) return say(own[failure.status] ?? unanswered);
  if (failure instanceof NotTaken) return say(notTaken);
  if (failure instanceof NetworkDown) return say(noNetwork);
  const { status, error } = (failure ?? {}) as { status?: number; error?: unknown };
  // The whole application has been told already.
  if (status === HttpStatusCode.Redirect) return '';
  if (isMaintenance(failure)) return say(maintenance);
  // Without a status no answer came, or none in time.
  if (!status || status === HttpStatusCode.RequestTimeout) return say(serverIsSilent);
  const words = wordsOf(error);
  if (words) return words;
  return say(own[status] ?? sentences[status] ?? (status >= 500 ? broken : others));
}

/** For a screen that has nothing to show but this. */
export const noticeText = (failure: unknown): string =>
  (failure ? failureText(failure) : '') || text(...others);

const LONGEST = 250;
const key = /^[\w-]+(\.[\w-]+)+$/;

/** A refusal comes with the key of a text or with the text; but also with records, addresses or a gateway's page. */
function wordsOf(body: unknown): string {
  if (typeof body !== 'string') return '';
  const words = body.trim();
  if (key.test(words)) {
    const known = TranslationStoreService.TranslationValues ? text(words) : words;
    return known === words ? '' : known;
  }
  const isForPeople = /\s/.test(words) && words.length <= LONGEST && !/[<>{}]|\n|:\/\//.test(words);
  return isForPeople ? words : '';
}
