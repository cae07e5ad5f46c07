/** Settings of the maker's builds. Keys are filled in where those are made, never in the repository. */
export const settings = {
  mapCenter: { Lat: 50.6683, Lon: 4.6118 },
  documentation: { Technician: '', Other: '' },
  mapsKey: '',
  /**
   * Where the map has its pictures from: addresses with {z}, {x} and {y}, and {key} for the key above; one that begins
   * with a slash is the cloud's own. A type without an address is plain ground. The attribution may hold links.
   */
  mapTiles: {
    addresses: {
      ROADMAP: '/tiles/road/{z}/{x}/{y}.png',
      SATELLITE: '/tiles/satellite/{z}/{x}/{y}.png',
      HYBRID: '/tiles/satellite/{z}/{x}/{y}.png',
      TERRAIN: '/tiles/road/{z}/{x}/{y}.png',
    },
    /** The last zoom that has pictures of its own. */
    closest: 19,
    attribution: '',
  },
  paymentKey: '',
  /** Of the robots' own Wi-Fi, for the hint beside "Connect"; empty, there is no hint. */
  robotWifiPassword: '',
  /** Where the robots' own web pages are found inside the maker's VPN; without it, nothing leads there. */
  vpnDomain: 'vpn.example.com',
  /** Where crashes are reported to; none are while this is empty. */
  crashReports: '',
};
