import { Subscription } from 'rxjs';
import { OxGenericActivityId } from './activities/generic-activity-id';
import type { OxGenericActivityService } from './activities/generic-activity-service';
import { OxActivityPhase } from './enums/object-enums';
import type { OxEventService } from './event-service';
import { OxEvents } from './events';

export enum OxUIThreadType {
  MultiRowMod = 'MultiRowMod',
  ProcessingRest = 'ProcessingRest',
}

/** A long operation on a data view, as the application announces it. */
export interface OxUIThreadOptions {
  type: OxUIThreadType;
  /** The id of the data view. */
  dv?: string;
  data?: Record<string, unknown>;
}

export interface OxUIThreadCallbacks {
  /** Decides whether the thread concerns the owner. */
  onStart(options: OxUIThreadOptions): boolean;
  onEnd(options: OxUIThreadOptions): void;
}

/**
 * Follows the long operations that the application announces, so that a component can hold back its
 * reactions meanwhile and catch up once at the end.
 */
export class OxUIThreadHandler {
  /** The thread that is active. */
  threadOptions?: OxUIThreadOptions;
  /** Whether the owner held something back. Still true while it is told of the end. */
  hasChanges = false;
  data: Record<string, unknown> = {};
  private readonly activityHandlers: string[];
  private readonly events = new Subscription();

  constructor(
    private readonly activities: OxGenericActivityService,
    eventService: OxEventService,
    private readonly callbacks: OxUIThreadCallbacks,
  ) {
    const start = (options: OxUIThreadOptions) => this.start(options);
    const end = (options: OxUIThreadOptions) => this.end(options);
    const { StartUIThread, EndUIThread } = OxGenericActivityId;
    const { onActivity } = OxActivityPhase;
    this.activityHandlers = [
      activities.registerHandler(onActivity, start, undefined, StartUIThread),
      activities.registerHandler(onActivity, end, undefined, EndUIThread),
    ];
    this.events.add(eventService.on<OxUIThreadOptions>(OxEvents.OxUIThreadStart).subscribe(start));
    this.events.add(eventService.on<OxUIThreadOptions>(OxEvents.OxUIThreadEnd).subscribe(end));
  }

  get isActive(): boolean {
    return !!this.threadOptions;
  }

  destroy(): void {
    this.activityHandlers.forEach((id) => this.activities.unregisterHandler(id));
    this.events.unsubscribe();
  }

  private start(options: OxUIThreadOptions): void {
    if (this.callbacks.onStart(options)) {
      this.hasChanges = false;
      this.threadOptions = options;
    }
  }

  private end(options: OxUIThreadOptions): void {
    if (options && options === this.threadOptions) {
      this.threadOptions = undefined;
      this.callbacks.onEnd({ ...options });
      this.hasChanges = false;
    }
  }
}
