/*
 * Decides what a person may do beside a robot from the rights passed in, whether the robot has
 * GPS, and the capabilities of the configuration held by the ConfigurationHandler singleton. Roles
 * and GPS decide whether an entry appears at all; capabilities and the right to save only disable
 * it. The configuration must therefore be loaded before the menu is built, and the menu built
 * again when it changes.
 */
import { text } from '@app/core';
import { ConfigurationHandler } from '@app/config-model';
import { type FleetRobotItem, Severity, ToastMessage } from '@app/model';

/** The pages of the direct link, in the order in which they stand beside one another. */
export enum PageFeature {
  /**
   * Has to stay first: Slides.reset goes to the first value of this enum, whatever it is.
   */
  MenuList = 'MenuList',
  Configuration = 'Configuration',
  DrivingRobot = 'DrivingRobot',
  SelectBorderDiscovery = 'SelectBorderDiscovery',
  BorderDiscovery = 'BorderDiscovery',
  BorderCheck = 'BorderCheck',
  MqttData = 'MqttData',
}

export interface DirectLinkMenuItem {
  label: string;
  id: PageFeature;
  enabled: boolean;
  /** Says why, when a disabled entry is tapped. */
  toast?: ToastMessage;
}

export const menuIcons: Partial<Record<PageFeature, string>> = {
  [PageFeature.Configuration]: 'res://ic_settings_black',
  [PageFeature.DrivingRobot]: '~/assets/images/robots/remote/steering_wheel.png',
  [PageFeature.BorderDiscovery]: 'res://ic_polygon_black',
  [PageFeature.BorderCheck]: 'res://ic_polygon_black',
  [PageFeature.MqttData]: 'res://ic_menu_black',
};

interface Rights {
  RDRole: boolean;
  TechnicianRole: boolean;
  canSave: boolean;
}

/** What this person can do with this robot. */
export function directLinkMenu(
  { HasGpsRtk }: FleetRobotItem,
  { RDRole, TechnicianRole, canSave }: Rights,
): DirectLinkMenuItem[] {
  const configuration = ConfigurationHandler.GetInstance();
  // Either capability is enough. Remote control and both GPS entries depend on the result.
  const canDrive =
    configuration.hasCapability('RemoteControlledDiscoverySupport') ||
    configuration.hasCapability('RemoteControlledMobileDeviceSupport');
  const isStaff = RDRole || TechnicianRole;
  const support = text(
    'robot.direct.link.capability.remote.control.support',
    'Remote Controlled Mobile Device Support',
  );
  const toast = new ToastMessage(
    text('robot.direct.link.capability.remote.suppport.required', 'Please enable {0}', support),
    Severity.Info,
    3000,
  );
  // The toast goes along with enabled entries too, so whoever shows it has to look at enabled
  // first.
  const entry = (id: PageFeature, label: string, enabled: boolean): DirectLinkMenuItem => ({
    id,
    label,
    enabled,
    toast,
  });
  // Rows that don't apply become false in place, which keeps the order of the rest. For a
  // technician and a robot without GPS, three of the five are false, so two entries remain after
  // the filter.
  const items: (DirectLinkMenuItem | false)[] = [
    isStaff && {
      id: PageFeature.Configuration,
      label: text('robot.direct.link.menu.configuration', 'Configuration'),
      enabled: true,
    },
    entry(
      PageFeature.DrivingRobot,
      text('robot.direct.link.menu.remote.control', 'Remote Control'),
      canDrive,
    ),
    HasGpsRtk &&
      entry(
        PageFeature.BorderDiscovery,
        text('robot.direct.link.menu.border.discovery', 'Discover GPS Area'),
        canSave && canDrive,
      ),
    HasGpsRtk &&
      isStaff &&
      entry(
        PageFeature.BorderCheck,
        text('robot.direct.link.menu.border.check', 'Verify GPS Area'),
        canDrive,
      ),
    RDRole && { id: PageFeature.MqttData, label: 'Mqtt Subscriptions (RD only)', enabled: true },
  ];
  return items.filter((item) => !!item);
}
