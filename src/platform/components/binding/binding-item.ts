/*
 * Listens to binding events on behalf of a list of items and updates those items in place.
 * Assigning a list parses its bindings once and opens one subscription for all bound items. An
 * event is then matched against each parsed binding and applied to the items it concerns, until
 * another list is assigned or the directive is destroyed.
 */
import { Directive, Input, inject } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import type { Subscription } from 'rxjs';
import { OxRowRuleEventType } from '@platform/core/enums/data-enums';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import type { OxBoundItem } from '@platform/data/binding/binding-component-service';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';

interface BoundItem {
  item: OxBoundItem;
  binding: OxParsedBinding;
}

/** Keeps the bound items of a list, menu or tool bar in step with their data views. */
@Directive({ selector: '[oxBindingItem]' })
export class OxBindingItem implements OnDestroy {
  private readonly bindingComponentService = inject(OxBindingComponentService);
  private subscription?: Subscription;

  @Input()
  set bindingItems(items: readonly OxBoundItem[] | null | undefined) {
    // Null or undefined leaves the earlier subscription running, whereas an empty list ends it and
    // starts none.
    if (!items) {
      return;
    }
    this.subscription?.unsubscribe();
    const bound = items
      .filter((item) => item.oxBinding)
      .map((item) => ({ item, binding: OxBindingService.parseBinding(item.oxBinding!) }));
    if (bound.length) {
      this.subscription = OxBindingEventService.subscriber().subscribe((event) =>
        bound
          .filter(({ binding }) => OxBindingService.isEventBindingEqual(event, binding))
          .forEach((entry) => this.applyEvent(event, entry)),
      );
    }
  }

  ngOnDestroy(): void {
    this.subscription?.unsubscribe();
  }

  private applyEvent(event: OxBindingEvent, { item, binding }: BoundItem): void {
    switch (event.event) {
      case OxBindingEventType.RowAdded:
      case OxBindingEventType.RowReplaced:
      case OxBindingEventType.RowDeleted:
      case OxBindingEventType.Rollback:
        // An item is disabled while its view is missing or has no data: when the only row is
        // deleted, hasData() turns false and key_disabled becomes true. Key fields are exempt, so
        // this step leaves their state alone.
        if (item.sysBinding && !item.isKeyField) {
          item.sysBinding.key_disabled = !dataLayer.model?.view(binding)?.hasData();
        }
        break;
      case OxBindingEventType.ViewAdded:
      case OxBindingEventType.ViewLoaded:
        // The item may have been set up before its view existed, so its settings are worked out
        // again once the view is there or has new data.
        this.bindingComponentService.setItemInitialBindingSettings(item, binding);
        break;
      case OxBindingEventType.RowRule:
        // Rule events of another type leave the item unchanged.
        if (event.rowRuleEventType === OxRowRuleEventType.Action) {
          this.bindingComponentService.applyItemRowRules([event], item, binding);
        }
        break;
    }
  }
}
