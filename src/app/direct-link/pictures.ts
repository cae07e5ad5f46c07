/*
 * Gathers the pictures used beside a robot into one list and hands it to holdPictures, so it has
 * to be called while they can still be fetched.
 */
import { configuratorPictures } from '@app/configurator/page/pictures';
import { ResourcesPathPipe } from '@app/core';
import { gpsPictures } from '@app/gps-zones';
import { LanguageUtils, RobotModel, RobotUtils, ToolbarIcon } from '@app/model';
import { holdPictures } from '@app/platform';
import { menuIcons } from './menu';

const ofPages = [
  '~/assets/images/robots/robot_charcoal.png',
  '~/assets/images/robots/robot_black_wifi.png',
  '~/assets/images/robots/broken.png',
  ...['finger-press', 'joystick-ball-accelerometer', 'joystick-ball-disabled', 'joystick-ball'].map(
    (name) => `~/assets/images/robots/remote/${name}.png`,
  ),
  ...['joystick-base-small', 'stop'].map((name) => `~/assets/images/robots/remote/${name}.png`),
];

/** Beside a robot nobody would answer who asks for one. */
export function keepPictures(): void {
  // The pipe serves as a plain object here, outside any template, to get the icons' paths. The
  // parts taken from enums and menuIcons grow with those, while a new picture in a page has to be
  // added to ofPages by hand.
  const toolbar = new ResourcesPathPipe();
  holdPictures([
    ...ofPages,
    ...gpsPictures,
    ...LanguageUtils.languagesInfos.map(({ ISOCode }) => `~/assets/images/${ISOCode}.png`),
    ...Object.values(menuIcons),
    ...Object.values(ToolbarIcon).map((icon) => toolbar.transform(icon)),
    ...Object.values(RobotModel).map((model) => `~/${RobotUtils.getRobotImageUri(model)}`),
    ...configuratorPictures,
  ]);
}
