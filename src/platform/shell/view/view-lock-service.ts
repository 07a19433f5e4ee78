import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { defer, finalize, forkJoin, from, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxDialogButtons } from '@platform/core/enums/dialog-enums';
import { OxEvents } from '@platform/core/events';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxViewLockPort } from '@platform/core/ports/view-lock-port';
import { OxPendingActions } from './pending-actions';
import { OxViewLockStrings } from './view-lock-strings';
import { OxViewLockTarget, mainViewId } from './view-lock-target';
import type { OxViewLockStatus } from './view-lock-target';

interface OxViewLockServiceModel extends OxModel {
  /** Whether views stay usable while work runs. */
  enableUIDuringEvents?: boolean;
  overlayColor: string;
  indicatorColor: string;
  /** How long the main view is locked before the indicator shows, in milliseconds. */
  indicatorDelay: number;
  /** How long a lock may last before the user is asked, in milliseconds. */
  fallbackTimeout: number;
  disableFallbackMechanism: boolean;
}

/** One piece of work among several that run together. */
export interface OxViewLockWork<T> {
  obsToRun: Observable<T>;
  /** Whether this one runs without a lock. */
  disableViewLock?: boolean;
}

/**
 * Locks the view that running work belongs to: the slide-out panel on top, or the main view while
 * no panel is open. A locked view swallows clicks and keys and asks before it is left.
 */
@Injectable({ providedIn: 'root' })
export class OxViewLockService
  extends OxServiceBase<OxViewLockServiceModel>
  implements OxViewLockPort
{
  /** Switches everything off, the question before a route change included. */
  disableUILockingFeature = false;
  /** The screen's own choice; when set, it decides. */
  disableLockingForView?: boolean;
  readonly mainView = new OxViewLockTarget(mainViewId);
  /** The open panels, the top one first. */
  private readonly panels: OxViewLockTarget[] = [];
  private readonly pendingActions = new OxPendingActions();

  constructor(
    sharedService: OxSharedService,
    private readonly log: OxLogService,
    private readonly dialogs: OxDialogService,
    private readonly router: Router,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxViewLockServiceModel {
    return {
      objectName: 'OxViewLockService',
      configKey: 'ox.viewlock',
      enableUIDuringEvents: undefined,
      overlayColor: 'initial',
      indicatorColor: 'initial',
      indicatorDelay: 1000,
      fallbackTimeout: 290_000,
      disableFallbackMechanism: false,
    };
  }

  // Switches

  get isDisabled(): boolean {
    return this.model.enableUIDuringEvents ?? false;
  }

  /** Counts only while the configuration says nothing. */
  set isDisabled(isDisabled: boolean) {
    this.model.enableUIDuringEvents ??= isDisabled;
  }

  get isLockingDisabled(): boolean {
    return this.disableUILockingFeature || (this.disableLockingForView ?? this.isDisabled);
  }

  // Targets

  /** What work that starts now locks. */
  get currentTarget(): OxViewLockTarget {
    return this.panels[0] ?? this.mainView;
  }

  get slidingPanelOpen(): boolean {
    return this.panels.length > 0;
  }

  /** The instance id of the top panel. */
  get topOpenSlidingPanel(): string | undefined {
    return this.panels[0]?.id;
  }

  /** Makes a panel the current target; work that still holds its lock locks it again. */
  addPanel(panel: OxViewLockTarget): void {
    if (!this.panels.includes(panel)) {
      this.panels.unshift(panel);
      this.pendingActions.clear();
      if (panel.isHeld) {
        this.switchLock(panel, true);
      }
    }
  }

  /** A panel that closes is no target any more. */
  removePanel(panel: OxViewLockTarget): void {
    const index = this.panels.indexOf(panel);
    if (index >= 0) {
      if (panel.isLocked) {
        this.switchLock(panel, false);
      }
      this.panels.splice(index, 1);
    }
  }

  getCurrentLockStatus(): OxViewLockStatus {
    return this.currentTarget.status;
  }

  // Locking

  /** The work, locking the current target while it runs. */
  executeWithViewLock<T>(work: Observable<T>): Observable<T> {
    return this.isLockingDisabled ? work : this.lockWhileRunning(work, this.currentTarget);
  }

  /** Runs several pieces of work and delivers their last values together. */
  forkJoinWithViewLock<T>(works: readonly OxViewLockWork<T>[]): Observable<T[]> {
    const target = this.currentTarget;
    return forkJoin(
      works.map(({ obsToRun, disableViewLock }) =>
        this.disableUILockingFeature || disableViewLock
          ? obsToRun
          : this.lockWhileRunning(obsToRun, target),
      ),
    );
  }

  private lockWhileRunning<T>(work: Observable<T>, target: OxViewLockTarget): Observable<T> {
    return defer(() => {
      const release = this.hold(target);
      return work.pipe(finalize(release));
    });
  }

  private hold(target: OxViewLockTarget): () => void {
    const holder = {};
    const lock = () => {
      if (target.isHeld && !target.status.lockOn) {
        this.switchLock(target, true);
      }
    };
    target.addHolder(holder);
    if (target.isMainView) {
      lock();
    } else {
      setTimeout(lock);
    }
    return () => {
      if (target.removeHolder(holder)) {
        // Work that follows at once keeps the lock, so that the overlay doesn't flicker.
        setTimeout(() => !target.isHeld && target.status.lockOn && this.switchLock(target, false));
      }
    };
  }

  private switchLock(target: OxViewLockTarget, isOn: boolean): void {
    const { id, isMainView, status } = target;
    if (!isMainView && !this.panels.includes(target)) {
      status.lockOn = isOn;
      this.log.debug(
        `ViewLock: Could not find sliding panel to toggle view lock ${id}, lockStatus: ${isOn}`,
      );
      return;
    }
    target.switch(isOn, isMainView ? this.model.indicatorDelay : 0);
    this.log.info(
      `ViewLock: Toggled view lock on ${isMainView ? 'main view' : `sliding panel ${id}`}, lockStatus: ${isOn}`,
    );
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxUILockChanged, status);
    if (isOn) {
      this.pendingActions.lockStarted();
    } else {
      this.pendingActions.lockEnded(this.router.url);
    }
  }

  // What overlays show

  /** The lock of the current target at this moment. */
  get onShowViewLockChange(): Observable<boolean> {
    return this.lockChangesOf(this.currentTarget);
  }

  get onShowViewLockIndicatorChange(): Observable<boolean> {
    return this.indicatorChangesOf(this.currentTarget);
  }

  lockChangesOf(target: OxViewLockTarget): Observable<boolean> {
    return this.isLockingDisabled ? of(false) : target.lockChanges;
  }

  indicatorChangesOf(target: OxViewLockTarget): Observable<boolean> {
    return this.isLockingDisabled ? of(false) : target.indicatorChanges;
  }

  /** Whether the given panel is locked; without an id, whether the current target is. */
  isViewLockingInProgress(panelId?: string): boolean {
    const target =
      panelId && this.slidingPanelOpen
        ? this.panels.find(({ id }) => id === panelId)
        : this.currentTarget;
    return target?.isLocked ?? false;
  }

  /** Stops an event that would reach a locked view, and tells so. */
  preventEventIfLockInProgress(event: unknown): boolean {
    if (this.isLockingDisabled || !event || !this.isViewLockingInProgress() || isInDialog(event)) {
      return false;
    }
    const stoppable = event as Partial<Event>;
    stoppable.preventDefault?.();
    stoppable.stopPropagation?.();
    return true;
  }

  // Ending locks

  /** Asks the user before a locked view is left; a yes ends all locks. */
  handleRouteChange(): Observable<boolean> {
    return defer(() => {
      const question =
        this.getCurrentLockStatus().lockOn &&
        this.dialogs.warning({
          message: OxViewLockStrings.confirmRouteChange,
          buttons: OxDialogButtons.YesNo,
        });
      const answer = question
        ? from(question.promise).pipe(map(({ action }) => action.id === 'default'))
        : of(true);
      return answer.pipe(tap((mayLeave) => mayLeave && this.closeAllViewLocks()));
    });
  }

  /** Ends the locks of a screen that is left; the presses that they swallowed are forgotten. */
  closeAllViewLocks(): void {
    this.pendingActions.clear();
    [...this.panels, this.mainView].forEach((target) => this.unlock(target));
  }

  /** Frees the lock on top. */
  stopLastViewLock(): void {
    this.unlock(this.currentTarget);
  }

  /** Frees a target for the user, whatever still runs; the end of that work changes nothing. */
  unlock(target: OxViewLockTarget): void {
    target.removeAllHolders();
    if (target.isLocked || target.status.lockOn) {
      this.switchLock(target, false);
    }
  }

  /** Whether the user is to be asked about the lock of a panel, or without an id of the main view. */
  shouldShowFallbackPanel(panelId?: string): boolean {
    const [panel] = this.panels;
    return panel ? panel.isIndicating && panel.id === panelId : !!this.mainView.status.lockOn;
  }

  /** Mirrors the lock of the application that is framed in the top panel. */
  updateViewLockStatusForIFrameSlidingPanel(
    panelId: string,
    status: Pick<OxViewLockStatus, 'lockOn'>,
  ): void {
    if (this.slidingPanelOpen && this.topOpenSlidingPanel === panelId) {
      this.currentTarget.mirror(!!status.lockOn);
    }
  }

  // Presses that a lock swallowed

  /** Notes a press, to be repeated when a lock swallows it. */
  addTriggeredAction(actionId: string, onAfterViewLock: () => void): void {
    this.pendingActions.add(actionId, this.router.url, onAfterViewLock);
  }

  set currentEvent(event: { id?: unknown; target?: unknown } | undefined) {
    const id = event?.id ?? event?.target;
    this.pendingActions.lastEvent = id === undefined ? undefined : { id, target: event?.target };
  }
}

/** Message boxes lie above every lock and stay usable. */
function isInDialog(event: unknown): boolean {
  const { target } = event as Partial<Event>;
  return target instanceof Element && target.closest('ox-dialog-frame') !== null;
}
