import { type Question, text } from '@app/core';
import type { GPSDefinedZone } from '@app/model';

const ok = () => text('global.messages.modal.buttons.ok', 'Ok');
const cancel = () => text('global.messages.modal.buttons.cancel', 'Cancel');
const remove = () => text('global.messages.modal.buttons.delete', 'Delete');

/** What the list of GPS objects asks. */
export const questions = {
  overwrite: (): Question<'ok'> => ({
    cancelable: true,
    title: text(
      'robot.direct.link.overwrite.old.zone.coordinates.title',
      'The selected GPS object has already been discovered',
    ),
    message: text(
      'robot.direct.link.overwrite.old.zone.coordinates.msg',
      'Overwrite existing coordinates?',
    ),
    actions: { ok: ok() },
    // What is there is given up.
    main: null,
  }),

  remove(
    name: string,
    hasBorder: boolean,
    children: GPSDefinedZone[],
  ): Question<'remove' | 'cancel'> {
    const question = hasBorder
      ? text(
          'robot.direct.link.delete.gps.zone.with.coordinates.msg',
          'Are you sure to delete the GPS object: {0} with defined coordinates?',
          name,
        )
      : text(
          'robot.direct.link.delete.gps.zone.msg',
          'Are you sure to delete the GPS object: {0}?',
          name,
        );
    const alsoGone = text(
      'robot.direct.link.delete.gps.zone.child.msg',
      'The below no wire childen will also be removed: {0}?',
      children.map(({ ParcelId, _name }) => `\n- ${ParcelId}: ${_name}`).join(','),
    );
    return {
      cancelable: true,
      title: text('robot.direct.link.delete.gps.zone.title', 'Delete current GPS Object?'),
      message: children.length ? `${question}\n${alsoGone}` : question,
      actions: { remove: remove(), cancel: cancel() },
      destroys: ['remove'],
    };
  },
};
