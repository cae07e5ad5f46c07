/*
 * Supplies the German wording for the cloud's answers, robot action states, alarms, field types
 * and notifications, under the same keys as the English table. That table is imported as a type
 * only, so it shapes this one during compilation and is not loaded by it at run time. The new name
 * english avoids a clash with the cloud constant exported here. Sentences address the reader with
 * the formal Sie, which new entries should keep. Most entries are finished sentences or labels;
 * the few that depend on a caller's value carry the slot {0}.
 */
import type { cloud as english } from '../english/cloud';

/**
 * A key added to the English table must be added here too, or the Record annotation fails to
 * compile; a key English lacks is rejected as well. The compiler cannot see inside the strings, so
 * compare slots by hand: {0} belongs in blocked.title, charged.title and dataPlan.text. It may
 * move to suit German word order, as in "Der Datentarif von {0} endet in 30 Tagen", where the 30
 * is fixed text. Each alarm has a short label and a .details partner under the same name. The
 * alarm details quote their limits as prose, for instance 6 A over ten seconds, so no value passed
 * in alters them.
 */
export const cloud: Record<keyof typeof english, string> = {
  'global.messages.forbidden': 'Dazu haben Sie nicht das Recht.',
  'global.messages.notSignedIn':
    'Ihre Sitzung ist beendet, und die Cloud war nicht erreichbar. Bitte versuchen Sie es gleich noch einmal.',
  'global.messages.badRequest': 'Die Cloud konnte diese Anfrage nicht lesen.',
  'login.messages.wrongPassword': 'E-Mail-Adresse und Passwort passen nicht zusammen.',
  'login.messages.unknownUser': 'Zu dieser E-Mail-Adresse gibt es kein Konto.',
  'login.messages.accountLocked':
    'Dieses Konto ist gesperrt. Fordern Sie ein neues Passwort an, um es zu entsperren.',
  'login.messages.tooManyAttempts':
    'Zu viele falsche Passwörter. Warten Sie eine Minute und versuchen Sie es dann wieder.',
  'login.messages.otherDevice':
    'Dieses Konto ist auf einem anderen Gerät angemeldet. Melden Sie sich zuerst dort ab.',
  'login.messages.sessionNotRenewed':
    'Ihre Sitzung ist beendet, und die Cloud war nicht erreichbar. Bitte melden Sie sich wieder an.',
  'login.messages.accountNotLoaded':
    'Ihr Konto konnte nicht geladen werden. Bitte melden Sie sich wieder an.',
  'login.messages.sessionExpired': 'Ihre Sitzung ist beendet. Bitte melden Sie sich wieder an.',
  'registration.messages.robotAlreadyOwned': 'Dieser Roboter gehört zu einem anderen Konto.',
  'fieldType.messages.unknown': 'Eine dieser Arten von Flächen gibt es nicht mehr.',

  'robotActionStatus.Pending': 'Wartet auf den Roboter',
  'robotActionStatus.PickupTimeout': 'Der Roboter hat nicht geantwortet',
  'robotActionStatus.Cancelled': 'Zurückgenommen',
  'robotActionStatus.Sending': 'Unterwegs zum Roboter',
  'robotActionStatus.Done': 'Erledigt',
  'robotActionStatus.Error': 'Fehlgeschlagen',
  'robotActionStatus.Refused': 'Vom Roboter abgelehnt',
  'robotCommands.messages.inAlarm': 'Der Roboter ist im Alarm. Jemand muss zuerst zu ihm hingehen.',
  'robotCommands.messages.stationOccupied': 'In der Station steht ein anderer Roboter.',

  'configurator.messages.robotIsBusy': 'Roboter und Cloud tauschen die Konfiguration aus',
  'configurator.messages.robotIsOffline':
    'Der Roboter ist offline. Seine Konfiguration konnte nicht ausgetauscht werden.',
  'configurator.messages.savedInCloud': 'Die Konfiguration ist in der Cloud gespeichert.',

  'robotVersionStatus.upToDate': 'Aktuell',
  'robotVersionStatus.updatePending': 'Update steht an',
  'versionStatus.released': 'freigegeben',

  'nexil.propertyType.macAddress': 'MAC-Adresse',
  'nexil.propertyType.modem': 'Modem',
  'nexil.propertyType.signal': 'Signal',

  'notificationChannel.email': 'E-Mail',
  'notificationChannel.push': 'Push-Mitteilung',
  'notificationChannel.portal': 'Mitteilungen in der App',

  'fieldType.football': 'Fußballplatz',
  'fieldType.golfFairway': 'Golf-Fairway',
  'fieldType.golfRange': 'Driving Range',
  'fieldType.park': 'Park',
  'fieldType.garden': 'Garten',
  'fieldType.cricket': 'Cricketplatz',
  'fieldType.airfield': 'Flugplatz',
  'fieldType.solarFarm': 'Solarpark',

  'alarm.Blocked': 'Von einem Hindernis blockiert',
  'alarm.Blocked.details':
    'Der Roboter ist in zwei Minuten fünfmal ausgewichen und hat keinen Weg gefunden. Räumen Sie die Stelle frei und starten Sie ihn am Tastenfeld.',
  'alarm.Lifted': 'Angehoben',
  'alarm.Lifted.details':
    'Während der Arbeit hat ein Hebesensor ausgelöst, und alle Motoren haben sofort angehalten. Geben Sie am Tastenfeld den PIN-Code ein, um fortzufahren.',
  'alarm.Slipping': 'Die Räder drehen durch',
  'alarm.Slipping.details': '',
  'alarm.OutOfField': 'Außerhalb seiner Fläche',
  'alarm.OutOfField.details':
    'Der Roboter hat seine Fläche um mehr als einen Meter verlassen und angehalten. Bringen Sie ihn zurück und sehen Sie sich den Rand an dieser Stelle an.',
  'alarm.WireSignal': 'Kein Signal vom Begrenzungskabel',
  'alarm.WireSignal.details':
    'Vielleicht ist das Kabel durchtrennt, oder sein Sender hat keinen Strom.',
  'alarm.StopButton': 'Stopptaste gedrückt',
  'alarm.StopButton.details': '',
  'alarm.Blades': 'Ein Mähkopf ist überlastet',
  'alarm.Blades.details':
    'Der Motor von Mähkopf 2 hat zehn Sekunden lang mehr als 6 A gebraucht. Meist liegt es an langem, nassem Gras oder an einer Schnur um die Scheibe.',
  'alarm.Basket': 'Der Ballkorb klemmt',
  'alarm.Basket.details': '',

  'notification.blocked.title': '{0}',
  'notification.blocked.text': 'Der Roboter war 12 Minuten lang von einem Hindernis blockiert.',
  'notification.charged.title': '{0}',
  'notification.charged.text': 'Der Roboter hat seine Station erreicht und lädt.',
  'notification.update.title': 'Version 5.2.1 ist da',
  'notification.update.text':
    'Ihre Roboter installieren sie von selbst, wenn sie das nächste Mal laden.',
  'notification.update.rich':
    '## Neu in 5.2.1\n\n- Leisere Wendungen am Rand der Fläche\n- Der Weg zur Station wird im Dunkeln schneller gefunden\n- Weniger Alarme auf nassem Gras\n\nDas Update dauert etwa **zehn Minuten**. Ein Roboter, der lädt, beginnt von selbst damit; Sie müssen nichts tun.',
  'notification.dataPlan.title': 'Datentarif',
  'notification.dataPlan.text':
    'Der Datentarif von {0} endet in 30 Tagen. Ihr Händler kann ihn für Sie verlängern.',
  'notification.maintenance.title': 'Kurze Pause am Sonntag',
  'notification.maintenance.text':
    'Am Sonntag wird die Cloud von 3:00 bis 3:30 Uhr UTC gewartet. Ihre Roboter arbeiten weiter.',
  'notification.season.title': 'Bereit für die Saison?',
  'notification.season.text': 'Drei Dinge, bevor Ihr Roboter wieder hinausfährt.',
  'notification.season.rich':
    '## Bereit für die Saison?\n\n1. **Messer:** wenden oder ersetzen, wenn die Schneiden rund sind.\n2. **Station:** die Ladekontakte mit einem trockenen Tuch abwischen.\n3. **Fläche:** aufsammeln, was der Winter auf dem Gras gelassen hat.\n\nIhr Händler übernimmt das gern für Sie.',
  'notification.test.title': 'Es funktioniert',
  'notification.test.text': 'Das ist die Testmitteilung, um die Sie gebeten haben.',
};
