import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import {
  type ConfigData,
  type Descriptor,
  DialogActionType,
  type FormFieldUnit,
  PropertyEditorType,
  Symbols,
} from '@app/model';
import { AppBaseService } from '../context/app-base';
import { TranslationDirective } from '../translation/translate';

const { Translate } = TranslationDirective;

type MaybeDescriptor = Descriptor | null | undefined;

/** How much of the grass picture is covered: all of it at 0, a fifth at the greatest height. */
export function cuttingHeightPercent(height: number, descriptor?: MaybeDescriptor): string {
  return `${100 - (80 * height) / (descriptor?.ValueContext?.Max || 100)}%`;
}

/** The value on the nearest step of the range that it lies in. */
export function onStep(value: number, descriptor: MaybeDescriptor): number {
  const range = descriptor?.ValueContext?.RangeList?.find(
    ({ Min, Max }) => Min <= value && value <= Max,
  );
  if (!range?.Step || value % range.Step === 0) return value;
  return Number((Math.round(value / range.Step) * range.Step).toFixed(range.DecimalNb));
}

/** The unit that a value is shown in, translated; '' when there is none or it has no symbol. */
export function unitText(descriptor: MaybeDescriptor, unit?: FormFieldUnit | null): string {
  const context = descriptor?.ValueContext;
  const name = context?.DisplayUnit || context?.Unit || unit;
  if (!name) return '';
  const key = `global.units.${name}`;
  const text = Translate(key, null, Symbols[name as keyof typeof Symbols]);
  return text === key ? '' : text;
}

/**
 * What a selector shows for a value. A value that it doesn't offer means that the configuration doesn't fit the robot's
 * software: it is shown as it is, and the screen that holds the configuration is asked to load it again.
 */
export function valueLabel(
  configuration: Pick<ConfigData, 'Descriptors'> | null | undefined,
  path: string,
  value: unknown,
  elementName?: string | null,
): unknown {
  const descriptor = configuration?.Descriptors?.[path];
  const context = descriptor?.ValueContext;
  if (context?.Editor !== PropertyEditorType.SELECTOR) return value;

  const option = context.Options?.Items?.find(({ Value }) => Value === value);
  if (option?.Label) return context.Options?.IsTranslated ? Translate(option.Label) : option.Label;

  // The view is being drawn right now; a dialog may only open after that.
  void Promise.resolve().then(() => reportOutOfRange(descriptor, path, value, elementName));
  return value;
}

function reportOutOfRange(
  descriptor: MaybeDescriptor,
  path: string,
  value: unknown,
  elementName?: string | null,
): void {
  AppBaseService.message.next({
    target: 'Configurator',
    dialog: {
      title: Translate(
        'configurator.messages.reloadConfigFromRobot.title',
        null,
        'Configuration Error',
      ),
      content: Translate(
        'configurator.messages.error.value.out.of.range',
        [elementName, path, String(value)],
        'Out of range error on {0} from path: {1} with value: {2}',
      ),
      actions: [
        {
          type: DialogActionType.RELOAD,
          label: Translate('configurator.labels.loadFromRobot', null, 'Load from robot'),
        },
      ],
      cancelable: true,
    },
    payload: descriptor,
  });
}

@Pipe({ name: 'CuttingHeightPercent' })
export class CuttingHeightPercentPipe implements PipeTransform {
  readonly transform = cuttingHeightPercent;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'CuttingHeightStepChange' })
export class CuttingHeightStepChangePipe implements PipeTransform {
  readonly transform = onStep;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'DescriptorUnit' })
export class ParamDescriptorUnitPipe implements PipeTransform {
  readonly transform = unitText;
}

@Pipe({ name: 'ValueLabel' })
export class DescriptorValueLabelPipe implements PipeTransform {
  readonly transform = valueLabel;
}
