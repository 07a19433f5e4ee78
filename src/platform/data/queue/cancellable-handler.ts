import type { OxAnswer } from './answer';
import { whenAnswered } from './answer';

/** A handler that may refuse a proposed change by answering false. */
export interface OxCancellableHandlerEntry<T = unknown> {
  id: string;
  handler: (data: T, id: string, userData?: unknown) => OxAnswer;
  /** The handler takes part only where this says true. */
  filter?: (data: T, entry: OxCancellableHandlerEntry<T>) => boolean;
  /** Turns the proposal into what the handler is given. */
  handlerData?: (data: T, entry: OxCancellableHandlerEntry<T>) => T;
  userData?: unknown;
}

/** Told once whether a change may happen, and the id of the first handler that refused it. */
export type OxChangeCallback<T> = (data: T, accepted: boolean, cancelHandlerId: string) => void;

let generatedIds = 0;

/** Asks registered handlers, for each proposed change, whether it may happen. */
export class OxCancellableHandler<T = unknown> {
  private readonly entries = new Map<string, OxCancellableHandlerEntry<T>>();
  private readonly waiting: (() => void)[] = [];
  private busy = false;

  /** Queued, one change is decided after the other; otherwise each is decided at once. */
  constructor(private readonly queued = true) {}

  /** Registers a handler, in place of one with the same id, and returns its id. */
  onChange(
    handler: OxCancellableHandlerEntry<T>['handler'],
    id = `ox-cancellable-handler${++generatedIds}`,
    userData?: unknown,
    filter?: OxCancellableHandlerEntry<T>['filter'],
    handlerData?: OxCancellableHandlerEntry<T>['handlerData'],
  ): string {
    this.entries.set(id, { id, handler, userData, filter, handlerData });
    return id;
  }

  /** Removes one handler, or all without an id. */
  unregister(id?: string): void {
    if (id === undefined) {
      this.entries.clear();
    } else {
      this.entries.delete(id);
    }
  }

  getHandler(id: string): OxCancellableHandlerEntry<T> | undefined {
    return this.entries.get(id);
  }

  getAllHandlers(): OxCancellableHandlerEntry<T>[] {
    return [...this.entries.values()];
  }

  /** Asks the handlers about a change; when all answer at once, calls back before it returns. */
  invoke(data: T, callback: OxChangeCallback<T>): void {
    if (!this.queued) {
      this.askAll(data, callback);
      return;
    }
    this.waiting.push(() =>
      this.askAll(data, (...verdict) => {
        try {
          callback(...verdict);
        } finally {
          this.busy = false;
          this.askNext();
        }
      }),
    );
    this.askNext();
  }

  private askNext(): void {
    if (!this.busy && this.waiting.length) {
      this.busy = true;
      this.waiting.shift()!();
    }
  }

  private askAll(data: T, callback: OxChangeCallback<T>): void {
    const entries = this.getAllHandlers();
    const accepted = entries.map(() => true);
    let open = entries.length;
    const finish = () => {
      const refusing = entries[accepted.indexOf(false)];
      callback(data, !refusing, refusing?.id ?? '');
    };
    if (!open) {
      finish();
    }
    entries.forEach((entry, index) =>
      whenAnswered(
        () => ask(entry, data),
        (answer) => {
          accepted[index] = answer !== false;
          if (--open === 0) {
            finish();
          }
        },
      ),
    );
  }
}

/** The handler's answer; nothing where its filter leaves it out. */
function ask<T>(entry: OxCancellableHandlerEntry<T>, data: T): OxAnswer {
  const { id, handler, userData, filter, handlerData } = entry;
  return !filter || filter(data, entry)
    ? handler(handlerData?.(data, entry) ?? data, id, userData)
    : undefined;
}
