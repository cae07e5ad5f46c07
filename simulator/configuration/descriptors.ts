const user = 'NavigationProfileInstance.UserParameters';

/** One path stands twice, with a more exact type the second time, as the real list has it. */
export const descriptors = [
  {
    Path: `${user}.RobotName`,
    Label: 'config.robotName',
    Type: 'String',
    CanEdit: true,
    DefaultValue: '',
    ValueContext: { Editor: 'STRING', Required: true, MaxLength: 40 },
  },
  {
    Path: `${user}.Parcels[{0}].CuttingHeight`,
    Label: 'config.cuttingHeight',
    Type: 'Integer',
    CanEdit: true,
    DefaultValue: 40,
    ValueContext: { Editor: 'NUMBER', Min: 20, Max: 100, Step: 5, Unit: 'MilliMeter' },
  },
  {
    Path: `${user}.Parcels[{0}].CuttingHeight`,
    Label: 'config.cuttingHeight',
    Type: 'Float',
    CanEdit: true,
    DefaultValue: 40,
    ValueContext: { Editor: 'NUMBER', Min: 20, Max: 100, Step: 2.5, Unit: 'MilliMeter' },
  },
];
