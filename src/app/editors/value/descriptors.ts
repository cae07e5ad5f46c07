import {
  type Descriptor,
  PropertyEditorType,
  type ValueContext,
  type ValueOption,
} from '@app/model';

const { SELECTOR, STRING, NUMBER, NUMBER_OR_DEFAULT, TOGGLE, TIME, SLIDER, BUTTON } =
  PropertyEditorType;
const { LATITUDE, LONGITUDE, HEADING } = PropertyEditorType;

/** What a host says about a value, beside its descriptor or in the place of one. */
export interface EditorSettings {
  Descriptor?: Descriptor | null;
  /** Works on the host's descriptor itself, so that both see each other's changes. */
  DescriptorModelShared?: boolean;
  EditorType?: PropertyEditorType | null;
  Label?: string | null;
  Path?: string | null;
  Required?: boolean | null;
  Min?: number | null;
  Max?: number | null;
  Step?: number | null;
  MinLength?: number | null;
  MaxLength?: number | null;
  RestrictedSymbols?: string | null;
  IgnoreCheckForValue?: number | null;
  SelectorItems?: ValueOption[] | null;
  IsTranslated?: boolean | null;
}

/** Kinds with a view of their own. The others show their options, or nothing. */
const kinds = new Set([
  ...[SELECTOR, STRING, NUMBER, NUMBER_OR_DEFAULT],
  ...[TOGGLE, TIME, SLIDER, BUTTON, LATITUDE, LONGITUDE, HEADING],
]);

const kindOfType: Partial<Record<string, PropertyEditorType>> = {
  String: STRING,
  Integer: NUMBER,
  Float: NUMBER,
  number: NUMBER,
  Boolean: TOGGLE,
};

/** A circle has its limits whatever anybody says about it; a heading may have others. */
const fixedContexts: Partial<Record<PropertyEditorType, ValueContext>> = {
  [LATITUDE]: { Min: -90, Max: 90, Step: 1e-8 },
  [LONGITUDE]: { Min: -180, Max: 180, Step: 1e-8 },
};

/**
 * The descriptor that an editor works with: the host's one with the host's settings, or one made of the settings alone.
 * It is a copy as deep as editors change it.
 */
export function completeDescriptor(settings: EditorSettings): Descriptor {
  const { Descriptor: given, DescriptorModelShared, Label, Path } = settings;
  const descriptor: Descriptor = !given
    ? { Label: Label ?? undefined, IsValueContextValid: true }
    : DescriptorModelShared
      ? given
      : { ...given };
  descriptor.Path = Path ?? descriptor.Path;
  descriptor.Error = '';
  const context = (descriptor.ValueContext = DescriptorModelShared
    ? (descriptor.ValueContext ?? {})
    : { ...descriptor.ValueContext });
  complete(context, settings);
  context.Editor = kindOf(descriptor, context);
  if (context.Editor === HEADING) fill(context, { Min: 0, Max: 360, Step: 1 });
  Object.assign(context, context.Editor && fixedContexts[context.Editor]);
  return descriptor;
}

function complete(context: ValueContext, settings: EditorSettings): void {
  const { EditorType, Min, Max, Step, MinLength, MaxLength } = settings;
  Object.assign(context, present({ Editor: EditorType, Min, Max, Step, MinLength, MaxLength }));
  const { Required, RestrictedSymbols, IgnoreCheckForValue, SelectorItems, IsTranslated } =
    settings;
  fill(context, { Required, RestrictedSymbols, IgnoreCheckForValue });
  if (SelectorItems && !context.Options) {
    context.Options = { IsTranslated: !!IsTranslated, Items: SelectorItems };
  }
}

function kindOf(
  { Type }: Descriptor,
  { Editor, Options }: ValueContext,
): PropertyEditorType | undefined {
  if (!(Editor && kinds.has(Editor)) && Options?.Items?.length) return SELECTOR;
  return Editor || kindOfType[Type ?? ''];
}

type Settings = { [Name in keyof ValueContext]?: ValueContext[Name] | null };

const present = (settings: Settings): ValueContext =>
  Object.fromEntries(Object.entries(settings).filter(([, value]) => value != null));

/** What the context already says holds. */
function fill(context: ValueContext, settings: Settings): void {
  Object.assign(context, { ...present(settings), ...present(context) });
}
