/** What distinguishes the three brands' builds; the names are members of `BrandContext` and `EnvironmentKind`. */
export interface BrandSettings {
  readonly name: 'Quelmar' | 'Tivaro' | 'Morvane';
  readonly context: 'quelmar' | 'tivaro' | 'morvane';
  readonly kind: 'QUELMAR' | 'TIVARO' | 'MORVANE' | 'BETA';
}
