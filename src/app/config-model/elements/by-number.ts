import { type DocumentTree, JsonUtils } from '@app/model';

/** Elements keep their number, not their place in the list. */
export const byNumber = (list: unknown): Map<unknown, DocumentTree> =>
  new Map(
    (Array.isArray(list) ? list : [])
      .filter(JsonUtils.isObject)
      .map((element: DocumentTree): [unknown, DocumentTree] => [
        ['ParcelId', 'Id', 'FieldId', 'StationId', 'Name']
          .map((key) => element[key])
          .find((id) => id !== undefined),
        element,
      ]),
  );
