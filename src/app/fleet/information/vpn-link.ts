import type { VpnInformation } from '@app/model';
import type { UnitRecord } from './records';

const HOST_NAME = 'nexil.propertyType.mainboardHostName';
/** The name comes from outside: anything else could lead to another place. */
const host = /^[a-z\d]([a-z\d.-]*[a-z\d])?$/i;

/** Where a robot's own web pages are reached inside the maker's VPN. They speak plain HTTP there. */
export function vpnInformation(unit: UnitRecord | null, domain: string): VpnInformation {
  const name = unit?.Properties?.find?.(({ Name }) => Name === HOST_NAME)?.Value;
  const display = `${name}.${domain}`;
  const isKnown = !!name && !!domain && host.test(name) && !name.includes('..');
  return {
    NexilId: unit?.NexilId ?? '',
    HasVPNLink: isKnown,
    ...(isKnown && { VPNLinkDisplay: display, VPNLink: `http://${display}:82/` }),
  };
}
