/*
 * Routes binding events to one of three keys on the platform's event bus and hands out streams of
 * them, narrowed on request by kind, view and predicate. The source type of an event picks its
 * key, so a listener of one key hears nothing sent under the others. The static operations forward
 * to the instance constructed last. Until one exists, static publishing does nothing and static
 * streams complete at once, so the service has to be created before anything subscribes through
 * them.
 */
import { Injectable } from '@angular/core';
import { EMPTY, filter } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import type { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxBindingEvent, OxBindingEventType } from './binding-event';
import { isViewAmong } from './view-key';
import type { OxViewFilter } from './view-key';

interface OxBindingEventModel extends OxModel {
  logging: boolean;
}

/**
 * Publishes what happens in data views and what bound controls ask of them, on the platform's event
 * bus. The static operations serve classes that nothing is injected into.
 */
@Injectable({ providedIn: 'root' })
export class OxBindingEventService extends OxServiceBase<OxBindingEventModel> {
  /**
   * Looked up anew at each static call. A stream obtained earlier stays with the instance that
   * supplied it.
   */
  private static current?: OxBindingEventService;

  static broadcast(event: OxBindingEvent): void {
    OxBindingEventService.current?.broadcast(event);
  }

  static broadcastEvent(key: string, payload: unknown): void {
    OxBindingEventService.current?.broadcastEvent(key, payload);
  }

  static subscriber(): Observable<OxBindingEvent> {
    return OxBindingEventService.subscriberEvent(OxEvents.OxBinding);
  }

  static subscriberBindingValue(): Observable<OxBindingEvent> {
    return OxBindingEventService.subscriberEvent(OxEvents.OxBindingValue);
  }

  static subscriberBindingButton(): Observable<OxBindingEvent> {
    return OxBindingEventService.subscriberEvent(OxEvents.OxBindingButton);
  }

  static subscriberEvent<T = unknown>(key: string): Observable<T> {
    // EMPTY completes on subscription, so whoever subscribes before the service exists hears
    // nothing later either and has to subscribe again.
    return OxBindingEventService.current?.subscriberEvent<T>(key) ?? EMPTY;
  }

  static oxEvent(): OxEventService | undefined {
    return OxBindingEventService.current?.oxEvent();
  }

  static subscribeToViewEvents(
    kinds?: readonly OxBindingEventType[],
    views?: OxViewFilter,
    predicate?: (event: OxBindingEvent) => boolean,
  ): Observable<OxBindingEvent> {
    return OxBindingEventService.current?.subscribeToViewEvents(kinds, views, predicate) ?? EMPTY;
  }

  /** Whether binding events are logged; with an argument, switches that first. */
  static isLoggingOn(logging?: boolean): boolean {
    const { current } = OxBindingEventService;
    // The type check lets false through as a request to switch off, while a missing argument only
    // reads. Without an instance the request is dropped and the answer is false.
    if (current && typeof logging === 'boolean') {
      current.logging = logging;
    }
    return current?.logging ?? false;
  }

  constructor(sharedService: OxSharedService) {
    super(sharedService);
    OxBindingEventService.current = this;
  }

  override getDefaultModel(): OxBindingEventModel {
    return { objectName: 'OxBindingEventService', configKey: 'ox.binding', logging: false };
  }

  get logging(): boolean {
    return this.model.logging;
  }

  set logging(logging: boolean) {
    this.model.logging = logging;
  }

  /** Publishes an event to the listeners that its source type selects. */
  broadcast(event: OxBindingEvent): void {
    // Events that carry a value to write are not logged at all; the others are logged in reduced
    // form.
    if (this.logging && event.sourceType !== OxBindingSourceType.OxValue) {
      console.debug('Binding event', describeWithoutValues(event));
    }
    this.broadcastEvent(keyOf(event), event);
  }

  broadcastEvent(key: string, payload: unknown): void {
    this.oxEvent().broadcast(key, payload);
  }

  subscriber(): Observable<OxBindingEvent> {
    return this.subscriberEvent(OxEvents.OxBinding);
  }

  subscriberBindingValue(): Observable<OxBindingEvent> {
    return this.subscriberEvent(OxEvents.OxBindingValue);
  }

  subscriberBindingButton(): Observable<OxBindingEvent> {
    return this.subscriberEvent(OxEvents.OxBindingButton);
  }

  subscriberEvent<T = unknown>(key: string): Observable<T> {
    return this.oxEvent().on<T>(key);
  }

  oxEvent(): OxEventService {
    return this.sharedService.oxEventSvc;
  }

  /** The events of these kinds and views; nothing given stands for all, an empty view list for none. */
  subscribeToViewEvents(
    kinds?: readonly OxBindingEventType[],
    views?: OxViewFilter,
    predicate?: (event: OxBindingEvent) => boolean,
  ): Observable<OxBindingEvent> {
    // Only the data view key is listened to, so an event with the source type OxValue or OxButton
    // never arrives here, even when its kind is listed. An empty view list is still truthy, which
    // is why it reaches the view check and blocks everything instead of counting as not given.
    return this.subscriber().pipe(
      filter(
        (event) =>
          (!kinds || kinds.includes(event.event)) &&
          (!views || isViewAmong(event.view, views)) &&
          (!predicate || predicate(event)),
      ),
    );
  }
}

function keyOf(event: OxBindingEvent): string {
  switch (event.sourceType) {
    case OxBindingSourceType.OxValue:
      return OxEvents.OxBindingValue;
    case OxBindingSourceType.OxButton:
      return OxEvents.OxBindingButton;
    // Also takes events without a source type, so that they reach the data view listeners.
    default:
      return OxEvents.OxBinding;
  }
}

/** What may be logged of an event: users' data stays out of the console. */
function describeWithoutValues(event: OxBindingEvent): Partial<OxBindingEvent> {
  // Fields are picked by name rather than removed, so a field added to the event later stays out
  // of the log until it is listed here. Values, rows' contents and callbacks are left out.
  const { view, column, row, oldRow, changedRow, rowCount } = event;
  return { event: event.event, view, column, row, oldRow, changedRow, rowCount };
}
