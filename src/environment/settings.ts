/** Settings of the maker's builds. Keys are filled in where those are made, never in the repository. */
export const settings = {
  mapCenter: { Lat: 48.5, Lon: 9 },
  documentation: { Technician: '', Other: '' },
  mapsKey: '',
  paymentKey: '',
};
