import type { CapacitorConfig } from '@capacitor/cli';

// BRAND=tivaro npx cap sync: each brand is an application of its own.
const brands = {
  quelmar: { appId: 'com.quelmar.fleet', appName: 'Quelmar', webDir: 'dist/app' },
  tivaro: { appId: 'com.tivaro.fleet', appName: 'Tivaro', webDir: 'dist/tivaro' },
  morvane: { appId: 'com.morvane.fleet', appName: 'Morvane', webDir: 'dist/morvane' },
};
const brand = process.env['BRAND'] ?? 'quelmar';
if (!(brand in brands)) throw new Error(`BRAND must be one of ${Object.keys(brands).join(', ')}`);

const config: CapacitorConfig = {
  ...brands[brand as keyof typeof brands],
  server: {
    // A robot on its own Wi-Fi has no certificate, and a page served by https may not talk to it. The page itself comes
    // from within the application whatever the scheme, and the cloud is asked by https.
    androidScheme: 'http',
    cleartext: true,
  },
  plugins: {
    SystemBars: { initialViewportFitValueHint: 'cover' },
  },
  // Two packages with a folder of the same name are one to Xcode.
  experimental: {
    ios: { spm: { packageOptions: { '@capacitor-firebase/messaging': { symlink: true } } } },
  },
};

export default config;
