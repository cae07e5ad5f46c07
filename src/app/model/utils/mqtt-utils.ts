export class MqttUtils {
  /** The name under which a topic's last message is kept: the topic without its wildcards. */
  static FormatTopicCacheName(topic = ''): string {
    return topic
      .replace(/\/[#+.*]\//g, '/')
      .replace(/\/#$/, '')
      .replace(/\/$/, '');
  }
}
