/*
 * Asks for confirmation, has the cloud delete the user's account and then ends the session on this
 * device. The steps depend on each other: without a connection there is no question, without a
 * clear yes no request, and without a confirmed deletion the session stays as it is.
 */
import { inject, Injectable } from '@angular/core';
import { Session, UsersService } from '@app/cloud';
import {
  ApplicationContext,
  DialogService,
  isOnline,
  text,
  ToastsService,
  Writes,
} from '@app/core';
import { StringUtils } from '@app/model';

/** Ends an account, with everything that this device knows of it. */
@Injectable({ providedIn: 'root' })
export class AccountDeletion {
  readonly ctx = inject(ApplicationContext);
  readonly toast = inject(ToastsService);
  private readonly users = inject(UsersService);
  private readonly session = inject(Session);
  private readonly dialogs = inject(DialogService);
  private readonly writes = inject(Writes);

  async confirmAccountDeletion(): Promise<void> {
    if (!isOnline(this)) return;
    // The pattern puts each sentence of the message on a line of its own: "Gone for good. Sure?"
    // becomes "Gone for good." and "Sure?", each followed by a line break.
    const answer = await this.dialogs.ask({
      title: text('deleteAccount.labels.title', 'Delete your account?'),
      message: StringUtils.CleanHTMLMarkup(
        text('deleteAccount.labels.content', 'Your account will be deleted for good.'),
      ).replace(/([.?!])\s*/g, '$1\n'),
      actions: {
        delete: text('global.messages.modal.buttons.delete', 'Delete'),
        cancel: text('global.messages.modal.buttons.cancel', 'Cancel'),
      },
      destroys: ['delete'],
      cancelable: true,
    });
    // Anything but the delete button ends it here, a dismissed dialog included.
    if (answer !== 'delete') return;
    const deleted = await this.writes.send(this.users.DeleteSelf());
    // A refused deletion and one with an unknown outcome both stop here, so nobody is signed out
    // of an account that may still exist.
    if (deleted.is !== 'done') return;
    this.session.accountDeleted();
    this.toast.SuccessTranslated(
      'deleteAccount.message.success',
      null,
      'Your account has been deleted.',
    );
  }
}
