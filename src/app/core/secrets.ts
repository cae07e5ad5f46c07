/** What opens a robot, by its names in a configuration document. Whoever shows or writes one leaves the values out. */
export const credentials = ['PINCode', 'RtkBasePwd', 'ActivationCode'] as const;

const names = `(?:user|connection)?token|\\w*password\\w*|${credentials.join('|')}`;

const secrets = [
  // The activation code in the address that looks a robot up.
  /(\/Robot\/Find\/[^/\s]+\/)[^/?"\s]+/gi,
  /(connectionToken=)[^&"\s]+/gi,
  new RegExp(`("(?:${names})":")(?:[^"\\\\]|\\\\.)+`, 'gi'),
  new RegExp(`("(?:${names})":)\\d+`, 'gi'),
];

/** Log lines can be read on the screen and are sent to the maker: whatever opens a door is taken out of them. */
export function maskSecrets(line: string): string {
  return secrets.reduce((text, secret) => text.replace(secret, '$1******'), line);
}
