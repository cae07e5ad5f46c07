/*
 * Supplies the French wording for working on a robot over a direct connection: joining its Wi-Fi,
 * steering it, recording GPS zones and paths, saving them, and having it drive a border to check
 * it. The English table is imported as a type only, under another name because both tables are
 * called directLink, and it settles which keys must exist. Callers' values enter through numbered
 * slots such as {0} and {1}. The French index merges the table with the other areas and typesets
 * the result, so quotes and double punctuation are written here with ordinary blanks.
 */
import type { directLink as english } from '../english/direct-link';

/**
 * Here satisfies checks for missing and surplus keys while the constant keeps its own inferred
 * type. Slot order is not checked: in edits.of.other.robot, {0} is the robot now connected and {1}
 * the one whose configuration is open; in other.name.msg, {0} is the name chosen and {1} the name
 * the robot now has. Swapped, both still read well but say the opposite. In filter.invalid and
 * polygon.invalid, {0} stands between two sentences, so it needs a complete sentence. Keep the
 * outcomes apart: unanswered promises nothing was sent, save.replaced says another phone's save
 * won, and save.unread leaves the result unknown.
 */
export const directLink = {
  'robot.direct.link.gps.zone.wired.label': 'Zone dans le câble',
  'robot.direct.link.gps.zone.no.wire.label': 'Zone sans câble',
  'robot.direct.link.gps.zone.no.wire.child.label': 'Sous-zone sans câble',
  'robot.direct.link.gps.nogozone.label': 'Zone interdite',
  'robot.direct.link.gps.path.label': 'Trajet GPS',
  'error.access.vpn.robot': 'Une connexion VPN est nécessaire.',
  'robot.direct.link.mqtt.robot.connection.success': 'Connecté au robot',
  'robot.direct.link.mqtt.robot.connection.failed': 'Connexion au robot impossible !',
  'robot.direct.link.mqtt.robot.connecting': 'Connexion au robot…',
  'robot.direct.link.error.initial.brain.infos':
    'Les informations du robot n’ont pas pu être lues : {0}',
  'robot.direct.link.error.initial.robot.infos':
    'Les informations du robot sont incomplètes. Veuillez contacter le service client.',
  'robot.direct.link.configuration.parsing.error': 'La configuration n’a pas pu être lue : {0}',
  'robot.direct.link.configuration.error.after.reload':
    'Le robot n’a pas renvoyé sa configuration modifiée. Les données affichées sont peut-être anciennes. Rechargez-les vous-même.',
  'robot.direct.link.other.robot':
    'Un autre robot est peut-être connecté entre-temps. Rien n’a été envoyé.',
  'robot.direct.link.edits.of.other.robot':
    '{0} est maintenant connecté. Ceci reste la configuration de {1} : elle n’est envoyée à aucun autre robot.',
  'robot.direct.link.unanswered':
    'Le robot n’a pas répondu. Rien n’a été envoyé, et rien n’est perdu.',
  'robot.direct.link.discovery.not.begun':
    'Le téléphone cherche encore les derniers points enregistrés ici. Veuillez réessayer dans un instant.',
  'robot.direct.link.discovery.not.kept':
    'Les points ne peuvent pas être gardés sur ce téléphone : enregistrez avant de partir.',
  'robot.direct.link.discovery.elsewhere':
    'Cet objet est aussi enregistré dans une autre fenêtre. Fermez-la : d’ici là, les points de celle-ci ne sont pas gardés.',
  'robot.direct.link.discovery.gap':
    'GPS trop faible : aucun point n’est enregistré. Une ligne droite comblera ce vide.',
  'robot.direct.link.discovery.gaps.title': '{0} m sans GPS',
  'robot.direct.link.discovery.gaps.msg':
    'Aucun point n’a pu y être enregistré. Des lignes droites, tracées en pointillé, ferment la bordure. La faire vérifier par le robot malgré tout ?',
  'robot.direct.link.position.none':
    'Le robot ne sait pas encore où il est : il n’y a pas de position à enregistrer.',
  'robot.direct.link.gps.object.other.name.msg':
    'Vous avez choisi « {0} ». Sous son numéro, le robot a maintenant « {1} ». Est-ce le même objet ?',
  'robot.direct.link.gps.object.anew.msg':
    'Dans ce cas, le robot n’a plus « {0} ». Le recréer avec ce que vous avez enregistré ?',
  'robot.direct.link.discovery.drawn.anew.msg':
    'Quelqu’un d’autre a relevé « {0} » à nouveau depuis que vous avez commencé. Remplacer ce relevé par le vôtre ?',
  'robot.direct.link.discovery.object.gone':
    'Le robot n’a plus « {0} ». La bordure que vous avez relevée est gardée : créez un objet de ce nom pour continuer.',
  'robot.direct.link.gps.parent.gone':
    'Le robot n’a plus « {0} ». Rattachez cette zone à une autre.',
  'robot.direct.link.save.replaced':
    'Un autre téléphone a enregistré au même moment, et votre modification a de nouveau disparu. Enregistrez encore une fois.',
  'robot.direct.link.save.unread':
    'Le robot a accepté, mais n’a plus pu être lu depuis. Personne ne sait s’il a votre modification : enregistrez encore une fois.',
  'robot.direct.link.changed.meanwhile.title': 'Modifié entre-temps',
  'robot.direct.link.changed.meanwhile.msg':
    'Quelqu’un d’autre a modifié le robot depuis que vous avez ouvert sa configuration. Si vous envoyez la vôtre, ceci sera perdu :',
  'robot.direct.link.unsent.changes':
    'Le robot n’a jamais reçu ces modifications, qui ont été annulées :',
  'robot.direct.link.stop.connection.title': 'Mettre fin à la connexion ?',
  'robot.direct.link.stop.connection.msg': 'Voulez-vous mettre fin à la connexion ?',
  'robot.direct.link.error.initial.compatibility.title': 'Robot non compatible',
  'robot.direct.link.error.initial.compatibility.msg':
    'L’accès au robot demande le logiciel 4.5 ou plus récent.',
  'robot.direct.link.capability.remote.suppport.required': 'Veuillez activer « {0} ».',
  'robot.direct.link.capability.remote.control.support': 'Pilotage depuis un appareil mobile',
  'robot.direct.link.menu.configuration': 'Configuration',
  'robot.direct.link.menu.remote.control': 'Pilotage',
  'robot.direct.link.menu.border.discovery': 'Relever une zone GPS',
  'robot.direct.link.menu.border.check': 'Vérifier une zone GPS',
  'robot.direct.link.stop.connection.state.msg':
    'Le robot signale : {0}. Voulez-vous mettre fin à la connexion ?',
  'robot.direct.link.has.access.point': 'Le point d’accès Wi-Fi du robot est-il activé ?',
  'robot.direct.link.connection.header': 'Connexion au robot',
  'robot.direct.link.connect.current.ssid': 'Votre appareil est connecté au réseau {0}',
  'robot.direct.link.wifi.defaut.password': 'Le mot de passe d’usine du Wi-Fi du robot est {0}',
  'robot.direct.link.connection.mobile':
    'Rejoignez le Wi-Fi du robot. Si c’est déjà fait, désactivez les données mobiles.',
  'robot.direct.link.connection.btn': 'Se connecter au robot',
  'robot.direct.link.network.settings.btn': 'Réglages du réseau',
  'robot.direct.link.remote.control.robot.title': 'Pilotage du robot',
  'robot.direct.link.border.discovery.title': 'Zone GPS',
  'robot.direct.link.control.state.stopped.message': 'Pilotage désactivé',
  'robot.direct.link.control.description.stopped.message':
    'Le pilotage n’est pas encore activé. Il devrait l’être dans quelques secondes. Sinon, appuyez sur Actualiser.',
  'robot.direct.link.control.description.nobody.message':
    'Personne ne pilote ce robot pour le moment. Appuyez sur Actualiser pour prendre les commandes.',
  'robot.direct.link.control.state.wait.message': 'Appuyez sur le bouton du robot',
  'robot.direct.link.control.description.wait.message':
    'Le robot attend votre accord avant de se laisser piloter. Suivez les instructions sur son écran.',
  'robot.direct.link.control.state.setup.message': 'Préparation du pilotage…',
  'robot.direct.link.control.description.setup.message':
    'Le robot prépare le pilotage. Veuillez patienter…',
  'robot.direct.link.control.state.ready.message': 'Prêt à rouler',
  'robot.direct.link.control.description.ready.message': 'Le robot est prêt à rouler.',
  'robot.direct.link.control.state.others.message': 'Piloté par un autre téléphone',
  'robot.direct.link.control.description.others.message':
    'Un autre téléphone pilote ce robot. Appuyez sur « Actualiser » pour prendre les commandes.',
  'robot.direct.link.control.start': 'Démarrer le pilotage',
  'robot.direct.link.control.presence': 'Maintenir pour piloter en inclinant',
  'robot.direct.link.control.speed': 'Vitesse',
  'robot.direct.link.control.silent': 'Le robot ne répond pas.',
  'robot.direct.link.control.word.stopped': 'arrêtée',
  'robot.direct.link.control.word.waitpress': 'attend',
  'robot.direct.link.control.word.configuring': 'configuration',
  'robot.direct.link.control.word.setup': 'préparation',
  'robot.direct.link.control.word.ready': 'prête',
  'robot.direct.link.control.state.title': 'Connexion : {0}',
  'robot.direct.link.position.heading.trust.invalid': 'La direction GPS est imprécise !',
  'robot.direct.link.position.trust.invalid': 'La position GPS est imprécise !',
  'robot.direct.link.control.fault.content': 'Votre robot signale :',
  'robot.direct.link.control.fault.auto.backward.btn': 'Reculer',
  'robot.direct.link.control.fault.auto.forward.btn': 'Avancer',
  'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.title': 'Zone GPS non enregistrée !',
  'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.msg':
    'Enregistrer les modifications dans le robot ?',
  'robot.direct.link.discovery.dialog.path.not.saved.yet.title': 'Trajet non enregistré !',
  'robot.direct.link.discovery.dialog.path.not.saved.yet.msg':
    'Enregistrer les modifications dans le robot ?',
  'robot.direct.link.collision.start.auto.recover.from.collision':
    'Le robot roule seul pour se dégager !',
  'robot.direct.link.collision.end.auto.recover.from.collision': 'Le robot est dégagé.',
  'robot.direct.link.position.new.too.close.from.last':
    'Le robot est trop près du dernier point. Faites-le avancer un peu.',
  'robot.direct.link.position.outside.parent.zone':
    'Le robot est hors de la zone parente. Ramenez-le à l’intérieur.',
  'robot.direct.link.discovery.gps.zone.path.cross.no.go.zone.invalid':
    'Relevé non valable ! La ligne traverse une zone interdite.',
  'robot.direct.link.discovery.gps.zone.path.outside.safety.zone.invalid':
    'Relevé non valable ! Un point est hors du périmètre de sécurité.',
  'robot.direct.link.gps.discovery.quality.degraded.nogo.msg':
    'Le GPS est trop imprécis pour un nouveau point. Déplacez le robot et réessayez.',
  'robot.direct.link.gps.discovery.quality.degraded.msg':
    'Continuer le relevé avec un GPS moins précis ?',
  'robot.direct.link.gps.quality.unavailable.title': 'Signal GPS perdu ?',
  'robot.direct.link.gps.quality.unavailable.msg':
    'Continuez le relevé quand le signal GPS sera revenu, ou déplacez le robot.',
  'robot.direct.link.discovery.dialog.delete.coordinates.title': 'Supprimer des points ?',
  'robot.direct.link.discovery.dialog.delete.coordinates.msg':
    'Voulez-vous vraiment supprimer ces points ?',
  'robot.direct.link.discovery.dialog.delete.selected.points': 'La sélection ?',
  'robot.direct.link.discovery.dialog.delete.all.points': 'Tous ?',
  'robot.direct.link.discovery.dialog.delete.last.point': 'Le dernier ?',
  'robot.direct.link.discovery.dialog.rebuild.unsaved.title': 'Points non enregistrés ?',
  'robot.direct.link.discovery.dialog.rebuild.unsaved.msg':
    'Voulez-vous reprendre les derniers points relevés ?',
  'robot.direct.link.discovery.gps.zone.filter.min.coordinates.invalid':
    'Il n’y a pas assez de points. Ajoutez-en d’autres.',
  'robot.direct.link.discovery.gps.zone.creation.success.title': 'Zone GPS relevée',
  'robot.direct.link.discovery.gps.zone.creation.success.msg': 'La nouvelle zone GPS est valable.',
  'robot.direct.link.discovery.gps.zone.validation.error': 'Le robot signale une erreur !\n\n{0}',
  'robot.direct.link.discovery.gps.zone.path.creation.success.title': 'Trajet GPS relevé',
  'robot.direct.link.discovery.gps.zone.path.creation.success.msg':
    'Le nouveau trajet GPS est valable.',
  'robot.direct.link.discovery.path.validation.error': 'Le robot refuse le trajet GPS !\n\n{0}',
  'robot.direct.link.discovery.gps.zone.robot.filtering': 'Le robot lisse la ligne…',
  'robot.direct.link.discovery.gps.zone.validating': 'Le robot vérifie la nouvelle zone GPS…',
  'robot.direct.link.discovery.gps.zone.saved.success.title': 'Bordure relevée',
  'robot.direct.link.discovery.gps.zone.saved.success.msg':
    'La bordure de cette zone est enregistrée. Le robot doit-il la parcourir maintenant pour la vérifier ?',
  'robot.direct.link.discovery.start.border.verification.title': 'Lancer la vérification',
  'robot.direct.link.discovery.filter.mode.low': 'FAIBLE',
  'robot.direct.link.discovery.filter.mode.default': 'NORMAL',
  'robot.direct.link.discovery.filter.mode.high': 'FORT',
  'robot.direct.link.discovery.filter.mode.advanced': 'AVANCÉ',
  'robot.direct.link.discovery.undo': 'Annuler la dernière étape',
  'robot.direct.link.discovery.redo': 'Rétablir',
  'robot.direct.link.discovery.validate': 'Faire vérifier par le robot',
  'robot.direct.link.discovery.store.point': 'Enregistrer ce point',
  'robot.direct.link.discovery.map.failed': "La carte ne peut pas s'afficher sur cet appareil.",
  'robot.direct.link.map.vertices.length': 'Points',
  'robot.direct.link.position.lat': 'Lat',
  'robot.direct.link.position.lng': 'Long',
  'robot.direct.link.position.heading': 'Direction',
  'robot.direct.link.position.gps.quality': 'Qualité GPS',
  'robot.direct.link.control.accelerometer': 'Piloter en inclinant',
  'robot.direct.link.remote.parameters.title': 'Réglages du pilotage',
  'robot.direct.link.discovery.map.parameters.title': 'Carte',
  'robot.direct.link.discovery.map.parameters.fixed.navigation': 'La carte tourne avec le robot',
  'robot.direct.link.discovery.map.parameters.tiles.loading.mode': 'Charger le fond de carte',
  'robot.direct.link.discovery.map.parameters.auto.capture': 'Relevé automatique',
  'robot.direct.link.discovery.map.parameters.animation.enabled': 'Animations de la carte',
  'robot.direct.link.discovery.map.auto.capture.parameters.title': 'Relevé automatique',
  'robot.direct.link.discovery.map.auto.capture.sensitivity': 'Sensibilité',
  'robot.direct.link.discovery.map.filter.parameters.title': 'Lissage',
  'robot.direct.link.discovery.map.filter.DistanceMaxToBorder': 'Écart maximal à la bordure',
  'robot.direct.link.discovery.map.filter.DistanceMinBetweenPoints':
    'Distance minimale entre les points',
  'robot.direct.link.joystick.parameters.title': 'Manette',
  'robot.direct.link.joystick.output.rate': 'Intervalle d’envoi',
  'robot.direct.link.control.fault.title': 'Défaut',
  'robot.direct.link.select.discovery.zone.title': 'Que voulez-vous relever ?',
  'robot.direct.link.create.gps.zone.title': 'Nouvel objet GPS',
  'robot.direct.link.overwrite.old.zone.coordinates.title': 'Cet objet GPS a déjà été relevé',
  'robot.direct.link.overwrite.old.zone.coordinates.msg': 'Remplacer les points existants ?',
  'robot.direct.link.delete.gps.zone.title': 'Supprimer l’objet GPS ?',
  'robot.direct.link.delete.gps.zone.with.coordinates.msg':
    'Voulez-vous supprimer l’objet GPS {0} et tous ses points ?',
  'robot.direct.link.delete.gps.zone.msg': 'Voulez-vous supprimer l’objet GPS {0} ?',
  'robot.direct.link.delete.gps.zone.child.msg':
    'Ces sous-zones sans câble seront aussi supprimées : {0}. D’accord ?',
  'robot.direct.link.set.gps.name': 'Nom de la zone GPS',
  'robot.direct.link.edit.gps.zone.title': 'Modifier l’objet GPS',
  'robot.direct.link.set.gps.zone.type.title': 'Type d’objet GPS',
  'robot.direct.link.set.gps.object.parameters.title': 'Réglages de l’objet GPS',
  'robot.direct.link.select.gps.object.type.title': 'Choisissez le type d’objet GPS',
  'robot.direct.link.edit.path.title': 'Réglages de l’objet GPS',
  'robot.direct.link.select.parent.parcel.title': 'Choisissez une zone câblée',
  'robot.direct.link.select.neighbors.parcel.title': 'Choisissez une zone voisine',
  'robot.direct.link.select.nowire.parent.parcel.title': 'Choisissez une zone voisine',
  'robot.direct.link.gps.border.check.description.wait.ack.message':
    'Le robot attend votre accord avant de vérifier la bordure. Suivez les instructions sur son écran.',
  'robot.direct.link.gps.border.check.description.wait.cover.message':
    'Vous pouvez refermer le capot.',
  'robot.direct.link.gps.border.check.description.starting.message': 'La vérification commence…',
  'robot.direct.link.gps.border.check.description.go.first.message':
    'Le robot rejoint le début de la bordure…',
  'robot.direct.link.gps.border.check.description.following.message':
    'Le robot parcourt la bordure.',
  'robot.direct.link.gps.border.check.description.wait.for.gps.message':
    'Le robot attend un bon signal GPS.',
  'robot.direct.link.gps.border.check.description.interrupt.message': 'Vérification interrompue !',
  'robot.direct.link.gps.border.check.zone.not.selectable.message':
    'La zone GPS {0} n’a pas encore de points et ne peut pas être vérifiée.',
  'robot.direct.link.gps.border.check.verification2.title': 'Vérifier la bordure ?',
  'robot.direct.link.gps.border.check.verification2.msg':
    'Le robot doit-il parcourir la bordure de {0} ?',
  'robot.direct.link.gps.border.check.cancel.previous.msg':
    'Attention ! La vérification en cours sera abandonnée.',
  'robot.direct.link.border.check.title': 'Vérification des bordures',
  'robot.direct.link.gps.border.check.action.error':
    'Le robot ne peut pas vérifier de bordure pour le moment. Allez le voir, ou reconnectez-vous.',
  'robot.direct.link.gps.border.check.catch.error': 'Erreur de vérification : {0}',
  'robot.direct.link.gps.border.check.failure.message': 'Le robot ne peut pas continuer ! {0}',
  'robot.direct.link.gps.border.check.validated.message': 'Le robot a vérifié la zone GPS {0}.',
  'robot.direct.link.gps.border.check.ended.message':
    'La vérification de {0} a été arrêtée avant que sa bordure soit vérifiée.',
  'robot.direct.link.gps.border.check.quality.degraded.msg':
    'Continuer la vérification quand le signal GPS sera revenu ?',
  'robot.direct.link.gps.border.check.validate.title': 'Reprendre la vérification ?',
  'robot.direct.link.gps.border.check.resume.msg':
    'Le robot doit-il continuer à parcourir la bordure de {0} ?',
  'robot.direct.link.gps.border.check.visual.verification.title': 'La bordure est-elle juste ?',
  'robot.direct.link.gps.border.check.visual.verification.msg':
    'Le robot a-t-il roulé là où doit passer la bordure de {0} ?',
  'robot.direct.link.gps.border.check.details.title': 'Vérification de la zone GPS',
  'robot.direct.link.discovery.gps.zone.filter.invalid':
    'Ces points n’ont pas pu être lissés ! {0} Relevez-en de nouveaux.',
  'robot.direct.link.discovery.gps.zone.polygon.invalid':
    'Ces points ne sont pas valables ! {0} Relevez-en de nouveaux.',
  'robot.direct.link.create.gps.zone.not.allowed.title': 'Non autorisé',
  'robot.direct.link.set.gps.zone.parameters.title': 'Réglages de l’objet GPS',
  'robot.direct.link.gps.zone.save.settings.btn': 'Enregistrer les réglages',
  'robot.direct.link.set.path.name': 'Nom du trajet GPS',
} satisfies Record<keyof typeof english, string>;
