import { MqttPayload } from '@app/model';
import { text } from '@app/core';

const { STOPPED, WAIT, CONFIGURING, SETUP, READY } = MqttPayload;

const preparing = {
  info: () => text('robot.direct.link.control.state.setup.message', 'Preparing remote controls...'),
  description: () =>
    text(
      'robot.direct.link.control.description.setup.message',
      'Robot is preparing remote controls. Please wait...',
    ),
};

/** The robot is ready for another phone. It has no word for that. */
export const OTHERS = 'others';

/** Beside "Refresh" in the toolbar: the button that asks the robot for remote control, and nothing else. */
export const startLabel = () => text('robot.direct.link.control.start', 'Start remote control');

/** "stopped", and nobody here has asked for a start. */
export const nobodyDrives = () =>
  text(
    'robot.direct.link.control.description.nobody.message',
    'Nobody drives this robot now. Press the refresh button to take the remote control.',
  );

/** The states of the remote control, in a few words and in a sentence. */
export const stateTexts = {
  [STOPPED]: {
    info: () =>
      text('robot.direct.link.control.state.stopped.message', 'Remote control deactivated'),
    description: () =>
      text(
        'robot.direct.link.control.description.stopped.message',
        "The robot's remote control is not activated. However, it should be in a few seconds. Press the refresh button if the remote is not automatically activated.",
      ),
  },
  [WAIT]: {
    info: () => text('robot.direct.link.control.state.wait.message', 'Waiting for press button'),
    description: () =>
      text(
        'robot.direct.link.control.description.wait.message',
        'The robot waits for your action before activating remote control mode. Please follow instructions on the robot.',
      ),
  },
  [CONFIGURING]: preparing,
  [SETUP]: preparing,
  [READY]: {
    info: () => text('robot.direct.link.control.state.ready.message', 'Ready to ride'),
    description: () =>
      text('robot.direct.link.control.description.ready.message', 'Robot is now ready to ride'),
  },
  [OTHERS]: {
    info: () => text('robot.direct.link.control.state.others.message', 'Another phone drives'),
    description: () =>
      text(
        'robot.direct.link.control.description.others.message',
        'Another phone drives this robot. Press the refresh button to take the remote control.',
      ),
  },
};

export type ControlState = keyof typeof stateTexts;

export const isControlState = (word: string): word is ControlState =>
  word !== OTHERS && Object.hasOwn(stateTexts, word);
