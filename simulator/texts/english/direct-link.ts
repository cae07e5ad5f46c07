/**
 * Holds the English wording for working with a robot over a direct connection: connecting, driving
 * it, recording borders and paths, having the robot check them, and saving. Placeholder order
 * carries meaning: in edits.of.other.robot {0} is the robot connected now and {1} the one whose
 * configuration is open, so swapping them reverses the message. Several texts assert an outcome
 * and aren't interchangeable: save.replaced says the change is gone, save.unread that nobody
 * knows, unanswered that nothing was sent. Units belong to the text, so 12 gives "12 m without
 * GPS". Remote control pairs state and description texts by the same middle word, except nobody,
 * which has only a description.
 */
export const directLink = {
  'robot.direct.link.gps.zone.wired.label': 'Inside Wired Zone',
  'robot.direct.link.gps.zone.no.wire.label': 'No Wire Zone',
  'robot.direct.link.gps.zone.no.wire.child.label': 'No Wire Child Zone',
  'robot.direct.link.gps.nogozone.label': 'NoGo Zone',
  'robot.direct.link.gps.path.label': 'GPS Path',
  'error.access.vpn.robot': 'Accessing this resource requires a vpn connection',
  'robot.direct.link.mqtt.robot.connection.success': 'Robot Connection Successful',
  'robot.direct.link.mqtt.robot.connection.failed': 'Robot Connection Error!',
  'robot.direct.link.mqtt.robot.connecting': 'Connecting to robot...',
  'robot.direct.link.error.initial.brain.infos': 'Error while getting robot informations: {0}',
  'robot.direct.link.error.initial.robot.infos':
    'Robot informations has not been set correctly! Please, contact customer support...',
  'robot.direct.link.configuration.parsing.error': 'Error while reading configuration data {0}',
  'robot.direct.link.configuration.error.after.reload':
    'The robot has not sent back its last updated configuration. The data may not have been correctly refreshed! You should retry manually...',
  'robot.direct.link.other.robot':
    'Another robot may have been connected meanwhile. Nothing has been sent.',
  'robot.direct.link.edits.of.other.robot':
    '{0} is connected now. This is still the configuration of {1}: it is not sent to another robot.',
  'robot.direct.link.unanswered':
    'The robot has not answered. Nothing has been sent, and nothing is lost.',
  'robot.direct.link.discovery.not.begun':
    'The phone still looks for the points that were recorded here last. Please try again in a moment.',
  'robot.direct.link.discovery.not.kept':
    "The points can't be kept on this phone: save before you leave",
  'robot.direct.link.discovery.elsewhere':
    'This object is being recorded in another window, too. Close it there: until then the points of this one are not kept.',
  'robot.direct.link.discovery.gap':
    'GPS too weak: no points are recorded. A straight line will close the gap.',
  'robot.direct.link.discovery.gaps.title': '{0} m without GPS',
  'robot.direct.link.discovery.gaps.msg':
    'No points could be recorded there. The border is closed by the straight lines that are drawn dashed. Let the robot check it all the same?',
  'robot.direct.link.position.none':
    "The robot doesn't know where it is yet: there is no position to store.",
  'robot.direct.link.gps.object.other.name.msg':
    'You have chosen "{0}". Under its number the robot now has "{1}". Is that the same object?',
  'robot.direct.link.gps.object.anew.msg':
    'Then the robot no longer has "{0}". Make it anew, with what you have recorded?',
  'robot.direct.link.discovery.drawn.anew.msg':
    'Somebody else has recorded "{0}" anew since you began. Replace that with what you have recorded?',
  'robot.direct.link.discovery.object.gone':
    'The robot no longer has "{0}". Its recorded border is kept: create an object with this name to go on.',
  'robot.direct.link.gps.parent.gone':
    'The robot no longer has "{0}". Please choose another area for this zone.',
  'robot.direct.link.save.replaced':
    'Another phone has saved at the same moment, and your change is gone again. Please save once more.',
  'robot.direct.link.save.unread':
    'The robot has agreed, but could not be read since. Nobody knows whether it has your change: please save once more.',
  'robot.direct.link.changed.meanwhile.title': 'Changed meanwhile',
  'robot.direct.link.changed.meanwhile.msg':
    'Somebody else has changed the robot since you opened its configuration. If you send yours, this is lost:',
  'robot.direct.link.unsent.changes':
    'The robot has never received these changes, and they have been taken back:',
  'robot.direct.link.stop.connection.title': 'Stop Connection?',
  'robot.direct.link.stop.connection.msg': 'Do you want to stop connection?',
  'robot.direct.link.error.initial.compatibility.title': 'Compatibility Issue',
  'robot.direct.link.error.initial.compatibility.msg':
    'Robot Access is only available for robot software versions starting from v4.5',
  'robot.direct.link.capability.remote.suppport.required': 'Please enable {0}',
  'robot.direct.link.capability.remote.control.support': 'Remote Controlled Mobile Device Support',
  'robot.direct.link.menu.configuration': 'Configuration',
  'robot.direct.link.menu.remote.control': 'Remote Control',
  'robot.direct.link.menu.border.discovery': 'Discover GPS Area',
  'robot.direct.link.menu.border.check': 'Verify GPS Area',
  'robot.direct.link.stop.connection.state.msg': 'Do you want to stop connection following {0}?',
  'robot.direct.link.has.access.point': 'Is the Robot set to WiFi Access Point mode?',
  'robot.direct.link.connection.header': 'Connection with robot',
  'robot.direct.link.connect.current.ssid': 'Your device is currently connected to SSID {0}',
  'robot.direct.link.wifi.defaut.password': "Robot default password's wifi is {0}",
  'robot.direct.link.connection.mobile':
    "Join the robot's Wi-Fi. If you have, switch mobile data off.",
  'robot.direct.link.connection.btn': 'Connect to robot',
  'robot.direct.link.network.settings.btn': 'Network Settings',
  'robot.direct.link.remote.control.robot.title': 'Robot Remote Control',
  'robot.direct.link.border.discovery.title': 'Robot GPS Area',
  'robot.direct.link.control.state.stopped.message': 'Remote control deactivated',
  'robot.direct.link.control.description.stopped.message':
    "The robot's remote control is not activated. However, it should be in a few seconds. Press the refresh button if the remote is not automatically activated.",
  'robot.direct.link.control.description.nobody.message':
    'Nobody drives this robot now. Press the refresh button to take the remote control.',
  'robot.direct.link.control.state.wait.message': 'Waiting for press button',
  'robot.direct.link.control.description.wait.message':
    'The robot waits for your action before activating remote control mode. Please follow instructions on the robot.',
  'robot.direct.link.control.state.setup.message': 'Preparing remote controls...',
  'robot.direct.link.control.description.setup.message':
    'Robot is preparing remote controls. Please wait...',
  'robot.direct.link.control.state.ready.message': 'Ready to ride',
  'robot.direct.link.control.description.ready.message': 'Robot is now ready to ride',
  'robot.direct.link.control.state.others.message': 'Another phone drives',
  'robot.direct.link.control.description.others.message':
    'Another phone drives this robot. Press the refresh button to take the remote control.',
  'robot.direct.link.control.start': 'Start remote control',
  'robot.direct.link.control.presence': 'Hold to drive by tilting',
  'robot.direct.link.control.speed': 'Speed',
  'robot.direct.link.control.silent': "The robot doesn't answer.",
  'robot.direct.link.control.word.stopped': 'stopped',
  'robot.direct.link.control.word.waitpress': 'wait',
  'robot.direct.link.control.word.configuring': 'configuring',
  'robot.direct.link.control.word.setup': 'setup',
  'robot.direct.link.control.word.ready': 'ready',
  'robot.direct.link.control.state.title': 'Connection Status: {0}',
  'robot.direct.link.position.heading.trust.invalid': 'GPS Heading is not accurate!',
  'robot.direct.link.position.trust.invalid': 'GPS data is not accurate!',
  'robot.direct.link.control.fault.content':
    'Your robot has encountered an issue with the following:',
  'robot.direct.link.control.fault.auto.backward.btn': 'Go Backward',
  'robot.direct.link.control.fault.auto.forward.btn': 'Go Forward',
  'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.title': 'GPS zone creation unsaved!',
  'robot.direct.link.discovery.dialog.gps.zone.not.saved.yet.msg': 'Save new changes to the robot?',
  'robot.direct.link.discovery.dialog.path.not.saved.yet.title': 'Defined Path creation unsaved!',
  'robot.direct.link.discovery.dialog.path.not.saved.yet.msg': 'Save new changes to the robot?',
  'robot.direct.link.collision.start.auto.recover.from.collision':
    'Robot is auto moving to get out collision state!',
  'robot.direct.link.collision.end.auto.recover.from.collision': 'Robot is ready to go!',
  'robot.direct.link.position.new.too.close.from.last':
    "Robot's position is too close from the last stored position. Please move your robot...",
  'robot.direct.link.position.outside.parent.zone':
    "Robot's position outside parent zone. Please move your robot...",
  'robot.direct.link.discovery.gps.zone.path.cross.no.go.zone.invalid':
    'Discovery invalidated! Path is Crossing a Nogo Zone...',
  'robot.direct.link.discovery.gps.zone.path.outside.safety.zone.invalid':
    'Discovery invalidated! Coordinate outside safety zone...',
  'robot.direct.link.gps.discovery.quality.degraded.nogo.msg':
    'The GPS precision is insufficient to record the new point. Please move the robot and retry.',
  'robot.direct.link.gps.discovery.quality.degraded.msg':
    'Continue GPS border discovery with a lower GPS precision?',
  'robot.direct.link.gps.quality.unavailable.title': 'Loss of GPS signal detected?',
  'robot.direct.link.gps.quality.unavailable.msg':
    'Continue GPS border discovery when the GPS signal quality has recovered or Move the Robot to another position.',
  'robot.direct.link.discovery.dialog.delete.coordinates.title': 'Delete Points?',
  'robot.direct.link.discovery.dialog.delete.coordinates.msg':
    'Are you sure you want to delete points?',
  'robot.direct.link.discovery.dialog.delete.selected.points': 'Delete Selected?',
  'robot.direct.link.discovery.dialog.delete.all.points': 'Delete All?',
  'robot.direct.link.discovery.dialog.delete.last.point': 'Delete Last?',
  'robot.direct.link.discovery.dialog.rebuild.unsaved.title': 'Last points were not stored?',
  'robot.direct.link.discovery.dialog.rebuild.unsaved.msg':
    'Do you want to recover last unsaved discovery points?',
  'robot.direct.link.discovery.gps.zone.filter.min.coordinates.invalid':
    'Not enough coordinates to validate the discovery! Please try add more points...',
  'robot.direct.link.discovery.gps.zone.creation.success.title': 'GPS zone creation is successful!',
  'robot.direct.link.discovery.gps.zone.creation.success.msg': 'The new GPS zone is valid!',
  'robot.direct.link.discovery.gps.zone.validation.error': 'Robot has returned error!\n\n{0}',
  'robot.direct.link.discovery.gps.zone.path.creation.success.title':
    'GPS Path creation is successful!',
  'robot.direct.link.discovery.gps.zone.path.creation.success.msg': 'The new GPS Path is valid!',
  'robot.direct.link.discovery.path.validation.error':
    'Robot has returned error for the gps path creation!\n\n{0}',
  'robot.direct.link.discovery.gps.zone.robot.filtering': 'Robot is filtering the trajectory...',
  'robot.direct.link.discovery.gps.zone.validating': 'Robot is validating the new gps area...',
  'robot.direct.link.discovery.gps.zone.saved.success.title': 'Border discovery was successful!',
  'robot.direct.link.discovery.gps.zone.saved.success.msg':
    'Newly created GPS coordinates for the border of this parcel are successful. Do you want to start verification of the GPS border?',
  'robot.direct.link.discovery.start.border.verification.title': 'Start Verification',
  'robot.direct.link.discovery.filter.mode.low': 'LOW',
  'robot.direct.link.discovery.filter.mode.default': 'DEFAULT',
  'robot.direct.link.discovery.filter.mode.high': 'HIGH',
  'robot.direct.link.discovery.filter.mode.advanced': 'ADVANCED',
  'robot.direct.link.discovery.undo': 'Undo',
  'robot.direct.link.discovery.redo': 'Redo',
  'robot.direct.link.discovery.validate': 'Check by the robot',
  'robot.direct.link.discovery.store.point': 'Store this point',
  'robot.direct.link.discovery.map.failed': 'The map cannot be shown on this device.',
  'robot.direct.link.map.vertices.length': 'Nr. Points',
  'robot.direct.link.position.lat': 'Lat',
  'robot.direct.link.position.lng': 'Lon',
  'robot.direct.link.position.heading': 'Heading',
  'robot.direct.link.position.gps.quality': 'GPS Quality',
  'robot.direct.link.control.accelerometer': 'Accelerometer',
  'robot.direct.link.remote.parameters.title': 'Remote Parameters',
  'robot.direct.link.discovery.map.parameters.title': 'Map Settings',
  'robot.direct.link.discovery.map.parameters.fixed.navigation': 'Fixed Navigation',
  'robot.direct.link.discovery.map.parameters.tiles.loading.mode': 'Load Map Tiles',
  'robot.direct.link.discovery.map.parameters.auto.capture': 'Auto Capture',
  'robot.direct.link.discovery.map.parameters.animation.enabled': 'Map Animations',
  'robot.direct.link.discovery.map.auto.capture.parameters.title': 'Auto Capture Settings',
  'robot.direct.link.discovery.map.auto.capture.sensitivity': 'Sensitivity',
  'robot.direct.link.discovery.map.filter.parameters.title': 'Filter Settings',
  'robot.direct.link.discovery.map.filter.DistanceMaxToBorder': 'Distance Max To Border',
  'robot.direct.link.discovery.map.filter.DistanceMinBetweenPoints': 'Distance Min Between Points',
  'robot.direct.link.joystick.parameters.title': 'Joystick Settings',
  'robot.direct.link.joystick.output.rate': 'Refresh Speed',
  'robot.direct.link.control.fault.title': 'Fault Message',
  'robot.direct.link.select.discovery.zone.title': 'Select your discovery object',
  'robot.direct.link.create.gps.zone.title': 'Create New GPS Object',
  'robot.direct.link.overwrite.old.zone.coordinates.title':
    'The selected GPS object has already been discovered',
  'robot.direct.link.overwrite.old.zone.coordinates.msg': 'Overwrite existing coordinates?',
  'robot.direct.link.delete.gps.zone.title': 'Delete current GPS Object?',
  'robot.direct.link.delete.gps.zone.with.coordinates.msg':
    'Are you sure to delete the GPS object: {0} with defined coordinates?',
  'robot.direct.link.delete.gps.zone.msg': 'Are you sure to delete the GPS object: {0}?',
  'robot.direct.link.delete.gps.zone.child.msg':
    'The below no wire childen will also be removed: {0}?',
  'robot.direct.link.set.gps.name': 'GPS Zone Name',
  'robot.direct.link.set.path.name': 'GPS Path Name',
  'robot.direct.link.edit.gps.zone.title': 'Edit GPS Object',
  'robot.direct.link.set.gps.zone.type.title': 'GPS Object Type',
  'robot.direct.link.set.gps.object.parameters.title': 'GPS Object Parameters',
  'robot.direct.link.select.gps.object.type.title': 'Select type of GPS Object',
  'robot.direct.link.edit.path.title': 'GPS Object Parameters',
  'robot.direct.link.select.parent.parcel.title': 'Select a wired field',
  'robot.direct.link.select.neighbors.parcel.title': 'Select a neighbor parcel',
  'robot.direct.link.select.nowire.parent.parcel.title': 'Select a neighbor parcel',
  'robot.direct.link.gps.border.check.description.wait.ack.message':
    'The robot waits for your action before activating border verification. Please follow instructions on the robot.',
  'robot.direct.link.gps.border.check.description.wait.cover.message':
    'You can close the cover now!',
  'robot.direct.link.gps.border.check.description.starting.message': 'Starts to verify gps zone...',
  'robot.direct.link.gps.border.check.description.go.first.message':
    'Seeking for gps zone starting area...',
  'robot.direct.link.gps.border.check.description.following.message': 'Verifying gps zone',
  'robot.direct.link.gps.border.check.description.wait.for.gps.message':
    'The robot is waiting for good gps signal!',
  'robot.direct.link.gps.border.check.description.interrupt.message': 'Border check interrupted!',
  'robot.direct.link.gps.border.check.zone.not.selectable.message':
    'The GPS area {0} cannot yet be used for a boundary check. No coordinates defined yet!',
  'robot.direct.link.gps.border.check.verification2.title': 'GPS border verification?',
  'robot.direct.link.gps.border.check.verification2.msg':
    'Do you want to proceed with the verification of the GPS zone {0}',
  'robot.direct.link.gps.border.check.cancel.previous.msg':
    'Warning! The previous border will be aborted...',
  'robot.direct.link.border.check.title': 'Robot Border Check',
  'robot.direct.link.gps.border.check.action.error':
    'Oops the robot seems not able to do any border check actions. Please check with the robot or retry to reconnect.',
  'robot.direct.link.gps.border.check.catch.error': 'Border Check Error: {0}',
  'robot.direct.link.gps.border.check.failure.message': 'The robot cannot continue! {0}',
  'robot.direct.link.gps.border.check.validated.message':
    'The robot has successfuly verified the gps zone {0}',
  'robot.direct.link.gps.border.check.ended.message':
    'The check of {0} was ended before its border was verified.',
  'robot.direct.link.gps.border.check.quality.degraded.msg':
    'Continue GPS border verification when the GPS signal quality has recovered?',
  'robot.direct.link.gps.border.check.validate.title': 'Border Check Validation',
  'robot.direct.link.gps.border.check.resume.msg':
    'Resume verification of the GPS border for this parcel? {0}',
  'robot.direct.link.gps.border.check.visual.verification.title': 'Visual Confirmation?',
  'robot.direct.link.gps.border.check.visual.verification.msg':
    'Do you confirm, based on visual inspection that the GPS coordinates for the border of this parcel are correct? {0}',
  'robot.direct.link.gps.border.check.details.title': 'GPS Zone Verification',
  'robot.direct.link.discovery.gps.zone.filter.invalid':
    'Provided coordinates to filter are invalid! {0} Please retry with new ones...',
  'robot.direct.link.discovery.gps.zone.polygon.invalid':
    'Provided coordinates are invalid! {0} Please retry with new ones...',
  'robot.direct.link.create.gps.zone.not.allowed.title': 'Not Allowed',
  'robot.direct.link.set.gps.zone.parameters.title': 'GPS Object Parameters',
  'robot.direct.link.gps.zone.save.settings.btn': 'Save Settings',
};
