const secrets = [
  // The activation code in the address that looks a robot up.
  /(\/Robot\/Find\/[^/\s]+\/)[^/?"\s]+/gi,
  /(connectionToken=)[^&"\s]+/gi,
  /("(?:(?:user|connection)?token|\w*password\w*|activationCode)":")(?:[^"\\]|\\.)+/gi,
];

/** Log lines can be read on the screen and are sent to the maker: whatever opens a door is taken out of them. */
export function maskSecrets(line: string): string {
  return secrets.reduce((text, secret) => text.replace(secret, '$1******'), line);
}
