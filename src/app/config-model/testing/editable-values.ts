import {
  type ConfigData,
  type Descriptor,
  type DocumentTree,
  PropertyEditorType,
  type ValueContext,
} from '@app/model';
import { editedParts, nameAt } from '../document/edited-parts';
import { userPath } from '../document/nodes';

/** One value that an editor could change: where it is edited, and the path under which it is stored. */
export interface EditableValue {
  record: DocumentTree;
  field: string;
  stored: string;
  descriptor: Descriptor;
}

const isStored = (path: string, document: DocumentTree) =>
  path.split('.').reduce<unknown>((node, name) => (node as DocumentTree)?.[name], document) !==
  undefined;

/**
 * All values of a loaded configuration that have a descriptor and may be edited, in every element of every list. What
 * the robot did not send belongs to equipment that it does not have.
 */
export function editableValues(config: ConfigData): EditableValue[] {
  return Object.values(config.Descriptors)
    .filter(({ CanEdit }) => CanEdit)
    .flatMap((descriptor) =>
      placesOf(descriptor.Path as string, config).map((place) => ({ ...place, descriptor })),
    )
    .filter(({ stored }) => isStored(stored, config.InitialData));
}

function placesOf(path: string, config: ConfigData): Omit<EditableValue, 'descriptor'>[] {
  const [root] = path.split('[');
  const [name, part] = Object.entries(editedParts).find(([, { path: at }]) => at === root) ?? [
    nameAt(path),
  ];
  if (part?.kind !== 'list') return [{ record: config.Infos, field: name, stored: path }];
  const steps = path
    .slice(userPath.length + 1)
    .replaceAll(/\[\{\d\}\]/g, '.*')
    .split('.');
  const field = steps.pop() as string;
  let nodes = [
    { record: { [steps[0]]: config[name as keyof ConfigData] } as DocumentTree, stored: userPath },
  ];
  for (const step of steps) {
    nodes = nodes.flatMap(({ record, stored }) =>
      (step === '*' ? Object.keys(record ?? []) : [step]).map((name) => ({
        record: record?.[name],
        stored: `${stored}.${name}`,
      })),
    );
  }
  return nodes.flatMap(({ record, stored }) =>
    (field === '*' ? Object.keys(record ?? []) : [field]).map((name) => ({
      record,
      field: name,
      stored: `${stored}.${name}`,
    })),
  );
}

/** Another value that the editor of this one would accept, far enough away to survive a change of units. */
export function anotherValue(value: unknown, context: ValueContext): unknown {
  const { Editor, Min, Max, Options } = context;
  switch (Editor) {
    case PropertyEditorType.TOGGLE:
    case PropertyEditorType.BUTTON:
      return !value;
    case PropertyEditorType.STRING:
      return value === '1111' ? '2222' : '1111';
    case PropertyEditorType.SELECTOR:
      if (Options?.Items.length) return Options.Items.find((item) => item.Value !== value)?.Value;
  }
  return Max === undefined ? Number(value) + 1 : value === Max ? Min : Max;
}
