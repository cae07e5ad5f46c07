const ofConfigurator = [
  'CuttingHeadDisk',
  'cutting_heights_icon',
  'defined_path',
  'gps_no_go',
  'grass_cutting_height',
  'percentages_icon',
  'station_charge_drop_s',
  'station_charge_s',
  'station_drop_s',
];

/** Of the configurator, its editors and its schedule: to be kept by browsers that go where no internet is. */
export const configuratorPictures = [
  ...ofConfigurator.map((name) => `~/assets/images/configurator/${name}.png`),
  'res://ic_chevron_left_black',
  'res://ic_chevron_left_white',
  'res://ic_chevron_right_white',
  'res://ic_more_vert_white',
  'res://ic_schedule_white',
  'res://ic_settings_white',
  '~/assets/images/maps/rtkbase-icon.png',
];
