/*
 * Moves the focus from one binding to another and, when that means another view, first asks the
 * handlers that may refuse it. A request enters through setCurrentBinding. A move within the same
 * view is taken at once, while a move to another view waits in the host's event queue unless the
 * caller skips it. After the handlers have answered, the new binding is taken and told to the data
 * model's activity and the streams, or focus and value go back to where they were. The isChanging
 * flag spans the whole wait and lets one request through at a time, and the request object carries
 * its state from step to step up to the callback.
 */
import { Observable, Subject, defer, filter, map, of } from 'rxjs';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import type { OxParsedBinding } from '../binding/binding-event';
import { OxBindingService } from '../binding/binding-service';
import { isViewAmong, viewKey } from '../binding/view-key';
import type { OxViewFilter } from '../binding/view-key';
import type { OxDataModelActivity } from '../data-model-activity';
import type { OxUIChangeEvent } from '../queue/cancellable-event-queue';
import { OxCancellableHandler } from '../queue/cancellable-handler';
import type { OxCancellableHandlerEntry } from '../queue/cancellable-handler';
import type { OxDataRow } from '../tables/data-row';
import type { OxDataView } from './data-view';
import { OxViewChangeState } from './view-change';
import type {
  OxBindingChange,
  OxViewChange,
  OxViewChangeCallback,
  OxViewChangeRequest,
  OxViewChangeSide,
} from './view-change';

/** What the current view needs of the data model around it. */
export interface OxCurrentViewHost {
  view(id: string): OxDataView | undefined;
  getDataModelActivity(): OxDataModelActivity;
  /**
   * The action is told whether the event was cancelled, and its stream tells whether the view
   * change was accepted.
   */
  runUIChangeEvent(
    event: OxUIChangeEvent,
    action: (cancelled: boolean) => Observable<boolean>,
  ): void;
  hasUIChangeEvent(eventType: string): boolean;
  setOxViewReadOnly(readonly: boolean): void;
}

type ViewChangingHandler = OxCancellableHandlerEntry<OxViewChange>['handler'];

/** The view and control that a group of views was left at. */
interface LastVisit {
  viewId: string;
  component?: OxBoundControlPort;
}

const emptyBinding: OxParsedBinding = { view: '', column: '', oxBinding: '[]' };

/** Knows which binding and control have the focus, and changes the current view when nobody minds. */
export class OxCurrentView {
  currentBinding?: OxParsedBinding;
  previousBinding?: OxParsedBinding;
  areEventsDisabled = false;
  /**
   * True from the moment a change to another view is requested until it is decided. Requests made
   * in between are dropped without a call of their callback.
   */
  isChanging = false;
  private currentComponent?: OxBoundControlPort;
  private previousComponent?: OxBoundControlPort;
  private readonly viewChanging = new OxCancellableHandler<OxViewChange>();
  /**
   * Keyed by handler id. The closures made in onViewChanging hold the same visit objects, so a
   * visit must be altered in place and not replaced.
   */
  private readonly lastVisits = new Map<string, LastVisit & { views: OxViewFilter }>();
  private readonly viewChanges = new Subject<OxViewChange>();
  private readonly bindingChanges = new Subject<OxBindingChange>();

  constructor(private readonly host: OxCurrentViewHost) {}

  getCurrentComponent(): OxBoundControlPort | undefined {
    return this.currentComponent;
  }

  getPreviousComponent(): OxBoundControlPort | undefined {
    return this.previousComponent;
  }

  setCurrentComponent(component?: OxBoundControlPort): void {
    if (component) {
      this.previousComponent = this.currentComponent;
      this.currentComponent = component;
    }
  }

  /**
   * Drops the control from the visits as well, so that a later refusal does not give the focus to
   * it; the previous control of that change is then used instead.
   */
  forgetComponent(component: OxBoundControlPort): void {
    if (this.currentComponent === component) {
      this.currentComponent = undefined;
    }
    if (this.previousComponent === component) {
      this.previousComponent = undefined;
    }
    for (const visit of this.lastVisits.values()) {
      if (visit.component === component) {
        visit.component = undefined;
      }
    }
  }

  resetCurrentBinding(): void {
    this.currentBinding = undefined;
    this.previousBinding = undefined;
  }

  /**
   * Registers a handler that may refuse a new current view. With a list of views it is asked only
   * when that group moves on to another of its views, and sees the group's last view as the previous.
   */
  onViewChanging(handler: ViewChangingHandler, id?: string, views?: OxViewFilter): string {
    if (!views) {
      return this.viewChanging.onChange(handler, id);
    }
    const visit: LastVisit & { views: OxViewFilter } = { views, viewId: '' };
    const handlerId = this.viewChanging.onChange(
      handler,
      id,
      undefined,
      ({ current, previous }) => {
        if (!isViewAmong(current.id, views)) {
          return false;
        }
        // takeView records visits too, but it has not run for a view that was current before this
        // handler was registered, or that was taken while events were disabled.
        if (isViewAmong(previous.id, views)) {
          Object.assign(visit, { viewId: previous.id, component: previous.component });
        }
        // With views A and B, going from A to an outside view X does not ask the handler. Going on
        // from X to B does, with A as the previous view, while going back from X to A does not.
        return viewKey(current.id) !== viewKey(visit.viewId);
      },
      (change) => ({ ...change, previous: this.sideOf(visit.viewId, change.previous.component) }),
    );
    this.lastVisits.set(handlerId, visit);
    return handlerId;
  }

  unRegisterViewChanging(id?: string): void {
    this.viewChanging.unregister(id);
    if (id === undefined) {
      this.lastVisits.clear();
    } else {
      this.lastVisits.delete(id);
    }
  }

  /** Changes of the current view; with a list of views, those from one of them to another. */
  onViewChanged(views?: OxViewFilter): Observable<OxViewChange> {
    if (!views) {
      return this.viewChanges.asObservable();
    }
    // Each subscriber gets a last view of its own, which starts empty on subscription.
    return defer(() => {
      let lastViewId = '';
      return this.viewChanges.pipe(
        filter(
          ({ current }) =>
            isViewAmong(current.id, views) && viewKey(current.id) !== viewKey(lastViewId),
        ),
        map((change) => {
          const { current, previous } = change;
          // Must be read before lastViewId is overwritten in the next line, or the previous side
          // would name the new view.
          const lastView = this.sideOf(lastViewId, previous.component);
          lastViewId = current.id;
          return isViewAmong(previous.id, views) ? change : { ...change, previous: lastView };
        }),
      );
    });
  }

  onBindingChanged(): Observable<OxBindingChange> {
    return this.bindingChanges.asObservable();
  }

  /** See the data model's operation. */
  setCurrentBinding(
    binding: OxParsedBinding | undefined,
    previousComponent: OxBoundControlPort | undefined,
    currentComponent: OxBoundControlPort | undefined,
    callback: OxViewChangeCallback | undefined,
    setReadonly: boolean,
    skipQueue: boolean,
  ): void {
    if (!binding || this.isChanging) {
      return;
    }
    const { currentBinding } = this;
    const request: OxViewChangeRequest = {
      callback,
      state: OxViewChangeState.Unchanged,
      setReadonly,
      viewSetAsReadonly: false,
    };
    if (currentBinding && OxBindingService.isBindingEqual(currentBinding, binding)) {
      this.finish(request, OxViewChangeState.Unchanged);
      return;
    }
    const currentViewId = currentBinding?.view ?? '';
    // The state tells of the view and not of the binding, so another column of the same view is
    // taken and still ends as Unchanged. With events disabled even another view is taken this way,
    // without asking handlers or emitting a view change.
    if (this.areEventsDisabled || viewKey(currentViewId) === viewKey(binding.view)) {
      this.takeBinding(binding);
      this.finish(request, OxViewChangeState.Unchanged);
      return;
    }
    const view = this.host.view(binding.view);
    const row = view?.dataRow();
    // Kept before the wait begins, because the value may be edited while the handlers decide;
    // returnTo compares with it and restores it. Without a view the control's own value serves.
    request.oldValue = binding.view ? row?.[binding.column ?? ''] : currentComponent?.value;
    request.state = OxViewChangeState.Started;
    request.change = {
      currentBinding: binding,
      current: { id: binding.view, dataView: view, component: currentComponent },
      previous: this.sideOf(currentViewId, previousComponent),
    };
    // Set before the request is queued, so that a second one cannot slip in before the first has
    // started.
    this.isChanging = true;
    if (setReadonly && this.host.hasUIChangeEvent('binding-value-change')) {
      this.makeReadonlySoon(request);
    }
    // Nothing runs until someone subscribes: the lines below when the queue is skipped, otherwise
    // whoever handles the stream returned to the host.
    const change = new Observable<boolean>((subscriber) =>
      this.start(request, row, (accepted) => {
        subscriber.next(accepted);
        subscriber.complete();
      }),
    );
    if (skipQueue) {
      change.subscribe();
      return;
    }
    request.uiEvent = { eventType: 'data-view-change', data: request };
    this.host.runUIChangeEvent(request.uiEvent, (cancelled) => {
      if (!cancelled) {
        return change;
      }
      // Cancelled in the queue, the change never reaches the handlers, and neither focus nor value
      // is put back. Finishing clears isChanging, without which all later requests would be
      // dropped.
      this.finish(request, OxViewChangeState.Cancelled);
      return of(false);
    });
  }

  /** Asks the handlers and tells, when they have answered, whether the view changed. */
  private start(
    request: OxViewChangeRequest,
    row: OxDataRow | undefined,
    done: (accepted: boolean) => void,
  ): void {
    const change = request.change!;
    // The flag is already set when makeReadonlySoon has made or scheduled the same call.
    if (request.setReadonly && !request.viewSetAsReadonly) {
      request.viewSetAsReadonly = true;
      this.host.setOxViewReadOnly(true);
    }
    request.callback?.(OxViewChangeState.Started, request);
    // Checked again because events may have been disabled while the request was queued.
    if (this.areEventsDisabled) {
      this.takeBinding(change.currentBinding);
      this.finish(request, OxViewChangeState.Changed);
      done(true);
      return;
    }
    const component = change.current.component;
    // Only needed when one control serves both views, since then it keeps the focus during the
    // wait and could still be edited.
    const resume = component === change.previous.component ? holdBack(component) : undefined;
    this.viewChanging.invoke(change, (_, accepted, handlerId) => {
      // Cleared before takeView, so that a listener told of the new view can request another
      // binding without being dropped.
      this.isChanging = false;
      if (accepted) {
        this.takeView(change);
      }
      // Runs before returnTo, so that its timer, which lifts the blur guard, is set ahead of the
      // one that moves the focus.
      resume?.();
      if (!accepted && component) {
        // Where the refusing handler watches a group of views, the focus goes to the control that
        // group was left at, otherwise to the previous control of this change.
        this.returnTo(
          this.lastVisits.get(handlerId)?.component ?? change.previous.component,
          request,
          row,
        );
      }
      this.finish(request, accepted ? OxViewChangeState.Changed : OxViewChangeState.Cancelled);
      done(accepted);
    });
  }

  private finish(request: OxViewChangeRequest, state: OxViewChangeState): void {
    request.state = state;
    if (state !== OxViewChangeState.Unchanged) {
      this.isChanging = false;
    }
    // Clearing the flag also disarms a timer of makeReadonlySoon that has not fired yet; otherwise
    // it would lock the view after the change had ended.
    if (request.viewSetAsReadonly) {
      request.viewSetAsReadonly = false;
      this.host.setOxViewReadOnly(false);
    }
    // Comes last, so the callback finds the state set and the read-only mode lifted.
    request.callback?.(state, request);
  }

  /** A value that is still being written may refuse the change, so the view stays usable until then. */
  private makeReadonlySoon(request: OxViewChangeRequest): void {
    // Set at once, though the view is locked only in the timer, so that start does not lock it
    // earlier.
    request.viewSetAsReadonly = true;
    setTimeout(() => {
      if (request.viewSetAsReadonly) {
        this.host.setOxViewReadOnly(true);
      }
    });
  }

  private takeView(change: OxViewChange): void {
    const { current, currentBinding } = change;
    // The binding is swapped before anyone is told, so listeners already find the new one in
    // currentBinding. The view change is told before the binding change.
    const previous = this.swapBinding(currentBinding);
    for (const visit of this.lastVisits.values()) {
      if (isViewAmong(current.id, visit.views)) {
        Object.assign(visit, { viewId: current.id, component: current.component });
      }
    }
    this.host.getDataModelActivity().onViewChanged({ data: change });
    this.viewChanges.next(change);
    this.announceBinding(currentBinding, previous);
  }

  private takeBinding(binding: OxParsedBinding): void {
    this.announceBinding(binding, this.swapBinding(binding));
  }

  private swapBinding(binding: OxParsedBinding): OxParsedBinding {
    this.previousBinding = this.currentBinding;
    this.currentBinding = binding;
    // The first binding has no predecessor, so listeners get an empty one rather than undefined.
    return this.previousBinding ?? emptyBinding;
  }

  private announceBinding(current: OxParsedBinding, previous: OxParsedBinding): void {
    this.host.getDataModelActivity().onBindingChanged({ current, previous });
    this.bindingChanges.next({ current, previous });
  }

  /** After a refusal, brings the focus and the value back to where they were. */
  private returnTo(
    component: OxBoundControlPort | undefined,
    { change, oldValue }: OxViewChangeRequest,
    row: OxDataRow | undefined,
  ): void {
    const { currentBinding, current } = change!;
    const view = this.host.view(currentBinding.view);
    const column = currentBinding.column ?? '';
    // Read now and not in the timer, so it is what the control showed at the refusal.
    const shownValue = current.component?.getNativeValue
      ? current.component.getNativeValue()
      : view?.get(column);
    setTimeout(() => {
      component?.takeFocusBack();
      // If the value was 5 at the request and 7 is shown at the refusal, 5 is written again. It
      // goes to the record that was current at the request, even if the view has since moved to
      // another row.
      if (view && row && column && shownValue !== oldValue) {
        view.table.set(column, oldValue, row);
      }
    });
  }

  private sideOf(viewId: string, component?: OxBoundControlPort): OxViewChangeSide {
    return { id: viewId, dataView: viewId ? this.host.view(viewId) : undefined, component };
  }
}

/** Keeps a control from being edited and left while it waits; returns how to undo it. */
function holdBack(component: OxBoundControlPort | undefined): (() => void) | undefined {
  if (!component) {
    return undefined;
  }
  // A control that was read-only before the wait stays so afterwards.
  const wasReadonly = component.readonly;
  component.readonly = true;
  component.preventBlurByViewChange(true);
  return () => {
    component.readonly = wasReadonly;
    // The guard outlasts the current task, so a blur raised while the change is being finished is
    // still held back.
    setTimeout(() => component.preventBlurByViewChange(false));
  };
}
