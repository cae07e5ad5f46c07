/**
 * Maps flat dotted keys to the English wording shown while a robot's configuration is loaded,
 * checked, edited, scheduled and sent. The values are plain strings, and nothing here fills {0},
 * {1} and so on, so their numbers are a contract with whoever supplies the arguments: in the two
 * distance messages {1} is the distance and {2} and {3} are the points. Units and limits written
 * into a sentence stay fixed: the percent sum takes a bare number, so 90 reads "Current value is
 * 90%.", while the "2 days" in the outdated warning doesn't follow its {0}. Further
 * configurator.messages keys stand in cloud, so look there before adding one.
 */
export const configurator = {
  'configurator.messages.error.value.out.of.range':
    'Out of range error on {0} from path: {1} with value: {2}',
  'configurator.labels.loadFromRobot': 'Load from robot',
  'configurator.messages.configInvalid': 'Could not load configuration, invalid data detected!',
  'configurator.parsing.error.missing.parcel.object':
    'Missing Parcel Id {0} from configuration Parcels!',
  'configurator.parsing.error.missing.field.object':
    'Missing Field Id {0} from configuration Fields definition! Check configuration file for {1}.',
  'configurator.station.coordinates.label': 'GPS Coordinates',
  'configurator.parameter.section.global.label': 'Global Parameters',
  'configurator.parameter.activeCuttingHeads.label': 'Active cutting heads',
  'configurator.parameter.capabilities.label': 'Capabilities',
  'configurator.parameter.forceGpsReturnSupport.label': 'Force GPS Return Support',
  'configurator.parameter.debugMenuEnabled.label': 'Debug Menu',
  'configurator.station.infos.label': 'Informations',
  'configurator.station.attributes.label': 'Station Attributes',
  'configurator.parameter.read-only': 'read-only',
  'configurator.definedpath.labels.automatic': 'Automatic',
  'configurator.definedpath.labels.cuttingheadsenabled': 'Cutting Heads Enabled',
  'configurator.definedpath.labels.enabled': 'Enabled',
  'configurator.definedpath.labels.fromParcel': 'From Parcel',
  'configurator.definedpath.labels.toParcel': 'To Parcels',
  'configurator.messages.downloading.configuration.robot': "Downloading Robot's Configuration",
  'configurator.parameter.fieldsParametersEditor.messages.error.gpsdz.empty':
    '{0} GPS Defined Zone found without any coordinates. Work percentage is set to 0. Verify your configuration.',
  'configurator.messages.uploading.configuration.robot': "Uploading robots's configuration",
  'configurator.messages.successfullySentToRobot': 'Config successfully sent to robot',
  'configurator.messages.noPin': 'The robot will not ask for a PIN, because none has been set.',
  'configurator.messages.oldPin': 'The new PIN was not complete. The robot keeps its old one.',
  'configurator.messages.warning.title': 'Configuration Warning',
  'configurator.messages.outdated.config':
    'Your robot was last configured {0} days ago. The parameters you will visualize are possibly not up-to-date with parameters active on the robots if those have been changed locally on the robot in the last 2 days. We recommend to upload the parameters from the robot if you wish to change them.',
  'configurator.messages.changed.on.site':
    'You have changed this robot on site, and the cloud has not heard of that yet. Load the configuration from the robot first: what is sent from here would replace what you have changed there.',
  'configurator.messages.changed.on.site.missed':
    'What was last sent from here has not reached the robot, and is lost then.',
  'configurator.messages.retry.push':
    'The parameters have not been sent successfully to the robot last time. We recommend you to push them to the robot again or upload from the robot the parameters that are currently active in the robot.',
  'configurator.messages.changesDetected.content':
    'Changes have been detected, quit without save ?',
  'configurator.messages.catch.error.title': 'Oops something went wrong...',
  'configurator.messages.verificationError': 'Configuration error',
  'configurator.parameter.fieldsParametersEditor.messages.missing.data':
    'The value for {0} is invalid! {1}',
  'configurator.parameter.fieldsParametersEditor.messages.percents':
    'The sum of work percentages must be equal to 100%! Current value is {0}%.',
  'configurator.messages.configDataParsingError': 'Error while reading configuration data',
  'configurator.global.status.validation': 'Status',
  'configurator.parameter.baseParametersEditor.labels.title': 'Global Parameters',
  'configurator.parameter.fieldsParametersEditor.labels.clockWise': 'ClockWise',
  'configurator.parameter.fieldsParametersEditor.labels.counterClockWise': 'CounterClockWise',
  'configurator.scheduler.info.period.start': 'From',
  'configurator.scheduler.info.period.end': 'To',
  'configurator.scheduler.messages.maxThreePeriodsPerDay': 'Cannot add more than 3 childs by day',
  'configurator.scheduler.messages.notEnoughSpaceForNewPeriod':
    "Cannot create new period cause there's not enough space room!",
  'configurator.scheduler.parcel.disabled.default.msg':
    'The robot operates 24 hours a day. Scheduler disabled!',
  'configurator.scheduler.unlock.to.edit': 'Unlock to edit',
  'configurator.windowtitles.scheduler': 'Scheduler',
  'configurator.windowtitles.globalScheduler': 'Global scheduler',
  'configurator.scheduler.actions.remove.all.periods': 'Remove All',
  'configurator.scheduler.messages.allAreasCleared': 'The periods of all areas have been removed.',
  'configurator.scheduler.areas': 'Areas',
  'configurator.scheduler.zoom.in': 'Zoom in',
  'configurator.scheduler.zoom.out': 'Zoom out',
  'configurator.scheduler.period.enabled': 'Period is on',
  'configurator.scheduler.period.delete': 'Delete period',
  'configurator.scheduler.area.shown': 'Show area',
  'configurator.scheduler.area.enabled': 'Has a timetable',
  'configurator.scheduler.area.always': 'Works day and night',
  'configurator.scheduler.area.without.share': 'Has no share of the work',
  'configurator.scheduler.week': 'Week',
  'configurator.scheduler.free': 'free',
  'configurator.messages.scheduler.by.default':
    'No schedule defined! The robot will then work 24 hours a day on each area.',
  'configurator.work.percentage.distribution.title': 'Distribution of work',
  'configurator.work.percentage.distribution.total.label': 'Total',
  'configurator.cutting.heights.title': 'All Cutting Heights',
  'configurator.json.viewer.title': 'Current JSON Configuration',
  'configurator.messages.parsing.configuration.robot': "Reading Robot's Configuration",
  'configurator.messages.update.error': 'Error while updating robot',
  'configurator.definedpath.labels.wiredparcel': 'Wire Connection',
  'configurator.labels.unknown': 'Unknown',
  'configurator.messages.gps.zone.coordinate.error': 'GPS Object {0} has coordinate error!\n\n{1}',
  'configurator.messages.gps.zone.coordinate.distance.too.small':
    'GPS object ({0}) has too small distance ({1}) between gps coordinates {2} and {3}, The later is discarded!',
  'configurator.messages.gps.zone.coordinate.distance.first.last.too.small':
    'GPS Zone ({0}) has too small distance ({1}) between the first gps coordinates {2} and the last {3}, The latter is discarded!',
  'configurator.messages.gps.zone.coordinates.cleaned':
    'GPS Object {0} coordinates have been validated!',
  'configurator.messages.gps.zone.reset.percentage':
    'GPS Zone {0} work percentage has been modified to 0 (No coordinates were found!).',
  'configurator.parameter.rtkBaseParametersEditor.labels.title': 'RTK base',
  'configurator.messages.cannotRetrieveData': "The robot's configuration could not be loaded.",
  'configurator.messages.cannotGetReadStatus':
    'It is not known whether the robot has sent its configuration.',
  'configurator.messages.cannotGetWriteStatus':
    'It is not known whether the robot has taken its configuration.',
  'configurator.messages.still.sending': 'The configuration is still being sent to the robot',
  'configurator.messages.nothing.sent':
    'The cloud does not say what the robot has now. Nothing has been sent.',
  'configurator.changes.schedule': 'Schedule',
  'configurator.changes.stations': 'Stations',
  'configurator.changes.loops': 'Loops',
  'configurator.changes.gpsZones': 'GPS zones',
  'configurator.changes.noGoZones': 'No-go zones',
  'configurator.changes.paths': 'GPS paths',
  'configurator.messages.reload.loses': 'These changes have not been sent, and are lost then:',
  'configurator.messages.mowedLoopChangedToLoop':
    'A mowed loop without work percentage has become a plain loop.',
  'configurator.messages.loopChangedToMowedLoop':
    'A loop with a work percentage has become a mowed loop.',
  'configurator.messages.savingError': 'The configuration could not be saved.',
  'configurator.messages.reloadConfigFromRobot.content':
    'The configuration kept in the cloud may be out of date. Do you want to load it from the robot? Changes that you have not saved will be lost.',
  'configurator.map.gps.coordinates.invalid': 'GPS Zone coordinates are invalid! {0}',
};
