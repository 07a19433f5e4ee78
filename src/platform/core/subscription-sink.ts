import { Subscription } from 'rxjs';

/** What a sink keeps: a stream subscription or a function that releases something. */
export type OxSinkItem = Subscription | (() => void);

const listenerPrefix = '$$keyFunc-';
let automaticKey = 0;

/**
 * Collects the subscriptions and release functions of one owner, to end them together or one by one
 * under a key. Adding under a key that is taken releases the former item first.
 */
export class OxSubscriptionSink {
  private readonly items = new Map<string, OxSinkItem>();

  get count(): number {
    return this.items.size;
  }

  set sink(item: OxSinkItem) {
    this.add(item);
  }

  set listen(release: () => void) {
    this.addListener(release);
  }

  add<T extends OxSinkItem>(item: T, key?: string): T {
    return this.keep(key || `$$key-${automaticKey++}`, item);
  }

  addByKey<T extends OxSinkItem>(key: string, item: T): T {
    return this.add(item, key);
  }

  addListener(release: () => void, key?: string): () => void {
    return this.keep(`${listenerPrefix}${key || automaticKey++}`, release);
  }

  get(key: string): OxSinkItem | undefined {
    return this.items.get(key);
  }

  getListener(key: string): OxSinkItem | undefined {
    return this.items.get(listenerPrefix + key);
  }

  /** Releases the item kept under the key, or all items. The sink can be used again afterwards. */
  unsubscribe(key?: string): void {
    for (const itemKey of key === undefined ? [...this.items.keys()] : [key]) {
      const item = this.items.get(itemKey);
      this.items.delete(itemKey);
      this.releaseItem(item);
    }
  }

  unsubscribeListeners(): void {
    for (const key of [...this.items.keys()]) {
      if (key.startsWith(listenerPrefix)) {
        this.unsubscribe(key);
      }
    }
  }

  releaseItem(item: unknown): void {
    if (item instanceof Subscription) {
      item.unsubscribe();
    } else if (typeof item === 'function') {
      item();
    }
  }

  private keep<T extends OxSinkItem>(key: string, item: T): T {
    this.unsubscribe(key);
    this.items.set(key, item);
    return item;
  }
}
