import {
  type DefinedPath,
  type FieldRecord,
  type GPSDefinedZone,
  type GPSNoGoZone,
  type StationRecord,
  type VisualElementType,
} from '@app/model';

export type ElementRecord =
  StationRecord | FieldRecord | GPSDefinedZone | GPSNoGoZone | DefinedPath;

/** Finds the view of a box on the page, where a page draws boxes. */
export interface ViewLookup {
  getElementById(id: string): Pick<Element, 'clientWidth' | 'clientHeight'> | null | undefined;
}

/** The box of one element, in the list of the configurator or in a diagram. */
export class VisualElement {
  /** The last id given; each pass over a configuration counts anew. */
  static nextId = 0;

  readonly Id = ++VisualElement.nextId;
  Width = 0;
  Height = 0;
  Childs: VisualElement[] = [];
  IsSelected = false;
  /** 1 at the top; only boxes in the sorted list have it. */
  declare DepthLevel?: number;

  constructor(
    public X: number,
    public Y: number,
    public Type: VisualElementType,
    public Content: ElementRecord,
    readonly ps?: ViewLookup,
  ) {}

  get CentroidX(): number {
    return this.X + this.Width / 2;
  }
  get CentroidY(): number {
    return this.Y + this.Height / 2;
  }
  get TopAnchorX(): number {
    return this.CentroidX;
  }
  get TopAnchorY(): number {
    return this.Y;
  }
  get BottomAnchorX(): number {
    return this.CentroidX;
  }
  get BottomAnchorY(): number {
    return this.Y + this.Height;
  }
  get LeftAnchorX(): number {
    return this.X;
  }
  get LeftAnchorY(): number {
    return this.CentroidY;
  }
  get RightAnchorX(): number {
    return this.X + this.Width;
  }
  get RightAnchorY(): number {
    return this.CentroidY;
  }

  /** Takes the size of the view that shows the box; without one the size stays. */
  FitContentSize(): void {
    try {
      const view = this.ps?.getElementById(`ve_content_${this.Id}`);
      if (!view) return;
      this.Width = view.clientWidth;
      this.Height = view.clientHeight;
    } catch {
      // A page that is just going away has no views to measure.
    }
  }

  Refresh(): void {
    this.FitContentSize();
  }
}

/** A line between two boxes, from side to side. */
export class Connection {
  X1 = 0;
  Y1 = 0;
  X2 = 0;
  Y2 = 0;

  constructor(
    public Element1: VisualElement,
    public Element2: VisualElement,
    /** It leads from the parent of a GPS zone to the zone. */
    public IsChild = false,
  ) {
    this.Refresh();
  }

  Refresh(): void {
    const [one, two] = [this.Element1, this.Element2];
    const [start, end] = this.sides();
    this.X1 = one[`${start}AnchorX`];
    this.Y1 = one[`${start}AnchorY`];
    this.X2 = two[`${end}AnchorX`];
    this.Y2 = two[`${end}AnchorY`];
  }

  private sides(): [Side, Side] {
    const [one, two] = [this.Element1, this.Element2];
    const toRight = two.CentroidX > one.CentroidX;
    const down = two.CentroidY > one.CentroidY;
    const isApart = toRight
      ? two.LeftAnchorX > one.RightAnchorX
      : one.LeftAnchorX > two.RightAnchorX;
    if (!isApart) return down ? ['Bottom', 'Top'] : ['Top', 'Bottom'];

    const [near, far]: [Side, Side] = toRight ? ['Right', 'Left'] : ['Left', 'Right'];
    if (down) return two.TopAnchorY > one.BottomAnchorY ? [near, 'Top'] : [near, far];
    const isAbove = toRight
      ? two.BottomAnchorY <= one.TopAnchorY
      : two.BottomAnchorY < one.TopAnchorY;
    return isAbove ? ['Top', far] : [near, far];
  }
}

type Side = 'Top' | 'Bottom' | 'Left' | 'Right';
