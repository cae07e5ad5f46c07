import {
  type ConfigData,
  copyTree,
  type DocumentTree,
  isSafeKey,
  JsonUtils,
  type RobotType,
} from '@app/model';
import {
  BuildConfigurationChanges,
  type ChangeLogger,
  type ConfigurationChange,
  type ConfigurationChanges,
  isWatched,
  pathOf,
} from './changes';
import { changesInWords } from './changes-in-words';
import { userParameters } from './document/nodes';
import { weeksOf, withoutShare } from './save';
import { repairedWeek } from './schedule/whole-week';
import { isUndone } from './undone';

/** A document as it is to be stored, and the one that changes are computed against. */
type Stored = Pick<ConfigData, 'InitialData' | 'Data'>;

/**
 * What is known of the robot's own copy while a document is edited here: it may have what was sent and not seen to
 * arrive, and others may have changed it. Whether the cloud or the direct link leads there makes no difference.
 */
export class OtherCopy {
  private underWay: DocumentTree[] = [];
  /** Sent from here before the document was read. */
  private late: DocumentTree[] = [];
  /** What others have stored and the user has agreed to replace. */
  private agreed: ConfigurationChanges = new Map();

  constructor(private readonly robotType: RobotType) {}

  /**
   * From now on the robot may have this one, whatever becomes of the request. With it goes what the user has agreed to:
   * somebody who stores the same once more wants it back.
   */
  send(document: DocumentTree): void {
    this.underWay.push(document);
    this.agreed.clear();
  }

  /** The robot certainly hasn't got it. */
  refuse(document: DocumentTree): void {
    this.underWay = this.underWay.filter((sent) => sent !== document);
  }

  /** It was sent from here, and the robot may have got it. */
  mayHave(document: DocumentTree): boolean {
    return this.underWay.some((sent) => JsonUtils.hasSameValues(sent, document).isSame);
  }

  /** It was sent from here before the document was read: no edit of this one, but nobody else's change either. */
  mayStillGet(document: DocumentTree): void {
    this.late.push(document);
  }

  accept(): void {
    this.underWay = [];
    this.late = [];
    this.agreed.clear();
  }

  /** The user was asked about these and lets them be replaced: each is news again only when its value changes again. */
  agreeTo(changes: ConfigurationChanges): void {
    for (const [key, change] of changes) this.agreed.set(key, change);
  }

  /** The user keeps what others have stored. The next time he is asked about all of it. */
  disagree(): void {
    this.agreed.clear();
  }

  /** What the robot may lack of a document. To put back what was sent is a change, too. */
  lacks({ InitialData, Data }: Stored): ConfigurationChanges {
    const possible = [InitialData, ...this.underWay];
    return new Map(possible.flatMap((known) => [...this.between(known, Data)]));
  }

  /** What somebody has edited of it in words, one line for each thing. */
  lacksInWords({ InitialData, Data }: Stored, config: ConfigData, logger?: ChangeLogger): string[] {
    const possible = [InitialData, ...this.underWay];
    const lines = possible.flatMap((known) =>
      changesInWords(withoutRepairs(this.between(known, Data, logger), known), known, config),
    );
    return [...new Set(lines)];
  }

  /**
   * What somebody else has stored since the document was read, and would lose when this one is: of everything that the
   * new document holds, or only of what is changed by it. `present` is what the robot has by now. What the user has
   * agreed to isn't named again.
   */
  othersChanges(
    present: DocumentTree,
    document: Stored,
    { isWhole }: { isWhole: boolean },
  ): ConfigurationChanges {
    const theirs = this.between(document.InitialData, present);
    // Of a document that was sent from here, the robot may have all.
    const conditions = [
      ...[...this.underWay, ...this.late].map((sent) => this.between(sent, present)),
      this.between(present, document.Data),
      ...(isWhole ? [] : [this.lacks(document)]),
    ];
    const lost = [...theirs].filter(([key]) => conditions.every((changes) => changes.has(key)));
    return new Map(lost.flatMap(([key, change]) => this.sinceAgreed(key, change)));
  }

  private sinceAgreed(key: string, change: ConfigurationChange): [string, ConfigurationChange][] {
    const agreed = this.agreed.get(key);
    if (!agreed) return [[key, change]];
    const isKnown = JSON.stringify(agreed.node) === JSON.stringify(change.node);
    return isKnown ? [] : [[key, { ...change, shown: agreed.node }]];
  }

  /** Whether the robot has all of these changes, to the letter. */
  hasArrived(changes: ConfigurationChanges, present: DocumentTree, sent: DocumentTree): boolean {
    const missing = this.between(present, sent);
    return ![...changes.keys()].some((key) => missing.has(key));
  }

  /** Somebody else has saved at the same moment, and an edit that was sent is no longer in what the robot has now. */
  hasLost(present: DocumentTree, { InitialData, Data }: Stored): boolean {
    return [...this.between(InitialData, Data).keys()].some((key) => {
      const [before, edited, now] = [InitialData, Data, present].map((document) =>
        JsonUtils.getNodeFromPath(document, pathOf(key)),
      );
      // Somebody else's, since robots keep a name as they get it.
      const isOtherName = key.endsWith('/RobotName') && String(now) !== String(edited);
      return isOtherName || isUndone(before, edited, now);
    });
  }

  /**
   * The document to be sent, and what it is compared with, as if it had been read just now. What nobody can edit here
   * stays as the robot has it by now. So does what has come since, like a first no-go zone: nobody is asked about it.
   */
  withTheRest(present: DocumentTree, document: Stored): Stored {
    const copy = (tree: DocumentTree) => copyTree(tree, { sharesBorders: true }) as DocumentTree;
    const [InitialData, Data] = [copy(document.InitialData), copy(document.Data)];
    const keep = (now: DocumentTree, before: DocumentTree, after: DocumentTree, path: string) => {
      for (const key of Object.keys(now).filter(isSafeKey)) {
        const [there, old, mine] = [now[key], before[key], after[key]];
        const isNew = old === undefined && mine === undefined;
        if (isWatched(path + key) && !isNew) continue;
        if ([there, old, mine].every(JsonUtils.isObject)) keep(there, old, mine, `${path}${key}.`);
        else if (JSON.stringify(old) === JSON.stringify(mine)) before[key] = after[key] = there;
      }
    };
    keep(present, InitialData, Data, '');
    const hadZones = !!userParameters(document.Data).GpsDefinedZones;
    if (!hadZones) settleZones(present, { InitialData, Data });
    return { InitialData, Data };
  }

  private between(
    before: DocumentTree,
    after: DocumentTree,
    logger?: ChangeLogger,
  ): ConfigurationChanges {
    return BuildConfigurationChanges(before, after, this.robotType, logger);
  }
}

/** A week is repaired whenever it is stored: nobody has edited that. */
function withoutRepairs(changes: ConfigurationChanges, before: DocumentTree): ConfigurationChanges {
  const key = 'Navigation/UserParameters/Schedule';
  const change = changes.get(key);
  if (!change) return changes;
  const shown = repairedWeek(before);
  if (JsonUtils.hasSameValues(shown, change.node).isSame) changes.delete(key);
  else change.shown = shown;
  return changes;
}

/** The areas that were known share all of the work: zones that have just come bring their weeks, but get no share. */
function settleZones(present: DocumentTree, { InitialData, Data }: Stored): void {
  const [known, user] = [userParameters(InitialData), userParameters(Data)];
  const zones = user.GpsDefinedZones;
  if (!zones) return;
  user.GpsDefinedZones = withoutShare(zones);
  for (const { Schedule } of [known, user])
    Schedule?.ParcelSchedules?.push(...weeksOf(zones, userParameters(present)));
}
