/*
 * Supplies the German wording for the screens that talk to a robot directly: connecting, remote
 * control, recording GPS objects and having their borders checked. It is plain data without logic.
 * The German index spreads it into its table, which is then laid over the English one, and whoever
 * shows a text looks it up there by its key. The English module is imported as a type alone, so it
 * serves as the list of keys to fill and adds nothing at run time. Places such as {0} stay in the
 * texts until a caller fills them in.
 */
import type { directLink as english } from '../english/direct-link';

/**
 * The `satisfies` clause ties the keys to the English ones: a key missing here, or one that
 * English does not have, stops the type check, so a key is added, renamed or removed in both
 * modules together, letter for letter. The numbers in braces are positions, not an order of
 * reading. In the text about edits of another robot, {0} is the robot connected now and {1} the
 * one whose configuration is still shown; swapped, the sentence would say the opposite. The tests
 * refuse a number that the English text lacks, but they do not notice one that was left out here.
 */
export const directLink = {
  'robot.direct.link.gps.zone.wired.label': 'Zone im Kabel',
  'robot.direct.link.gps.zone.no.wire.label': 'Zone ohne Kabel',
  'robot.direct.link.gps.zone.no.wire.child.label': 'Teilzone ohne Kabel',
  'robot.direct.link.gps.nogozone.label': 'Sperrzone',
  'robot.direct.link.gps.path.label': 'GPS-Weg',
  'error.access.vpn.robot': 'Dafür brauchen Sie eine VPN-Verbindung.',
  'robot.direct.link.mqtt.robot.connection.success': 'Mit dem Roboter verbunden',
  'robot.direct.link.mqtt.robot.connection.failed': 'Keine Verbindung zum Roboter!',
  'robot.direct.link.mqtt.robot.connecting': 'Verbindung zum Roboter wird aufgebaut …',
  'robot.direct.link.error.initial.brain.infos':
    'Die Angaben des Roboters waren nicht zu lesen: {0}',
  'robot.direct.link.error.initial.robot.infos':
    'Die Angaben des Roboters sind unvollständig. Bitte wenden Sie sich an den Kundendienst.',
  'robot.direct.link.configuration.parsing.error': 'Die Konfiguration war nicht zu lesen: {0}',
  'robot.direct.link.configuration.error.after.reload':
    'Der Roboter hat seine geänderte Konfiguration nicht zurückgeschickt. Was Sie sehen, kann veraltet sein. Bitte laden Sie sie noch einmal von Hand.',
  'robot.direct.link.other.robot':
    'Vielleicht ist inzwischen ein anderer Roboter verbunden. Es wurde nichts gesendet.',
  'robot.direct.link.edits.of.other.robot':
    '{0} ist jetzt verbunden. Dies ist noch die Konfiguration von {1}: Sie wird an keinen anderen Roboter gesendet.',
  'robot.direct.link.unanswered':
    'Der Roboter hat nicht geantwortet. Es wurde nichts gesendet, und nichts ist verloren.',
  'robot.direct.link.discovery.not.begun':
    'Das Telefon sucht noch die Punkte, die hier zuletzt aufgezeichnet wurden. Bitte versuchen Sie es gleich noch einmal.',
  'robot.direct.link.discovery.not.kept':
    'Die Punkte können auf diesem Telefon nicht behalten werden: Speichern Sie, bevor Sie gehen.',
  'robot.direct.link.discovery.elsewhere':
    'Dieses Objekt wird auch in einem anderen Fenster aufgezeichnet. Schließen Sie es dort: Bis dahin werden die Punkte aus diesem hier nicht behalten.',
  'robot.direct.link.discovery.gap':
    'GPS zu schwach: Es werden keine Punkte aufgezeichnet. Eine gerade Linie schließt die Lücke.',
  'robot.direct.link.discovery.gaps.title': '{0} m ohne GPS',
  'robot.direct.link.discovery.gaps.msg':
    'Dort konnten keine Punkte aufgezeichnet werden. Gerade Linien, gestrichelt gezeichnet, schließen die Grenze. Soll der Roboter sie trotzdem prüfen?',
  'robot.direct.link.position.none':
    'Der Roboter weiß noch nicht, wo er ist: Es gibt keine Position zum Speichern.',
  'robot.direct.link.gps.object.other.name.msg':
    'Sie haben „{0}“ gewählt. Unter dieser Nummer hat der Roboter jetzt „{1}“. Ist das dasselbe Objekt?',
  'robot.direct.link.gps.object.anew.msg':
    'Dann hat der Roboter „{0}“ nicht mehr. Neu anlegen, mit dem, was Sie aufgezeichnet haben?',
  'robot.direct.link.discovery.drawn.anew.msg':
    'Jemand anders hat „{0}“ neu aufgezeichnet, seit Sie begonnen haben. Durch Ihre Aufzeichnung ersetzen?',
  'robot.direct.link.discovery.object.gone':
    'Der Roboter hat „{0}“ nicht mehr. Die aufgezeichnete Grenze bleibt erhalten: Legen Sie ein Objekt mit diesem Namen an, um weiterzumachen.',
  'robot.direct.link.gps.parent.gone':
    'Der Roboter hat „{0}“ nicht mehr. Bitte wählen Sie eine andere Fläche für diese Zone.',
  'robot.direct.link.save.replaced':
    'Ein anderes Telefon hat im selben Moment gespeichert, und Ihre Änderung ist wieder weg. Bitte speichern Sie noch einmal.',
  'robot.direct.link.save.unread':
    'Der Roboter hat zugestimmt, ließ sich danach aber nicht mehr lesen. Niemand weiß, ob er Ihre Änderung hat: Bitte speichern Sie noch einmal.',
  'robot.direct.link.changed.meanwhile.title': 'Inzwischen geändert',
  'robot.direct.link.changed.meanwhile.msg':
    'Jemand anders hat den Roboter geändert, seit Sie die Konfiguration geöffnet haben. Wenn Sie Ihre senden, geht das verloren:',
  'robot.direct.link.unsent.changes':
    'Diese Änderungen hat der Roboter nie erhalten. Sie wurden zurückgenommen:',
  'robot.direct.link.stop.connection.title': 'Verbindung beenden?',
  'robot.direct.link.stop.connection.msg': 'Möchten Sie die Verbindung beenden?',
  'robot.direct.link.error.initial.compatibility.title': 'Nicht unterstützt',
  'robot.direct.link.error.initial.compatibility.msg':
    'Der Roboterzugang braucht einen Roboter mit Software 4.5 oder neuer.',
  'robot.direct.link.capability.remote.suppport.required': 'Bitte schalten Sie „{0}“ ein.',
  'robot.direct.link.capability.remote.control.support': 'Fernsteuerung mit dem Mobilgerät',
  'robot.direct.link.menu.configuration': 'Konfiguration',
  'robot.direct.link.menu.remote.control': 'Fernsteuerung',
  'robot.direct.link.menu.border.discovery': 'GPS-Fläche aufnehmen',
  'robot.direct.link.menu.border.check': 'GPS-Fläche prüfen',
  'robot.direct.link.stop.connection.state.msg':
    'Der Roboter meldet: {0}. Möchten Sie die Verbindung beenden?',
  'robot.direct.link.has.access.point': 'Ist das WLAN des Roboters eingeschaltet?',
  'robot.direct.link.connection.header': 'Verbindung zum Roboter',
  'robot.direct.link.connect.current.ssid': 'Ihr Gerät ist mit dem Netzwerk {0} verbunden.',
  'robot.direct.link.wifi.defaut.password': 'Ab Werk hat das WLAN des Roboters das Passwort {0}',
  'robot.direct.link.connection.mobile':
    'Verbinden Sie sich mit dem WLAN des Roboters. Wenn Sie das schon sind, schalten Sie die mobilen Daten aus.',
  'robot.direct.link.connection.btn': 'Mit dem Roboter verbinden',
  'robot.direct.link.network.settings.btn': 'Netzwerk-Einstellungen',
  'robot.direct.link.remote.control.robot.title': 'Fernsteuerung',
  'robot.direct.link.border.discovery.title': 'GPS-Fläche',
  'robot.direct.link.control.state.stopped.message': 'Fernsteuerung aus',
  'robot.direct.link.control.description.stopped.message':
    'Die Fernsteuerung ist noch aus. Sie sollte in wenigen Sekunden bereit sein. Wenn nicht, tippen Sie auf Aktualisieren.',
  'robot.direct.link.control.description.nobody.message':
    'Diesen Roboter steuert gerade niemand. Tippen Sie auf Aktualisieren, um die Fernsteuerung zu übernehmen.',
  'robot.direct.link.control.state.wait.message': 'Wartet auf den Knopf am Roboter',
  'robot.direct.link.control.description.wait.message':
    'Der Roboter wartet auf Sie, bevor er sich fernsteuern lässt. Bitte folgen Sie den Anweisungen auf seiner Anzeige.',
  'robot.direct.link.control.state.setup.message': 'Fernsteuerung wird vorbereitet …',
  'robot.direct.link.control.description.setup.message':
    'Der Roboter bereitet die Fernsteuerung vor. Bitte warten Sie …',
  'robot.direct.link.control.state.ready.message': 'Fahrbereit',
  'robot.direct.link.control.description.ready.message': 'Der Roboter ist fahrbereit.',
  'robot.direct.link.control.state.others.message': 'Ein anderes Telefon steuert',
  'robot.direct.link.control.description.others.message':
    'Ein anderes Telefon steuert diesen Roboter. Tippen Sie auf Aktualisieren, um die Fernsteuerung zu übernehmen.',
  'robot.direct.link.control.start': 'Fernsteuerung starten',
  'robot.direct.link.control.presence': 'Halten und durch Neigen steuern',
  'robot.direct.link.control.speed': 'Geschwindigkeit',
  'robot.direct.link.control.silent': 'Der Roboter antwortet nicht.',
  'robot.direct.link.control.word.stopped': 'aus',
  'robot.direct.link.control.word.waitpress': 'wartet auf Sie',
  'robot.direct.link.control.word.configuring': 'wird eingerichtet',
  'robot.direct.link.control.word.setup': 'wird vorbereitet',
  'robot.direct.link.control.word.ready': 'bereit',
  'robot.direct.link.control.state.title': 'Verbindung: {0}',
  'robot.direct.link.position.heading.trust.invalid': 'Die GPS-Richtung ist ungenau!',
  'robot.direct.link.position.trust.invalid': 'Die GPS-Position ist ungenau!',
  'robot.direct.link.control.fault.content': 'Ihr Roboter meldet:',
  'robot.direct.link.control.fault.auto.backward.btn': 'Rückwärts',
  'robot.direct.link.control.fault.auto.forward.btn': 'Vorwärts',
  'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.title': 'GPS-Zone nicht gespeichert!',
  'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.msg':
    'Die Änderungen im Roboter speichern?',
  'robot.direct.link.discovery.dialog.path.not.saved.yet.title': 'Weg nicht gespeichert!',
  'robot.direct.link.discovery.dialog.path.not.saved.yet.msg':
    'Die Änderungen im Roboter speichern?',
  'robot.direct.link.collision.start.auto.recover.from.collision':
    'Der Roboter fährt von selbst, um freizukommen!',
  'robot.direct.link.collision.end.auto.recover.from.collision': 'Der Roboter ist wieder frei.',
  'robot.direct.link.position.new.too.close.from.last':
    'Der Roboter steht zu nah am letzten Punkt. Bitte fahren Sie ein Stück weiter.',
  'robot.direct.link.position.outside.parent.zone':
    'Der Roboter steht außerhalb der übergeordneten Zone. Bitte fahren Sie zurück.',
  'robot.direct.link.discovery.gps.zone.path.cross.no.go.zone.invalid':
    'Aufnahme ungültig! Die Linie kreuzt eine Sperrzone.',
  'robot.direct.link.discovery.gps.zone.path.outside.safety.zone.invalid':
    'Aufnahme ungültig! Ein Punkt liegt außerhalb des sicheren Bereichs.',
  'robot.direct.link.gps.discovery.quality.degraded.nogo.msg':
    'Das GPS ist für einen neuen Punkt zu ungenau. Bitte fahren Sie ein Stück und versuchen Sie es noch einmal.',
  'robot.direct.link.gps.discovery.quality.degraded.msg':
    'Die Aufnahme mit ungenauerem GPS fortsetzen?',
  'robot.direct.link.gps.quality.unavailable.title': 'Kein GPS-Signal?',
  'robot.direct.link.gps.quality.unavailable.msg':
    'Setzen Sie die Aufnahme fort, wenn das GPS-Signal wieder gut ist, oder fahren Sie an eine andere Stelle.',
  'robot.direct.link.discovery.dialog.delete.coordinates.title': 'Punkte löschen?',
  'robot.direct.link.discovery.dialog.delete.coordinates.msg':
    'Möchten Sie die Punkte wirklich löschen?',
  'robot.direct.link.discovery.dialog.delete.selected.points': 'Gewählte löschen?',
  'robot.direct.link.discovery.dialog.delete.all.points': 'Alle löschen?',
  'robot.direct.link.discovery.dialog.delete.last.point': 'Letzten löschen?',
  'robot.direct.link.discovery.dialog.rebuild.unsaved.title': 'Punkte nicht gespeichert?',
  'robot.direct.link.discovery.dialog.rebuild.unsaved.msg':
    'Möchten Sie mit den zuletzt aufgenommenen Punkten weitermachen?',
  'robot.direct.link.discovery.gps.zone.filter.min.coordinates.invalid':
    'Das sind zu wenige Punkte. Bitte nehmen Sie weitere auf.',
  'robot.direct.link.discovery.gps.zone.creation.success.title': 'GPS-Zone aufgenommen',
  'robot.direct.link.discovery.gps.zone.creation.success.msg': 'Die neue GPS-Zone ist gültig.',
  'robot.direct.link.discovery.gps.zone.validation.error':
    'Der Roboter meldet einen Fehler!\n\n{0}',
  'robot.direct.link.discovery.gps.zone.path.creation.success.title': 'GPS-Weg aufgenommen',
  'robot.direct.link.discovery.gps.zone.path.creation.success.msg': 'Der neue GPS-Weg ist gültig.',
  'robot.direct.link.discovery.path.validation.error': 'Der Roboter lehnt den GPS-Weg ab!\n\n{0}',
  'robot.direct.link.discovery.gps.zone.robot.filtering': 'Der Roboter glättet die Linie …',
  'robot.direct.link.discovery.gps.zone.validating': 'Der Roboter prüft die neue GPS-Fläche …',
  'robot.direct.link.discovery.gps.zone.saved.success.title': 'Grenze aufgenommen',
  'robot.direct.link.discovery.gps.zone.saved.success.msg':
    'Die Grenze dieser Fläche ist gespeichert. Soll der Roboter sie jetzt abfahren und prüfen?',
  'robot.direct.link.discovery.start.border.verification.title': 'Prüfung starten',
  'robot.direct.link.discovery.filter.mode.low': 'WENIG',
  'robot.direct.link.discovery.filter.mode.default': 'NORMAL',
  'robot.direct.link.discovery.filter.mode.high': 'STARK',
  'robot.direct.link.discovery.filter.mode.advanced': 'EIGENE WERTE',
  'robot.direct.link.discovery.undo': 'Rückgängig',
  'robot.direct.link.discovery.redo': 'Wiederholen',
  'robot.direct.link.discovery.validate': 'Vom Roboter prüfen lassen',
  'robot.direct.link.discovery.store.point': 'Diesen Punkt aufnehmen',
  'robot.direct.link.discovery.map.failed': 'Die Karte lässt sich auf diesem Gerät nicht zeigen.',
  'robot.direct.link.map.vertices.length': 'Punkte',
  'robot.direct.link.position.lat': 'Breite',
  'robot.direct.link.position.lng': 'Länge',
  'robot.direct.link.position.heading': 'Richtung',
  'robot.direct.link.position.gps.quality': 'GPS-Qualität',
  'robot.direct.link.control.accelerometer': 'Durch Neigen steuern',
  'robot.direct.link.remote.parameters.title': 'Einstellungen der Fernsteuerung',
  'robot.direct.link.discovery.map.parameters.title': 'Karte',
  'robot.direct.link.discovery.map.parameters.fixed.navigation': 'Karte dreht sich mit',
  'robot.direct.link.discovery.map.parameters.tiles.loading.mode': 'Kartenbilder laden',
  'robot.direct.link.discovery.map.parameters.auto.capture': 'Automatische Aufnahme',
  'robot.direct.link.discovery.map.parameters.animation.enabled': 'Bewegte Karte',
  'robot.direct.link.discovery.map.auto.capture.parameters.title': 'Automatische Aufnahme',
  'robot.direct.link.discovery.map.auto.capture.sensitivity': 'Empfindlichkeit',
  'robot.direct.link.discovery.map.filter.parameters.title': 'Glättung',
  'robot.direct.link.discovery.map.filter.DistanceMaxToBorder': 'Größter Abstand zur Grenze',
  'robot.direct.link.discovery.map.filter.DistanceMinBetweenPoints': 'Kleinster Abstand der Punkte',
  'robot.direct.link.joystick.parameters.title': 'Steuerknüppel',
  'robot.direct.link.joystick.output.rate': 'Sendeabstand',
  'robot.direct.link.control.fault.title': 'Störung',
  'robot.direct.link.select.discovery.zone.title': 'Was möchten Sie aufnehmen?',
  'robot.direct.link.create.gps.zone.title': 'Neues GPS-Objekt',
  'robot.direct.link.overwrite.old.zone.coordinates.title':
    'Dieses GPS-Objekt wurde schon aufgenommen',
  'robot.direct.link.overwrite.old.zone.coordinates.msg': 'Die vorhandenen Punkte überschreiben?',
  'robot.direct.link.delete.gps.zone.title': 'GPS-Objekt löschen?',
  'robot.direct.link.delete.gps.zone.with.coordinates.msg':
    'Möchten Sie das GPS-Objekt {0} mit allen Punkten löschen?',
  'robot.direct.link.delete.gps.zone.msg': 'Möchten Sie das GPS-Objekt {0} löschen?',
  'robot.direct.link.delete.gps.zone.child.msg':
    'Auch diese Teilzonen ohne Kabel werden gelöscht: {0}. Einverstanden?',
  'robot.direct.link.set.gps.name': 'Name der GPS-Zone',
  'robot.direct.link.edit.gps.zone.title': 'GPS-Objekt bearbeiten',
  'robot.direct.link.set.gps.zone.type.title': 'Art des GPS-Objekts',
  'robot.direct.link.set.gps.object.parameters.title': 'Einstellungen des GPS-Objekts',
  'robot.direct.link.select.gps.object.type.title': 'Art des GPS-Objekts wählen',
  'robot.direct.link.edit.path.title': 'Einstellungen des GPS-Objekts',
  'robot.direct.link.select.parent.parcel.title': 'Fläche mit Kabel wählen',
  'robot.direct.link.select.neighbors.parcel.title': 'Benachbarte Fläche wählen',
  'robot.direct.link.select.nowire.parent.parcel.title': 'Benachbarte Fläche wählen',
  'robot.direct.link.gps.border.check.description.wait.ack.message':
    'Der Roboter wartet auf Sie, bevor er die Grenze prüft. Bitte folgen Sie den Anweisungen auf seiner Anzeige.',
  'robot.direct.link.gps.border.check.description.wait.cover.message':
    'Sie können die Klappe jetzt schließen.',
  'robot.direct.link.gps.border.check.description.starting.message': 'Die Prüfung beginnt …',
  'robot.direct.link.gps.border.check.description.go.first.message':
    'Der Roboter fährt zum Anfang der Grenze …',
  'robot.direct.link.gps.border.check.description.following.message':
    'Der Roboter fährt die Grenze ab.',
  'robot.direct.link.gps.border.check.description.wait.for.gps.message':
    'Der Roboter wartet auf gutes GPS-Signal.',
  'robot.direct.link.gps.border.check.description.interrupt.message': 'Prüfung unterbrochen!',
  'robot.direct.link.gps.border.check.zone.not.selectable.message':
    'Die GPS-Fläche {0} hat noch keine Punkte und kann nicht geprüft werden.',
  'robot.direct.link.gps.border.check.verification2.title': 'Grenze prüfen?',
  'robot.direct.link.gps.border.check.verification2.msg':
    'Soll der Roboter die Grenze von {0} abfahren?',
  'robot.direct.link.gps.border.check.cancel.previous.msg':
    'Achtung! Die laufende Prüfung wird dafür abgebrochen.',
  'robot.direct.link.border.check.title': 'Grenzen prüfen',
  'robot.direct.link.gps.border.check.action.error':
    'Der Roboter kann gerade keine Grenze prüfen. Bitte sehen Sie nach ihm, oder verbinden Sie sich neu.',
  'robot.direct.link.gps.border.check.catch.error': 'Fehler bei der Prüfung: {0}',
  'robot.direct.link.gps.border.check.failure.message': 'Der Roboter kann nicht weiterfahren! {0}',
  'robot.direct.link.gps.border.check.validated.message':
    'Der Roboter hat die GPS-Zone {0} geprüft.',
  'robot.direct.link.gps.border.check.ended.message':
    'Die Prüfung von {0} wurde beendet, bevor die Grenze geprüft war.',
  'robot.direct.link.gps.border.check.quality.degraded.msg':
    'Die Prüfung fortsetzen, wenn das GPS-Signal wieder gut ist?',
  'robot.direct.link.gps.border.check.validate.title': 'Prüfung fortsetzen?',
  'robot.direct.link.gps.border.check.resume.msg':
    'Soll der Roboter die Grenze von {0} weiter abfahren?',
  'robot.direct.link.gps.border.check.visual.verification.title': 'Stimmt die Grenze?',
  'robot.direct.link.gps.border.check.visual.verification.msg':
    'Ist der Roboter dort gefahren, wo die Grenze von {0} liegen soll?',
  'robot.direct.link.gps.border.check.details.title': 'Prüfung der GPS-Zone',
  'robot.direct.link.discovery.gps.zone.filter.invalid':
    'Diese Punkte ließen sich nicht glätten! {0} Bitte nehmen Sie neue auf.',
  'robot.direct.link.discovery.gps.zone.polygon.invalid':
    'Diese Punkte sind ungültig! {0} Bitte nehmen Sie neue auf.',
  'robot.direct.link.create.gps.zone.not.allowed.title': 'Nicht erlaubt',
  'robot.direct.link.set.gps.zone.parameters.title': 'Einstellungen des GPS-Objekts',
  'robot.direct.link.gps.zone.save.settings.btn': 'Einstellungen speichern',
  'robot.direct.link.set.path.name': 'Name des GPS-Wegs',
} satisfies Record<keyof typeof english, string>;
