/*
 * Sends requests to a running cloud and remembers the token of the last successful sign-in, which
 * goes along with each later request. An error status is returned as a normal answer; a cut
 * connection rejects.
 */
import type { Cloud } from '../cloud';
import { COMMON_PASSWORD } from '../accounts/people';

export interface Answer {
  readonly status: number;
  // Answers have every shape; tests look at what they are about.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly body: any;
}

/** Asks a cloud as the application does. */
export class Client {
  token = '';

  constructor(readonly cloud: Cloud) {}

  async ask(method: string, path: string, body?: unknown): Promise<Answer> {
    // `fetch` throws when a GET has a body, so there it is left out.
    const response = await fetch(`${this.cloud.url}${path}`, {
      method,
      headers: { UserToken: this.token, 'Content-Type': 'application/json; charset=utf-8' },
      body: method === 'GET' ? undefined : JSON.stringify(body),
    });
    const text = await response.text();
    // An empty answer becomes null, because parsing empty text as JSON would throw.
    return { status: response.status, body: text ? JSON.parse(text) : null };
  }

  /**
   * These four put `/api/` in front; paths of the switchboard such as `/_reset` need `ask` itself.
   */
  get = (path: string) => this.ask('GET', `/api/${path}`);
  post = (path: string, body?: unknown) => this.ask('POST', `/api/${path}`, body);
  put = (path: string, body?: unknown) => this.ask('PUT', `/api/${path}`, body);
  delete = (path: string) => this.ask('DELETE', `/api/${path}`);

  /** For example `signIn('owner')`. */
  async signIn(name: string, more: object = {}): Promise<Answer> {
    // `more` comes last and can replace any of these members, the password for example.
    const answer = await this.post('authentication/login', {
      Email: `${name}@example.com`,
      Password: COMMON_PASSWORD,
      DeviceFootprint: 'ANDROID_1',
      PushNotificationToken: '',
      ...more,
    });
    // A refused sign-in leaves the earlier token in place.
    if (answer.status === 200) this.token = answer.body.Token;
    return answer;
  }
}
