/*
 * Tests the profile page's loading and saving through its component, with the cloud's answers
 * replaced by spies. `open` builds a page that is already loaded and has one edit, the change from
 * English to French, and `answer` decides what becomes of saving the user. The tests then follow
 * three things that need not agree: what counts as an edit, what can be saved and which language
 * is spoken.
 */
import { TestBed } from '@angular/core/testing';
import { provideCloud, TranslationService, UserSettingsService, UsersService } from '@app/cloud';
import { ApplicationContext, ToastsService, Unanswered, UnsavedEdits } from '@app/core';
import { LanguageUtils } from '@app/model';
import { EMPTY, NEVER, type Observable, of, throwError } from 'rxjs';
import { InterfaceLanguage } from '../interface-language';
import { UserProfileComponent } from './profile';
import { AccountRecord } from './record';

const [english, french] = LanguageUtils.languagesInfos;
const user = { Id: 7, FirstName: 'Ada', LastName: 'Hill', Email: 'ada@example.com' };
const saved = { ...user, Language: french };

/** With a language to save. */
function open(answer: Observable<typeof saved>) {
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  const context = TestBed.inject(ApplicationContext);
  context.ConnectivityIsEnabled = true;
  context.sessionInfo.LanguageId = english.Id;
  const update = vi.spyOn(TestBed.inject(UsersService), 'UpdateUser');
  update.mockReturnValue(answer as never);
  const page = TestBed.createComponent(UserProfileComponent).componentInstance;
  // Both calls are needed, since the page counts as loaded only when it has the user and the
  // settings.
  page.BindUserData({ ...user, Language: english });
  page.BindUserSettings({});
  // The page holds positions, and a language's position is its Id less one. Set after binding, it
  // differs from the remembered value and so is an edit.
  page.Language = french.Id - 1;
  return { page, update };
}

it('goes by the time zone and the formats that were chosen on another device, and speaks as before', async () => {
  const { page } = open(NEVER);
  const { sessionInfo } = TestBed.inject(ApplicationContext);
  const settings = { DateFormat: 'MM/DD/YYYY', TimeFormat: 'hh:mm:ss A' };
  const found = { titles: [], user: { ...saved, TimeZone: 'Asia/Tokyo' }, settings };
  vi.spyOn(TestBed.inject(AccountRecord), 'load').mockResolvedValue(found);
  // Loading binds French over the edit and remembers it, which leaves no edit, while the session
  // goes on in English.
  await page.FetchData();
  expect(sessionInfo).toMatchObject({ ...settings, Timezone: 'Asia/Tokyo' });
  expect(sessionInfo.LanguageId).toBe(english.Id);
  expect(TestBed.inject(InterfaceLanguage).current).toBe(english);
  // "Save" puts the language in force, too, though nothing has been edited.
  expect(page.CanSaveUserInformation()).toBe(true);
  expect(TestBed.inject(UnsavedEdits).any).toBe(false);
});

it('saves once', () => {
  const { page, update } = open(NEVER);
  void page.Save();
  // The first save is still waiting for an answer that never comes, and the second must not send
  // another request.
  void page.Save();
  expect(update).toHaveBeenCalledOnce();
});

it('speaks the language that was saved, also when the formats could not be', async () => {
  const { page } = open(of(saved));
  const settings = TestBed.inject(UserSettingsService);
  // The user is saved first and succeeds, then the settings are refused, so the save as a whole
  // fails halfway.
  const refusal = throwError(() => ({ status: 500 }));
  vi.spyOn(settings, 'UpdateCurrentUserSettings').mockReturnValue(refusal);
  const speak = vi.spyOn(TestBed.inject(InterfaceLanguage), 'choose');
  vi.spyOn(TestBed.inject(TranslationService), 'ChangeLanguageData').mockReturnValue(EMPTY);
  const toasts = TestBed.inject(ToastsService);
  const [failure, success] = [vi.spyOn(toasts, 'Failure'), vi.spyOn(toasts, 'SuccessTranslated')];
  const edits = TestBed.inject(UnsavedEdits);
  expect(edits.any).toBe(true);
  await page.Save();
  // The language was remembered as saved before the settings failed, and the formats were never
  // changed, so no edit is left.
  expect(edits.any).toBe(false);
  expect(speak).toHaveBeenCalledExactlyOnceWith(french);
  expect(failure).toHaveBeenCalledOnce();
  expect(success).not.toHaveBeenCalled();
  expect(page.CanSaveUserInformation()).toBe(false);
});

it('lets somebody take back what the cloud may have', async () => {
  const { page, update } = open(throwError(() => new Unanswered()));
  // The save goes unanswered and looking it up fails as well, so the page can not tell what the
  // cloud has.
  vi.spyOn(TestBed.inject(AccountRecord), 'load').mockRejectedValue(new Unanswered());
  await page.Save();
  page.Language = english.Id - 1;
  // The language is back at its remembered value, yet saving stays possible, because that value
  // may no longer be what the cloud has.
  expect(page.CanSaveUserInformation()).toBe(true);
  update.mockReturnValue(of(user) as never);
  vi.spyOn(TestBed.inject(UserSettingsService), 'UpdateCurrentUserSettings').mockReturnValue(
    of({}),
  );
  await page.Save();
  expect(page.CanSaveUserInformation()).toBe(false);
});
