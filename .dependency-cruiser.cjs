// The map of the house: each folder may import from itself and from the folders above it, never from one below.
const order = [
  'model',
  'platform',
  'core',
  'config-model',
  'cloud',
  'map',
  'robot-link',
  'controls',
  'frame',
  'account',
  'fleet',
  'map-history',
  'editors',
  'configurator',
  'gps-zones',
  'remote-control',
  'direct-link',
  'shell',
];

/**
 * The slash after the group makes a name match a whole folder: folder(['map', 'robot-link']) gives
 * ^src/app/(map|robot-link)/, which finds src/app/map/ and leaves src/app/map-history/ alone.
 */
const folder = (names) => `^src/app/(${names.join('|')})/`;

// A rule of order is made from each name but the last, since nothing stands below 'shell'. The
// place in the list decides what is out of reach: 'core' is at level 2, so slice(3) forbids it
// 'config-model' and what follows. Specs, testing and gallery folders are let off. A new folder
// must be put into the list, or no rule of order binds it.
module.exports = {
  forbidden: [
    { name: 'no-circles', severity: 'error', from: {}, to: { circular: true } },
    ...order.slice(0, -1).map((name, level) => ({
      name: `${name}-imports-from-above-only`,
      severity: 'error',
      from: { path: folder([name]), pathNot: '/(testing|gallery)/|\\.spec\\.ts$' },
      to: { path: folder(order.slice(level + 1)) },
    })),
    {
      name: 'plain-typescript',
      comment: 'The model and the configuration model run anywhere: no framework in them.',
      severity: 'error',
      from: { path: '^src/app/(model|config-model)/', pathNot: '\\.spec\\.ts$' },
      to: { path: 'node_modules/(@angular|@ionic|@capacitor|rxjs)/' },
    },
    {
      name: 'devices-behind-the-platform-layer',
      severity: 'error',
      from: { path: '^src/app/', pathNot: '^src/app/platform/' },
      to: { path: 'node_modules/(@capacitor|@aparajita|@capacitor-firebase|maplibre-gl|mqtt)/' },
    },
    {
      name: 'ionic-through-platform-ionic',
      comment: 'That file starts Ionic, without which its elements have no look.',
      severity: 'error',
      from: { path: '^src/app/', pathNot: '^src/app/platform/ionic\\.ts$' },
      to: { path: 'node_modules/@ionic/' },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsConfig: { fileName: 'tsconfig.spec.json' },
    tsPreCompilationDeps: true,
    enhancedResolveOptions: {
      exportsFields: ['exports'],
      conditionNames: ['import', 'require', 'default'],
    },
  },
};
