import { Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxActivityPhase } from '../enums/object-enums';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { firstAnswer } from '../utils/streams';
import { isCancelObject } from '../utils/types';
import { OxActivityService } from './activity-service';
import type { OxActivityHandler, OxActivityResult } from './activity-service';

/** Answers an activity with a value, a promise or a stream; a cancel object cancels. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type OxActivityFunction = (args: any) => unknown;

/** Builds and performs the activities of one named family; base of the named activity services. */
@Injectable({ providedIn: 'root' })
export class OxGenericActivityService extends OxServiceBase {
  /** The name taken when a call gives none. */
  readonly activityName: string = 'GenericActivity';

  constructor(
    sharedService: OxSharedService,
    protected readonly activityService: OxActivityService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxGenericActivityService', configKey: 'ox.activity' };
  }

  getActivityType(phaseOrId: string, activityName = this.activityName): string {
    return `${activityName}-${phaseOrId}`;
  }

  getActivityTypeName(phaseOrId?: string, activityName = this.activityName): string {
    return phaseOrId ? this.getActivityType(phaseOrId, activityName) : activityName;
  }

  createHandler(
    phaseOrId: string,
    answer: OxActivityFunction,
    id?: string,
    activityName?: string,
  ): OxActivityHandler {
    return {
      id,
      types: [this.getActivityType(phaseOrId, activityName)],
      handleActivity: ({ type, args, cancellable }) =>
        firstAnswer(answer(args)).pipe(
          map((result) => ({
            type,
            result,
            cancel: cancellable === true && isCancelObject(result),
          })),
        ),
    };
  }

  /** Registers a handler, in place of one already there, and returns its id. */
  registerHandler(
    phaseOrId: string,
    answer: OxActivityFunction,
    id?: string,
    activityName?: string,
  ): string {
    return this.activityService.registerHandler(
      this.createHandler(phaseOrId, answer, id, activityName),
    );
  }

  /** Registers a handler beside one already stored under the id, and returns its own id. */
  addAndRegisterHandler(
    phaseOrId: string,
    answer: OxActivityFunction,
    id?: string,
    activityName?: string,
  ): string {
    return this.activityService.addAndRegisterHandler(
      this.createHandler(phaseOrId, answer, id, activityName),
    );
  }

  createAndRegisterHandler(
    activityName: string,
    phaseOrId: string,
    answer: OxActivityFunction,
    id?: string,
  ): string {
    return this.registerHandler(phaseOrId, answer, id, activityName);
  }

  /** Removes one handler; without an id, every handler of everybody. */
  unregisterHandler(id?: string): void {
    this.activityService.unregister(id);
  }

  performActivity(
    args: unknown,
    phaseOrId: string,
    activityName?: string,
  ): Observable<OxActivityResult[]> {
    return this.activityService.performActivity({
      type: this.getActivityType(phaseOrId, activityName),
      args,
    });
  }

  /** What the first handler of an activity answers; undefined when there is none. */
  ask<T>(activityName: string, args: unknown): Observable<T | undefined> {
    return this.performActivity(args, OxActivityPhase.onActivity, activityName).pipe(
      map(([answer]) => answer?.result as T | undefined),
    );
  }

  performCancellableActivity(
    args: unknown,
    phaseOrId: string,
    activityName?: string,
  ): Observable<OxActivityResult[]> {
    return this.activityService.performCancellableActivity({
      type: this.getActivityType(phaseOrId, activityName),
      args,
      cancellable: true,
    });
  }

  activityCancelled(results: readonly OxActivityResult[] | null | undefined): boolean {
    return this.activityService.activityCancelled(results);
  }

  /** The results of a cancelled activity; none when it was not cancelled. */
  getCancelObjects(results: readonly OxActivityResult[] | null | undefined): unknown[] {
    return results && this.activityCancelled(results) ? results.map(({ result }) => result) : [];
  }
}
