/*
 * Brings in what the logged-in area needs before it opens: texts, claims, roles, profiles and
 * descriptors. The functions hand back an observable in which true lets the user in. On false,
 * Refusals, the router or the session has already decided where he goes. Apart from texts and
 * language, an answer passes through its store in AreaAnswers: read() asks for it and hold() keeps
 * it. Services are injected before the request starts, because inject() fails inside the callbacks
 * that run once the answer arrives.
 */
import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { catchError, from, map, type Observable, of, take, timeout } from 'rxjs';
import { InterfaceLanguage } from '@app/account/interface-language';
import { AreaAnswers, CommonService, Session, TranslationService } from '@app/cloud';
import {
  ApplicationSessionInfos,
  Logger,
  PlatformService,
  RouterService,
  TranslationStoreService,
} from '@app/core';
import { HttpStatusCode } from '@app/model';
import { type Failure, Refusals } from './refusals';

/**
 * In milliseconds. It limits the wait where screens have some text to show already; a first
 * download of texts gets no limit here.
 */
const PATIENCE = 3000;

/** Installs the texts of the user's language. */
export function TranslationGuard(): Observable<boolean> {
  const session = inject(ApplicationSessionInfos);
  const translations = inject(TranslationService);
  const refusals = inject(Refusals);
  const { LanguageId } = session;
  // Without a language code the id can't be relied on, so the device's language is looked up first
  // and no texts are requested on this entry.
  if (!session.LanguageCode) return languageOfDevice();

  const { TranslationValues, CurrentLanguageId } = TranslationStoreService;
  // With texts of language 6 installed and 6 in the session, nothing is requested. If the session
  // has changed to 9, the download runs, but under the time limit.
  if (TranslationValues && CurrentLanguageId === LanguageId) return of(true);
  // Whoever has texts gets in even when this fails or times out. Without any, the failure leads to
  // the error screen, also while developing.
  const download = translations.ChangeLanguageData(LanguageId);
  // Who can read the texts of another language is not kept waiting for these.
  return (TranslationValues ? download.pipe(timeout(PATIENCE)) : download).pipe(
    map(() => true),
    catchError((failure: Failure) =>
      of(
        !!TranslationValues ||
          refusals.toErrorScreen(
            `Translations using SessionInfo.LanguageId ${LanguageId} could not be downloaded!`,
            failure,
          ),
      ),
    ),
  );
}

/** For pages outside the area: whoever starts the application there has not been to the login page, which does the same. */
export const inOwnLanguage: CanActivateFn = () => {
  const language = inject(InterfaceLanguage);
  // After three seconds without a first value, of(false) takes the place of the answer, and map
  // turns that into true as well: a slow language never blocks the page.
  return from(language.use(language.current)).pipe(
    timeout({ first: PATIENCE, with: () => of(false) }),
    map(() => true),
  );
};

/** The screens show their default texts until the area is entered again with the language found here. */
function languageOfDevice(): Observable<boolean> {
  const session = inject(ApplicationSessionInfos);
  const refusals = inject(Refusals);
  const code = inject(PlatformService).languageISOCode();
  const message = `Translations using ISOCode ${code} could not be downloaded!`;
  return inject(CommonService)
    .GetLanguageFromCode(code)
    .pipe(
      map((language) => {
        // An answer without a language refuses too, but through stay(): in production as well, the
        // user remains on a page that is on screen.
        if (!language) return refusals.stay(message);
        // Both are set together, since TranslationGuard takes the code as the sign that the id may
        // be used.
        session.LanguageId = language.Id;
        session.LanguageCode = language.ISOCode;
        return true;
      }),
      catchError((failure: Failure) => of(refusals.toErrorScreenInProduction(message, failure))),
    );
}

export function ClaimGuard(): Observable<boolean> {
  const { claims } = inject(AreaAnswers);
  const refusals = inject(Refusals);
  const message = 'Claim list could not be downloaded!';
  // The gate starts its next step only when this one completes, which take(1) ensures after the
  // first answer.
  return claims.read().pipe(
    take(1),
    map((list) => {
      // Only a missing list refuses; an empty one is held and passes.
      if (!list) return refusals.stay(message);
      claims.hold(list);
      return true;
    }),
    catchError((failure: Failure) => of(refusals.toErrorScreenInProduction(message, failure))),
  );
}

export function RoleDependencyGuard(): Observable<boolean> {
  const { roles } = inject(AreaAnswers);
  const logger = inject(Logger);
  // Called here and not inside catchError, because unavailableOr injects services itself.
  const onFailure = unavailableOr('User roles could not be downloaded!');
  if (inject(ApplicationSessionInfos).HasRoles) return of(true);
  return roles.read().pipe(
    take(1),
    map((list) => {
      // An empty list isn't held. It is logged like a wrong answer, yet the user goes on: only a
      // failed request refuses here.
      if (Array.isArray(list) && list.length) roles.hold(list);
      else logger.error(`RoleDependencyGuard roles is not an array!!! ${JSON.stringify(list)}`);
      return true;
    }),
    catchError(onFailure),
  );
}

export function FeaturesProfilesGuard(): Observable<boolean> {
  const { profiles } = inject(AreaAnswers);
  const refusals = inject(Refusals);
  const session = inject(Session);
  const message = 'Robots Subscription Profile list could not be downloaded!';
  return profiles.read().pipe(
    take(1),
    map((matrix) => {
      if (!matrix) return refusals.stay(message);
      profiles.hold(matrix);
      return true;
    }),
    catchError(({ status }: Failure) => {
      const isRefused = status === HttpStatusCode.Unauthorized;
      refusals.queue(message, isRefused ? 'Please login again' : undefined);
      // Any failure ends the session, a 500 as well as a 401, which merely adds the request to log
      // in again. The message is queued first, so it is there when the login page comes.
      session.end('unavailable');
      return of(false);
    }),
  );
}

export function ConfigDescriptorsGuard(): Observable<boolean> {
  const { descriptors } = inject(AreaAnswers);
  const onFailure = unavailableOr('Robot Param Descriptors by role could not be downloaded!');
  return descriptors.read().pipe(
    take(1),
    map((list) => {
      // A missing list counts as an empty one and refuses nobody.
      descriptors.hold(list ?? []);
      return true;
    }),
    catchError(onFailure),
  );
}

/** The cloud can't serve the user, which the maintenance screen tells, unless it is the session that it refuses. */
function unavailableOr(message: string): (failure: Failure) => Observable<boolean> {
  const refusals = inject(Refusals);
  const router = inject(RouterService);
  return (failure) => {
    // A 401 queues the message; a 500, or a failure without a status, leads to the maintenance
    // screen and queues nothing.
    if (failure.status === HttpStatusCode.Unauthorized)
      return of(refusals.toErrorScreenInProduction(message, failure));
    void router.navigateToUnavailable();
    return of(false);
  };
}
