export class SpecialValues {
  /** The `ParentParcelId` of a zone without parent. */
  static readonly MaxUInt32 = 4294967295;

  /**
   * What decides which GPS objects may be created. The editor of GPS objects writes all six before
   * it offers any; `ForgetClaims` keeps them from outliving the session.
   */
  static readonly ClaimsToVerify = {
    CanEditGPSDZInsideWired: false,
    CanEditGPSDZNoWire: false,
    CanEditGPSDZNoWireChild: false,
    CanEditGPSNoGoZone: false,
    HasWiredParentParcel: false,
    HasNoWireParentParcel: false,
  };

  static ForgetClaims(): void {
    const claims = SpecialValues.ClaimsToVerify;
    for (const name of Object.keys(claims) as (keyof typeof claims)[]) claims[name] = false;
  }
}
