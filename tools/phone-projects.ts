import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import config from '../capacitor.config';
import { drawBrand } from './phone-pictures';

// `cap add` and `cap sync` run this: the phone projects are made anew from a template that knows nothing of robots.

/** Puts in what is missing, before the given mark. */
function complete(file: string, mark: string, entries: Record<string, string>): void {
  if (!existsSync(file)) return;
  let text = readFileSync(file, 'utf8');
  const end = text.lastIndexOf(mark);
  const missing = Object.entries(entries).filter(([name]) => !text.includes(name));
  text = text.slice(0, end) + missing.map(([, entry]) => `${entry}\n`).join('') + text.slice(end);
  writeFileSync(file, text);
}

// Android lets nobody look for a robot's Wi-Fi who may not know where the phone is.
const permissions = ['ACCESS_WIFI_STATE', 'ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'];
complete(
  'android/app/src/main/AndroidManifest.xml',
  '</manifest>',
  Object.fromEntries(
    permissions.map((name) => [
      name,
      `    <uses-permission android:name="android.permission.${name}" />`,
    ]),
  ),
);

// Newer Androids open with the icon on a plain ground.
complete('android/app/src/main/res/values/styles.xml', '    </style>', {
  windowSplashScreenBackground:
    '        <item name="windowSplashScreenBackground">@color/ic_launcher_background</item>',
});

complete('ios/App/App/Info.plist', '</dict>', {
  NSLocalNetworkUsageDescription:
    '\t<key>NSLocalNetworkUsageDescription</key>\n\t<string>To talk to a robot over its own Wi-Fi.</string>',
  // Robots have no certificates.
  NSAppTransportSecurity:
    '\t<key>NSAppTransportSecurity</key>\n\t<dict><key>NSAllowsArbitraryLoadsInWebContent</key><true/></dict>',
});

// Push messages go through the phone's own service to the plugin.
const forward = (event: string, method: string, value: string) =>
  `\n    func application(_ application: UIApplication, ${method}) {\n        NotificationCenter.default.post(name: .${event}, object: ${value})\n    }`;
complete('ios/App/App/AppDelegate.swift', '}', {
  capacitorDidRegisterForRemoteNotifications: forward(
    'capacitorDidRegisterForRemoteNotifications',
    'didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data',
    'deviceToken',
  ),
  capacitorDidFailToRegisterForRemoteNotifications: forward(
    'capacitorDidFailToRegisterForRemoteNotifications',
    'didFailToRegisterForRemoteNotificationsWithError error: Error',
    'error',
  ),
});

const brand = config.appName!.toLowerCase();
await drawBrand('android', brand);
await drawBrand('ios', brand);
