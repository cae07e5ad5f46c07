import { HttpContextToken } from '@angular/common/http';

/** Marks requests that wait for news: the user sees neither that they run nor that they fail. */
export const InBackground = new HttpContextToken(() => false);
