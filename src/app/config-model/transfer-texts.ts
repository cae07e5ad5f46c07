import { surroundings } from './surroundings';

const say = (key: string, english: string) => surroundings.translate(key, null, english);

/** What people read while a configuration travels, whether through the cloud or over the direct link. */
export const transferTexts = {
  downloading: () =>
    say(
      'configurator.messages.downloading.configuration.robot',
      "Downloading Robot's Configuration",
    ),
  uploading: () =>
    say('configurator.messages.uploading.configuration.robot', "Uploading robots's configuration"),
  stillSending: () =>
    say(
      'configurator.messages.still.sending',
      'The configuration is still being sent to the robot',
    ),
  /** Ends the waiting, not what is waited for. */
  leave: () => say('global.messages.modal.buttons.leave', 'Leave'),
};

/** Before a document is sent that somebody else has changed. */
export const changedMeanwhile = (lines: readonly string[]) => ({
  title: say('robot.direct.link.changed.meanwhile.title', 'Changed meanwhile'),
  message: `${say(
    'robot.direct.link.changed.meanwhile.msg',
    'Somebody else has changed the robot since you opened its configuration. If you send yours, this is lost:',
  )}\n${lines.map((line) => `\n • ${line}`).join('')}`,
  actions: {
    send: say('global.messages.modal.buttons.send', 'Send'),
    cancel: say('global.messages.modal.buttons.cancel', 'Cancel'),
  },
  main: 'cancel' as const,
  cancelable: true,
});
