import { Directive } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxViewChangeState } from '@platform/data/views/view-change';
import { OxColumnComponent } from './column-component';
import type { OxColumnModel } from './column-component';

export type OxBindableModel = OxColumnModel;

/** A click on the way to its handler. */
interface ClickEvent extends Partial<Event> {
  isNavEvent?: boolean;
}

/** The focus event of an item that has a binding of its own. */
interface ItemFocusEvent {
  eventId?: string;
  binding?: string;
}

/** Clicks that follow another one sooner, in milliseconds, belong to it. */
const clickInterval = 100;

/**
 * A component that can be tied to one column of a data view. Taking the focus makes its binding the
 * current one, and its clicks wait for the user's earlier actions.
 */
@Directive()
export abstract class OxBindableComponent<TModel extends OxBindableModel = OxBindableModel>
  extends OxColumnComponent<TModel>
  implements OnDestroy, OxBoundControlPort
{
  private readonly lastClicks = new Map<string, number>();

  override ngOnDestroy(): void {
    this.dataModel?.checkOnDestroy(this);
    super.ngOnDestroy();
  }

  /** Whether an event other than a click has to wait for the user's earlier actions. */
  protected isValidProcessOxEvent(_eventId: string, _event: unknown): boolean {
    return false;
  }

  /** Makes the component and its binding the current ones of the data model. */
  setAsCurrentOnModelService(): void {
    const binding = this.getParsedBinding();
    if (this.dataModel && binding) {
      this.dataModel.setCurrentComponent(this);
      this.dataModel.setCurrentBinding(binding, this.dataModel.getPreviousComponent(), this);
    }
  }

  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    if (eventId === 'oxOnFocus' && !this.preventBlurByViewChange()) {
      const item = event as ItemFocusEvent | undefined;
      const binding =
        item?.eventId === 'onFocusDataItem' && item.binding
          ? OxBindingService.parseBinding(item.binding)
          : this.getParsedBinding();
      if (this.dataModel && binding) {
        if (!this.internalComponent()) {
          this.dataModel.setCurrentComponent(this);
        }
        this.dataModel.setCurrentBinding(
          binding,
          this.dataModel.getPreviousComponent(),
          this,
          (state) => {
            if (state === OxViewChangeState.Changed || state === OxViewChangeState.Unchanged) {
              this.processOxEvent(eventId, event, outputName);
            }
          },
          true,
        );
        return;
      }
    }
    this.processOxEvent(eventId, event, outputName);
  }

  /**
   * Raises an event. A burst of clicks counts as its first one; the clicks of a bound component wait
   * for the user's earlier actions and are dropped when one of these was refused.
   */
  protected processOxEvent(eventId: string, event: unknown, outputName?: string): void {
    const isClick = eventId === 'oxOnClick' && !!event && !(event as ClickEvent).isNavEvent;
    const mustWait = this.isValidProcessOxEvent(eventId, event);
    if (!isClick && !mustWait) {
      this.raise(eventId, event, outputName);
      return;
    }
    const now = performance.now();
    if (now - (this.lastClicks.get(eventId) ?? -Infinity) < clickInterval) {
      return;
    }
    this.lastClicks.set(eventId, now);
    if (!this.dataModel || (!mustWait && !this.getOxBinding())) {
      this.raise(eventId, event, outputName);
      return;
    }
    this.dataModel.runUIChangeEvent(
      { eventType: 'component-event-notify', data: { component: this, eventId, event } },
      (cancelled) => {
        if (cancelled) {
          this.stopPropagation(event);
        } else {
          this.raise(eventId, event, outputName);
        }
      },
    );
  }

  private raise(eventId: string, event: unknown, outputName?: string): void {
    this.onOxUIEventReady(eventId, event, outputName);
    this.onOxUIEventReadySpecialBehavior(eventId, event);
  }

  /** Runs when an event may reach its handlers; controls add their own steps here. */
  protected onOxUIEventReady(eventId: string, event: unknown, outputName?: string): void {
    super.oxEventHandler(eventId, event, outputName);
  }

  protected onOxUIEventReadySpecialBehavior(eventId: string, _event: unknown): void {
    if (eventId === 'oxOnPopupOpen') {
      this.setAsCurrentOnModelService();
    }
  }
}
