/*
 * Supplies the French wording for what the cloud reports: refused requests and logins, the
 * progress of robot actions, alarms and notifications. The English table takes part only as a
 * type, so this import is erased and loads nothing at run time; it is renamed because the French
 * table is called cloud as well. The French index spreads this table after the other areas, so a
 * key found in both takes its text from here. That index then makes certain blanks unbreakable,
 * which is why the sentences can be typed with ordinary ones: in "Prêt pour la saison ?" the blank
 * before the question mark is replaced there.
 */
import type { cloud as english } from '../english/cloud';

/**
 * The annotation demands exactly the English keys: a key left out or one unknown to English stops
 * compilation. Values are checked only as strings, so a lost {0} goes unnoticed. The titles of
 * blocked and charged consist of {0} alone, and dataPlan.text needs it for whatever the plan
 * belongs to. Other figures are plain prose: 12 minutes, 30 days or 6 A stay as written whatever
 * the caller passes. The version 5.2.1 stands in both update.title and update.rich, so change them
 * together. The rich texts are Markdown, where \n\n separates the heading from the list and the
 * list from the closing paragraph.
 */
export const cloud: Record<keyof typeof english, string> = {
  'global.messages.forbidden': 'Vous n’avez pas le droit de faire cela.',
  'global.messages.notSignedIn':
    'Votre session est terminée et le cloud est injoignable. Réessayez dans un instant.',
  'global.messages.badRequest': 'Le cloud n’a pas pu lire cette demande.',
  'login.messages.wrongPassword': 'L’adresse e-mail et le mot de passe ne correspondent pas.',
  'login.messages.unknownUser': 'Il n’existe pas de compte avec cette adresse e-mail.',
  'login.messages.accountLocked':
    'Ce compte est verrouillé. Demandez un nouveau mot de passe pour le déverrouiller.',
  'login.messages.tooManyAttempts':
    'Trop de mots de passe incorrects. Attendez une minute, puis réessayez.',
  'login.messages.otherDevice':
    'Ce compte est connecté sur un autre appareil. Déconnectez-vous d’abord de celui-ci.',
  'login.messages.sessionNotRenewed':
    'Votre session est terminée et le cloud est injoignable. Reconnectez-vous.',
  'login.messages.accountNotLoaded': 'Votre compte n’a pas pu être chargé. Reconnectez-vous.',
  'login.messages.sessionExpired': 'Votre session est terminée. Reconnectez-vous.',
  'registration.messages.robotAlreadyOwned': 'Ce robot appartient à un autre compte.',
  'fieldType.messages.unknown': 'L’un de ces types de terrain n’existe plus.',

  'robotActionStatus.Pending': 'En attente du robot',
  'robotActionStatus.PickupTimeout': 'Le robot n’a pas répondu',
  'robotActionStatus.Cancelled': 'Retirée',
  'robotActionStatus.Sending': 'En route vers le robot',
  'robotActionStatus.Done': 'Exécutée',
  'robotActionStatus.Error': 'Échec',
  'robotActionStatus.Refused': 'Refusée par le robot',
  'robotCommands.messages.inAlarm': 'Le robot est en alarme. Quelqu’un doit d’abord aller le voir.',
  'robotCommands.messages.stationOccupied': 'Un autre robot occupe la station.',

  'configurator.messages.robotIsBusy': 'Le robot et le cloud échangent la configuration',
  'configurator.messages.robotIsOffline':
    'Le robot est hors ligne. Sa configuration n’a pas pu être échangée.',
  'configurator.messages.savedInCloud': 'La configuration est enregistrée dans le cloud.',

  'robotVersionStatus.upToDate': 'À jour',
  'robotVersionStatus.updatePending': 'Mise à jour en attente',
  'versionStatus.released': 'publiée',

  'nexil.propertyType.macAddress': 'Adresse MAC',
  'nexil.propertyType.modem': 'Modem',
  'nexil.propertyType.signal': 'Signal',

  'notificationChannel.email': 'E-mail',
  'notificationChannel.push': 'Notification push',
  'notificationChannel.portal': 'Notifications dans l’application',

  'fieldType.football': 'Terrain de football',
  'fieldType.golfFairway': 'Fairway de golf',
  'fieldType.golfRange': 'Practice de golf',
  'fieldType.park': 'Parc',
  'fieldType.garden': 'Jardin',
  'fieldType.cricket': 'Terrain de cricket',
  'fieldType.airfield': 'Aérodrome',
  'fieldType.solarFarm': 'Parc solaire',

  'alarm.Blocked': 'Bloqué par un obstacle',
  'alarm.Blocked.details':
    'Le robot a fait demi-tour cinq fois en deux minutes sans trouver de passage. Dégagez l’endroit, puis redémarrez-le depuis son clavier.',
  'alarm.Lifted': 'Soulevé du sol',
  'alarm.Lifted.details':
    'Un capteur de soulèvement s’est déclenché pendant le travail et tous les moteurs se sont arrêtés aussitôt. Saisissez le code PIN sur le clavier pour continuer.',
  'alarm.Slipping': 'Les roues patinent',
  'alarm.Slipping.details': '',
  'alarm.OutOfField': 'Hors de son terrain',
  'alarm.OutOfField.details':
    'Le robot est sorti de son terrain de plus d’un mètre et s’est arrêté. Ramenez-le à l’intérieur et regardez la bordure à cet endroit.',
  'alarm.WireSignal': 'Aucun signal du câble périphérique',
  'alarm.WireSignal.details': 'Le câble est peut-être coupé, ou son émetteur n’est plus alimenté.',
  'alarm.StopButton': 'Bouton d’arrêt enfoncé',
  'alarm.StopButton.details': '',
  'alarm.Blades': 'Une tête de coupe est en surcharge',
  'alarm.Blades.details':
    'Le moteur de la tête de coupe 2 a consommé plus de 6 A pendant dix secondes. C’est souvent dû à de l’herbe haute et mouillée ou à une ficelle autour du disque.',
  'alarm.Basket': 'Le panier à balles est coincé',
  'alarm.Basket.details': '',

  'notification.blocked.title': '{0}',
  'notification.blocked.text': 'Le robot a été bloqué par un obstacle pendant 12 minutes.',
  'notification.charged.title': '{0}',
  'notification.charged.text': 'Le robot a rejoint sa station et se charge.',
  'notification.update.title': 'La version 5.2.1 est arrivée',
  'notification.update.text':
    'Vos robots l’installeront d’eux-mêmes lors de leur prochaine charge.',
  'notification.update.rich':
    '## Les nouveautés de la 5.2.1\n\n- Des demi-tours plus silencieux en bordure\n- Un retour à la station plus rapide dans l’obscurité\n- Moins d’alarmes sur l’herbe mouillée\n\nLa mise à jour dure environ **dix minutes**. Un robot en charge la lance de lui-même ; vous n’avez rien à faire.',
  'notification.dataPlan.title': 'Forfait de données',
  'notification.dataPlan.text':
    'Le forfait de {0} se termine dans 30 jours. Votre revendeur peut le renouveler pour vous.',
  'notification.maintenance.title': 'Courte pause dimanche',
  'notification.maintenance.text':
    'Dimanche de 3 h 00 à 3 h 30 UTC, le cloud est en maintenance. Vos robots continuent de travailler.',
  'notification.season.title': 'Prêt pour la saison ?',
  'notification.season.text': 'Trois choses à regarder avant de ressortir votre robot.',
  'notification.season.rich':
    '## Prêt pour la saison ?\n\n1. **Lames :** retournez-les ou remplacez-les si leur tranchant est arrondi.\n2. **Station :** essuyez les contacts de charge avec un chiffon sec.\n3. **Terrain :** ramassez ce que l’hiver a laissé sur l’herbe.\n\nVotre revendeur s’en charge volontiers pour vous.',
  'notification.test.title': 'Ça marche',
  'notification.test.text': 'Voici la notification d’essai que vous avez demandée.',
};
