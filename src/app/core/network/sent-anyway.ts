import { HttpContextToken } from '@angular/common/http';

/** Marks what goes out to the cloud also while the device is offline by its own account. */
export const SentAnyway = new HttpContextToken(() => false);
