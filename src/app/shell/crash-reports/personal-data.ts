import type { ErrorEvent } from '@sentry/angular';
import { maskSecrets } from '@app/core';

const email = /[^\s"'<>:=/]+@[^\s"'<>]+\.\w+/g;
/** Session tokens and the footprints of devices. */
const identifiers = /\b[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}\b/gi;
/** Robots belong to people, and may be named after them. */
const serials = /\b[A-Z]{2,6}\d{4,}\b/g;

const mask = (text: string) =>
  maskSecrets(text)
    .replace(email, '[email]')
    .replace(identifiers, '[id]')
    .replace(serials, '[serial]');

/** What failed, where in the program and on which kind of device, but not for whom. */
export function withoutPersonalData(event: ErrorEvent): ErrorEvent {
  const { type, event_id, timestamp, platform, level, release, environment, sdk } = event;
  const { os, device } = event.contexts ?? {};
  const values = event.exception?.values?.map((error) => ({
    ...error,
    value: mask(error.value ?? ''),
  }));
  return {
    ...{ type, event_id, timestamp, platform, level, release, environment, sdk },
    contexts: { os, device: device && { model: device.model } },
    message: event.message && mask(event.message),
    exception: values && { values },
  };
}
