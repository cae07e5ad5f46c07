import { GPSZoneType } from '@app/model';
import { pictureUrl } from '@app/platform';

const { GPSDZ_WIRE, GPSDZ_NO_WIRE, GPSDZ_NO_WIRE_CHILD, GPSNOGOZ, GPSDEFINEDPATH } = GPSZoneType;

const folder = '~/assets/images/configurator';

const icons: Record<GPSZoneType, string> = {
  [GPSDZ_WIRE]: `${folder}/gps_wire.png`,
  [GPSDZ_NO_WIRE]: `${folder}/gps_no_wire.png`,
  [GPSDZ_NO_WIRE_CHILD]: `${folder}/gps_no_wire_child.png`,
  [GPSNOGOZ]: `${folder}/gps_no_go.png`,
  [GPSDEFINEDPATH]: `${folder}/defined_path.png`,
};

const rowIcons = { edit: 'res://ic_settings_black', delete: 'res://ic_delete_black' };

/** To be kept by browsers that go where no internet is. */
export const gpsPictures = [...Object.values(icons), ...Object.values(rowIcons)];

export const pictureOf = (kind: GPSZoneType | null): string => pictureUrl(kind && icons[kind]);
export const editPicture = pictureUrl(rowIcons.edit);
export const deletePicture = pictureUrl(rowIcons.delete);
