import { type Descriptor, FormFieldUnit, MathUtils } from '@app/model';
import { withDecimals } from './fitting';

/** From one unit to another, their names joined in lower case. */
export enum ConversionDirection {
  radiandegreeeast = 'radiandegreeeast',
  degreeeastradian = 'degreeeastradian',
  radiandegree = 'radiandegree',
  degreeradian = 'degreeradian',
  metercentimeter = 'metercentimeter',
  centimetermeter = 'centimetermeter',
  minutesecond = 'minutesecond',
  secondminute = 'secondminute',
}

export type ValueConverter = (value: number, inverse?: boolean, decimals?: number | null) => number;

/** `inverse` turns the sign of the result, or of the input where the result is an angle from another origin. */
const convert =
  (
    formula: (value: number) => number,
    usualDecimals: number,
    invertInput = false,
  ): ValueConverter =>
  (value, inverse = false, decimals) => {
    const result = invertInput
      ? formula(MathUtils.Inverse(inverse, value))
      : MathUtils.Inverse(inverse, formula(value));
    return withDecimals(result, decimals ?? usualDecimals);
  };

const eastward = convert(MathUtils.RadToDegEast, 0);

const converters: Record<ConversionDirection, ValueConverter> = {
  // Rounding puts east itself at -1 now and then.
  radiandegreeeast: (...value) => (eastward(...value) === -1 ? 0 : eastward(...value)),
  degreeeastradian: convert(MathUtils.DegEastToRad, 8, true),
  radiandegree: convert(MathUtils.RadToDeg, 0),
  degreeradian: convert(MathUtils.DegToRad, 8, true),
  metercentimeter: convert((metres) => metres * 100, 0),
  centimetermeter: convert((centimetres) => centimetres / 100, 2),
  minutesecond: convert((minutes) => minutes * 60, 0),
  secondminute: convert((seconds) => seconds / 60, 0),
};

/** How an editor shows a value in another unit than the stored one, and back. None: it shows the stored unit. */
export function GetConverter(
  descriptor: Descriptor,
  direction: 'ToDisplayUnit' | 'ToUnit',
): ValueConverter | null {
  if (!direction) {
    throw new Error('ConfigurationConverter::GetConverter: Missing direction param!');
  }
  const { Unit, DisplayUnit } = descriptor.ValueContext ?? {};
  if (!Unit || !DisplayUnit || Unit.toLowerCase() === DisplayUnit.toLowerCase()) return null;
  const names = direction === 'ToDisplayUnit' ? [Unit, DisplayUnit] : [DisplayUnit, Unit];
  if (!names.every((name) => Object.hasOwn(FormFieldUnit, name))) return null;
  const key = names.join('').toLowerCase();
  return Object.hasOwn(converters, key) ? converters[key as ConversionDirection] : null;
}
