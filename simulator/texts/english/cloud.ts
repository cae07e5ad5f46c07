/** Texts that the cloud itself sends, or whose keys it names in its answers. */
export const cloud = {
  'global.messages.forbidden': 'You do not have the right to do this.',
  'global.messages.notSignedIn':
    'Your session has ended and the cloud could not be reached. Please try again in a moment.',
  'global.messages.badRequest': 'The cloud could not read this request.',
  'login.messages.wrongPassword': 'This e-mail address and password do not belong together.',
  'login.messages.unknownUser': 'There is no account with this e-mail address.',
  'login.messages.accountLocked': 'This account is locked. Ask for a new password to unlock it.',
  'login.messages.tooManyAttempts': 'Too many wrong passwords. Wait a minute, then try again.',
  'login.messages.otherDevice':
    'This account is signed in on another device. Sign out there first.',
  'login.messages.sessionNotRenewed':
    'Your session has ended and the cloud could not be reached. Please sign in again.',
  'login.messages.accountNotLoaded': 'Your account could not be loaded. Please sign in again.',
  'login.messages.sessionExpired': 'Your session has ended. Please sign in again.',
  'registration.messages.robotAlreadyOwned': 'This robot belongs to another account.',
  'fieldType.messages.unknown': 'One of these types of field does not exist any more.',

  'robotActionStatus.Pending': 'Waiting for the robot',
  'robotActionStatus.PickupTimeout': 'The robot did not answer',
  'robotActionStatus.Cancelled': 'Withdrawn',
  'robotActionStatus.Sending': 'On its way to the robot',
  'robotActionStatus.Done': 'Done',
  'robotActionStatus.Error': 'Failed',
  'robotActionStatus.Refused': 'Refused by the robot',
  'robotCommands.messages.inAlarm': 'The robot is in alarm. Somebody has to go there first.',
  'robotCommands.messages.stationOccupied': 'Another robot is at the station.',

  'configurator.messages.robotIsBusy': 'The robot and the cloud are exchanging the configuration',
  'configurator.messages.robotIsOffline':
    'The robot is offline. Its configuration could not be exchanged.',
  'configurator.messages.savedInCloud': 'The configuration is saved in the cloud.',

  'robotVersionStatus.upToDate': 'Up to date',
  'robotVersionStatus.updatePending': 'Update pending',
  'versionStatus.released': 'released',

  'nexil.propertyType.macAddress': 'MAC address',
  'nexil.propertyType.modem': 'Modem',
  'nexil.propertyType.signal': 'Signal',

  'notificationChannel.email': 'E-mail',
  'notificationChannel.push': 'Push notification',
  'notificationChannel.portal': 'Notification centre',

  'fieldType.football': 'Football pitch',
  'fieldType.golfFairway': 'Golf fairway',
  'fieldType.golfRange': 'Driving range',
  'fieldType.park': 'Park',
  'fieldType.garden': 'Garden',
  'fieldType.cricket': 'Cricket ground',
  'fieldType.airfield': 'Airfield',
  'fieldType.solarFarm': 'Solar farm',

  'alarm.Blocked': 'Blocked by an obstacle',
  'alarm.Blocked.details':
    'The robot turned away five times within two minutes and found no way out. Clear the spot, then start it from its keypad.',
  'alarm.Lifted': 'Lifted off the ground',
  'alarm.Lifted.details':
    'A lift sensor opened while the robot was working, and every motor stopped at once. Enter the PIN code on the keypad to go on.',
  'alarm.Slipping': 'Wheels are slipping',
  'alarm.Slipping.details': '',
  'alarm.OutOfField': 'Outside its field',
  'alarm.OutOfField.details':
    'The robot left its field by more than one metre and stopped. Take it back inside and look at the border at this spot.',
  'alarm.WireSignal': 'No signal from the boundary wire',
  'alarm.WireSignal.details': 'The wire may be cut, or its transmitter may be without power.',
  'alarm.StopButton': 'Stop button pressed',
  'alarm.StopButton.details': '',
  'alarm.Blades': 'A cutting head is overloaded',
  'alarm.Blades.details':
    'The motor of cutting head 2 drew more than 6 A for ten seconds. Long wet grass or a string around the disc are the usual reasons.',
  'alarm.Basket': 'The ball basket is jammed',
  'alarm.Basket.details': '',

  'notification.blocked.title': '{0}',
  'notification.blocked.text': 'The robot was blocked by an obstacle for 12 minutes.',
  'notification.charged.title': '{0}',
  'notification.charged.text': 'The robot has reached its station and is charging.',
  'notification.update.title': 'Version 5.2.1 is here',
  'notification.update.text': 'Your robots install it by themselves the next time they charge.',
  'notification.update.rich':
    '## What is new in 5.2.1\n\n- Quieter turns at the edge of the field\n- The way back to the station is found faster in the dark\n- Fewer alarms on wet grass\n\nThe update takes about **ten minutes**. A robot that is charging starts it by itself; there is nothing for you to do.',
  'notification.dataPlan.title': 'Data plan',
  'notification.dataPlan.text':
    'The data plan of {0} ends in 30 days. Your dealer can renew it for you.',
  'notification.maintenance.title': 'Short break on Sunday',
  'notification.maintenance.text':
    'On Sunday from 3:00 to 3:30 UTC the cloud is being serviced. Your robots go on working.',
  'notification.season.title': 'Ready for the season?',
  'notification.season.text': 'Three things to look at before your robot goes out again.',
  'notification.season.rich':
    '## Ready for the season?\n\n1. **Blades:** turn or replace them when their edges are round.\n2. **Station:** wipe the charging contacts with a dry cloth.\n3. **Field:** pick up what the winter has left on the grass.\n\nYour dealer gladly does all this for you.',
  'notification.test.title': 'It works',
  'notification.test.text': 'This is the test notification that you asked for.',
};
