/** `logger` lets debug lines through to the device log and the session log. */
export interface BuildSettings {
  readonly production: boolean;
  readonly logger: boolean;
}
