/** A message of a hub of the cloud: `M` names its kind. */
interface HubMessage {
  H?: string;
  M?: string;
  A?: unknown[];
}

export interface Frame {
  /** 1 in the first frame of a socket. */
  S?: number;
  M?: HubMessage[];
}

const isFilled = ({ A }: HubMessage) => Array.isArray(A) && A.length > 0;

function textsOf({ A }: HubMessage): string[] {
  return (A as ({ Status?: string; Text?: string } | null)[])
    .filter((argument) => argument?.Status === 'Ok' && argument.Text)
    .map((argument) => argument!.Text!);
}

/** The texts of the answer to a poll, whatever hub they come from. */
export function pollTexts({ M = [] }: Frame): string[] {
  return M.filter((message) => message.H && message.M === 'Message' && isFilled(message)).flatMap(
    textsOf,
  );
}

/** Reads what one socket receives. Texts count from when the hub has confirmed this very connection. */
export function frameReader(hub: string, connectionId: string): (received: string) => string[] {
  let isStarted = false;
  let isRegistered = false;
  return (received) => {
    if (!received) return [];
    let frame: Frame;
    try {
      frame = JSON.parse(received) ?? {};
    } catch {
      return [received];
    }
    if (frame.S === 1) isStarted = true;
    if (!isStarted) return [];
    return (frame.M ?? []).flatMap((message) => {
      if (message.H !== hub || !isFilled(message)) return [];
      if (message.M === 'Registered') isRegistered = message.A![0] === connectionId;
      return message.M === 'Message' && isRegistered ? textsOf(message) : [];
    });
  };
}
