export * from './session/robot-remote-control';
