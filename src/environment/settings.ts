/** Settings of the maker's builds. Keys are filled in where those are made, never in the repository. */
export const settings = {
  mapCenter: { Lat: 50.6683, Lon: 4.6118 },
  documentation: { Technician: '', Other: '' },
  mapsKey: '',
  paymentKey: '',
  /** Where crashes are reported to; none are while this is empty. */
  crashReports: '',
};
