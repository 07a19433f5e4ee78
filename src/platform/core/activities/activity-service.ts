import { Injectable } from '@angular/core';
import { AsyncSubject, catchError, defaultIfEmpty, defer, forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxLogService } from '../log/log-service';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { isCancelObject, isNullOrUndefinedOrEmpty } from '../utils/types';

/** A moment at which handlers may have a say. */
export interface OxActivity {
  type: string;
  // Each activity has arguments of its own.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  args?: any;
  cancellable?: boolean;
}

export interface OxActivityResult {
  /** Whether the handler cancelled a cancellable activity. */
  cancel: boolean;
  type: string;
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  result: any;
}

export interface OxActivityHandler {
  id?: string;
  /** The activity types that it answers. */
  types: string[];
  /** Delivers one result and completes. */
  handleActivity(activity: OxActivity): Observable<OxActivityResult>;
}

/** Keeps the handlers of activities and performs activities. */
@Injectable({ providedIn: 'root' })
export class OxActivityService extends OxServiceBase {
  private static idCounter = 0;
  private readonly handlers = new Map<string, OxActivityHandler>();

  constructor(
    sharedService: OxSharedService,
    private readonly logService: OxLogService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxActivityService', configKey: 'ox.activity' };
  }

  /** Stores a handler under its id, in place of one already there, and returns the id. */
  registerHandler(handler: OxActivityHandler): string {
    handler.id ||= `ox-activity${++OxActivityService.idCounter}`;
    this.handlers.set(handler.id, handler);
    return handler.id;
  }

  /** Like `registerHandler`, but beside a handler already stored under the id. */
  addAndRegisterHandler(handler: OxActivityHandler): string {
    if (!handler.id || !this.handlers.has(handler.id)) {
      return this.registerHandler(handler);
    }
    const key = `${handler.id}${++OxActivityService.idCounter}`;
    this.handlers.set(key, handler);
    return key;
  }

  registerHandlers(handlers: readonly OxActivityHandler[]): void {
    handlers.forEach((handler) => this.registerHandler(handler));
  }

  /** Removes one handler; without an id, every handler of everybody. */
  unregister(id?: string): void {
    if (id === undefined || id === null) {
      this.handlers.clear();
    } else {
      this.handlers.delete(id);
    }
  }

  /**
   * Calls the handlers of the activity's type and delivers all their results together, within this
   * call when none of them answers late. A handler that fails or ends without an answer is left out.
   */
  performActivity(activity: OxActivity): Observable<OxActivityResult[]> {
    activity.cancellable ??= false;
    const answers = [...this.handlers.values()]
      .filter((handler) => handler.types.includes(activity.type))
      .map((handler) => this.ask(handler, activity));
    // The handlers run once, however many listen to the results.
    const results = new AsyncSubject<OxActivityResult[]>();
    forkJoin(answers)
      .pipe(
        defaultIfEmpty([]),
        map((lists) => lists.flat()),
      )
      .subscribe(results);
    return results.asObservable();
  }

  /** Performs the activity; once a handler cancelled it, only cancelling results are delivered. */
  performCancellableActivity(activity: OxActivity): Observable<OxActivityResult[]> {
    activity.cancellable ??= true;
    return this.performActivity(activity).pipe(
      map((results) => {
        const cancelling = activity.cancellable ? results.filter(({ cancel }) => cancel) : [];
        return cancelling.length > 0 ? cancelling : results;
      }),
    );
  }

  createActivityResult(activity: OxActivity, answer?: unknown): OxActivityResult {
    return {
      cancel: isCancelObject(answer),
      type: activity.type,
      result: isNullOrUndefinedOrEmpty(answer) ? activity.args : answer,
    };
  }

  createActivityResultObserver(
    activity: OxActivity,
    answer?: unknown,
  ): Observable<OxActivityResult> {
    return of(this.createActivityResult(activity, answer));
  }

  /** Whether the first result is a cancel object. */
  activityCancelled(results: readonly OxActivityResult[] | null | undefined): boolean {
    return isCancelObject(results?.[0]?.result);
  }

  /** The handler's result in a list, which stays empty when there is none. */
  private ask(handler: OxActivityHandler, activity: OxActivity): Observable<OxActivityResult[]> {
    return defer(() => handler.handleActivity(activity)).pipe(
      map((result) => [result]),
      catchError((error: unknown) => {
        this.logService.error(`A handler of the activity "${activity.type}" failed.`, error);
        return of([]);
      }),
      defaultIfEmpty([]),
    );
  }
}
