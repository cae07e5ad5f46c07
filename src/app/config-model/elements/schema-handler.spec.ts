/*
 * Runs the schema handler over sample configurations and compares the rows, footprint, sizes and
 * toasts that come out. The handler fills its lists from a timer, so the tests use fake timers,
 * and `prepare` starts a pass and then moves the clock on until it has ended. The last test needs
 * no configuration: it builds two boxes by hand and checks the line that a Connection draws
 * between them.
 */
import { type ConfigData, type StationRecord, VisualElementType } from '@app/model';
import { listenForToasts, load } from '../testing/loaded';
import { boxOf, type SchemaHandler } from './schema-handler';
import { Connection, VisualElement } from './visual-element';

/**
 * Writes each box as depth, name and type. A field goes by the name of its first parcel, other
 * records by `_name` or `Name`, and a record with none of these reads "station".
 */
const rows = ({ visualElementsSorted }: SchemaHandler) =>
  visualElementsSorted.map(({ DepthLevel, Content, Type }) => {
    const record = Content as { _name?: string; Name?: string; Parcels?: { _name: string }[] };
    const name = record.Parcels?.[0]?._name ?? record._name ?? record.Name ?? 'station';
    return `${DepthLevel} ${name} ${VisualElementType[Type]}`;
  });

describe('the list of elements', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  function prepare(schema: SchemaHandler, config: ConfigData, sortMode = true) {
    const done = vi.fn();
    schema.PrepareSchema(config, done, sortMode);
    // The handler waits 10 ms before it links and sorts; with less, `done` would not have been
    // called and the sorted list would still be empty.
    vi.advanceTimersByTime(10);
    return done;
  }

  it('puts children below their parents, each element once', () => {
    const { handler, config } = load('Vantile');
    const schema = handler.GetSchemaHandler();
    // Taken before the first pass, so that the later `toBe` shows that the same array is emptied
    // and filled again.
    const list = schema.visualElementsSorted;
    expect(prepare(schema, config)).toHaveBeenCalledExactlyOnceWith(true);
    expect(rows(schema)).toEqual([
      '1 station Station',
      '2 North Parcel',
      '3 Goal area GPSDZone',
      '3 South Parcel',
      '2 Ring MowedLoop',
      '1 Training field GPSDZone',
      '2 Training goal GPSDZone',
      '1 Floodlight mast GPSDNoGoZone',
      '1 Flower bed GPSDNoGoZone',
      '1 To the training field DefinedPath',
    ]);
    // The footprint also holds links that the depths do not show: F1-GDZ2 is there although the
    // training field stands at depth 1.
    expect(schema.Footprint).toBe('F1-F2;F1-GDZ1;F1-GDZ2;F1-L1;GDZ2-GDZ3;MS1-F1;MS1-L1');

    const first = boxOf(config.Stations[0]);
    prepare(schema, config);
    expect(schema.visualElementsSorted).toBe(list);
    // A new pass makes new boxes but counts from 1 again, so the station has another box with the
    // same Id.
    expect(boxOf(config.Stations[0])).not.toBe(first);
    expect(boxOf(config.Stations[0])?.Id).toBe(1);
  });

  it('measures boxes that a page shows', () => {
    const { handler, config } = load('Kt500');
    const schema = handler.GetSchemaHandler();
    // Only the first box has a view on this page; the other two find null and keep their size of
    // 0.
    const page = {
      getElementById: (id: string): Element | null =>
        id === 've_content_1' ? ({ clientWidth: 100, clientHeight: 50 } as Element) : null,
    };
    schema.PrepareSchema(config, () => {}, true, page);
    vi.advanceTimersByTime(10);
    expect(schema.visualElements.map(({ Width, Height }) => [Width, Height])).toEqual([
      [100, 50],
      [0, 0],
      [0, 0],
    ]);
  });

  it('never lists busy loops, and tells of a loop around nothing', () => {
    const { handler, config } = load('Retrivo');
    const toasts = listenForToasts();
    config.Fields.push({ FieldId: 9, ParcelsId: [55] });
    handler.ProcessData(config);
    const schema = handler.GetSchemaHandler();
    prepare(schema, config);
    expect(rows(schema)).toEqual([
      '1 station Station',
      '2 Up to 100 m Parcel',
      '3 Target greens GPSDZone',
      '1 Bunker GPSDNoGoZone',
    ]);
    expect(toasts.map(({ Message }) => Message)).toEqual([
      'Missing Parcel Id 55 from configuration Parcels!',
    ]);
  });

  it('places the boxes of a diagram where a layout has them', () => {
    const { handler, config } = load('Kt500');
    const schema = handler.GetSchemaHandler();
    expect(prepare(schema, config, false)).toHaveBeenCalledWith(false);
    // Each box gets its index as X, so the first one stands at 0, which has to count as a place
    // too.
    const places = schema.GetModel().Data.map(({ Id }, index) => [Id, { X: index, Y: 7 }] as const);
    // The second pass gives the same footprint, and so finds the layout under the same hash.
    schema.Models.set(schema.FootprintHash, new Map(places));
    expect(prepare(schema, config, false)).toHaveBeenCalledWith(true);
    expect(schema.GetModel().Data[1]).toEqual({ Id: 'F1', X: 1, Y: 7 });
  });

  // Boxes are 100 wide and 50 high. From [0, 0] to [200, 100] the second box starts right of 100
  // and below 50, so the line goes from the right side (100, 25) to the top (250, 100). At [200,
  // 20] it is not fully below, and the line ends at its left side (200, 45).
  it.each([
    [
      [0, 0],
      [200, 100],
      [100, 25, 250, 100],
    ],
    [
      [0, 0],
      [200, 20],
      [100, 25, 200, 45],
    ],
    [
      [0, 0],
      [50, 100],
      [50, 50, 100, 100],
    ],
    [
      [200, 100],
      [0, 0],
      [250, 100, 100, 25],
    ],
    [
      [200, 0],
      [0, 100],
      [200, 25, 50, 100],
    ],
  ])('draws the line from %j to %j between the nearest sides', (from, to, line) => {
    // The size is set after construction because a box starts with 0 by 0, which would put all its
    // anchors on one point.
    const box = ([x, y]: number[]) =>
      Object.assign(new VisualElement(x, y, VisualElementType.Station, {} as StationRecord), {
        Width: 100,
        Height: 50,
      });
    const { X1, Y1, X2, Y2 } = new Connection(box(from), box(to));
    expect([X1, Y1, X2, Y2]).toEqual(line);
  });
});
