import { BehaviorSubject } from 'rxjs';
import { isSafeKey, JsonUtils, MqttUtils } from '@app/model';

/** One subscription or request. */
export interface MqttRequest {
  /** Without prefix and client id. */
  requestTopic: string;
  /** A subscription has none. */
  requestBody?: unknown;
  gzip?: boolean;
  /** Of a topic with "#": what must have arrived before anything is told. An empty list asks for nothing. */
  requiredCacheItems?: string[];
  /** What has arrived so far of the required items. */
  responseBody?: Record<string, unknown>;
}

export interface CachedTopic {
  /** Holds the last value; null before the first. */
  observable: BehaviorSubject<unknown>;
  wrapper: MqttRequest;
}

/** The last word on each topic that somebody has asked about, by the topic's name without its wildcard. */
export class TopicCache extends Map<string, CachedTopic> {
  /**
   * True only while the streams tell what the robot has just said. What the broker had kept is old, and so is what a
   * stream hands over to whoever comes later.
   */
  isNews = false;

  /** The stream of the topic, which stays the same however often it is asked for. */
  open(request: MqttRequest): BehaviorSubject<unknown> {
    const name = MqttUtils.FormatTopicCacheName(request.requestTopic);
    const observable = this.get(name)?.observable ?? new BehaviorSubject<unknown>(null);
    this.set(name, { observable, wrapper: request });
    return observable;
  }

  /** Tells who listens that nothing more will come. */
  close(topic: string): boolean {
    const name = MqttUtils.FormatTopicCacheName(topic);
    this.get(name)?.observable.complete();
    return this.delete(name);
  }

  receive(name: string, value: unknown, isKept = false): void {
    this.isNews = !isKept;
    try {
      this.tell(name, value);
    } finally {
      this.isNews = false;
    }
  }

  private tell(name: string, value: unknown): void {
    const exact = this.get(name);
    if (exact) return exact.observable.next(value);

    const levels = name.split('/');
    for (let count = 1; count < levels.length; count++) {
      const entry = this.get(levels.slice(0, count).join('/'));
      if (entry?.wrapper.requestTopic.endsWith('/#')) {
        return gather(entry, levels.slice(count), value);
      }
    }
  }
}

/** One record grows with each message, and is told anew each time. */
function gather({ observable, wrapper }: CachedTopic, path: string[], value: unknown): void {
  // Names that come over the air must not reach what all objects share.
  if (!path.every(isSafeKey)) return;
  const required = wrapper.requiredCacheItems ?? [];
  if (required.length) {
    if (!required.includes(path[0])) return;
    const body = (wrapper.responseBody ??= newRecord());
    JsonUtils.upsertNode(body, value, path.join('/'), '/');
    if (required.every((item) => item in body)) observable.next(body);
  } else {
    const record = observable.value ?? newRecord();
    observable.next(JsonUtils.upsertNode(record, value, path.join('/'), '/'));
  }
}

const newRecord = () => Object.create(null) as Record<string, unknown>;
