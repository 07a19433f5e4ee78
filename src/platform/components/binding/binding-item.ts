import { Directive, Input, inject } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import type { Subscription } from 'rxjs';
import { OxRowRuleEventType } from '@platform/core/enums/data-enums';
import { OxBindingComponentService } from '@platform/data/binding-component-service';
import type { OxBoundItem } from '@platform/data/binding-component-service';
import { OxBindingEventType } from '@platform/data/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding-event';
import { OxBindingEventService } from '@platform/data/binding-event-service';
import { OxBindingService } from '@platform/data/binding-service';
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
    if (!items) {
      return;
    }
    this.subscription?.unsubscribe();
    const bound = items
      .filter((item) => item.oxBinding)
      .map((item) => ({ item, binding: OxBindingService.parseBinding(item.oxBinding!) }));
    if (bound.length) {
      this.subscription = OxBindingEventService.subscriber().subscribe((event) => {
        // An event of one view brings every item up to date, each by its own view.
        if (bound.some(({ binding }) => OxBindingService.isEventBindingEqual(event, binding))) {
          bound.forEach((entry) => this.applyEvent(event, entry));
        }
      });
    }
  }

  ngOnDestroy(): void {
    this.subscription?.unsubscribe();
  }

  private applyEvent(event: OxBindingEvent, { item, binding }: BoundItem): void {
    const state = item.sysBinding;
    if (!state) {
      return;
    }
    const rowCount = dataLayer.model?.view(binding)?.count ?? 0;
    switch (event.event) {
      case OxBindingEventType.RowAdded:
        if (event.currentRow) {
          state.key_disabled = rowCount < 1;
        }
        break;
      case OxBindingEventType.RowReplaced:
        if (event.currentRow || event.isRowCountChanged) {
          state.key_disabled = (event.rowCount ?? 0) < 1 && !item.isKeyField;
        }
        break;
      case OxBindingEventType.Rollback:
        if (event.isRowCountChanged) {
          state.key_disabled = rowCount < 1 && !item.isKeyField;
        }
        break;
      case OxBindingEventType.RowDeleted:
        if (rowCount < 1 && !item.isKeyField) {
          state.key_disabled = true;
        }
        break;
      case OxBindingEventType.ViewAdded:
      case OxBindingEventType.ViewLoaded:
        this.bindingComponentService.setItemInitialBindingSettings(item, binding);
        break;
      case OxBindingEventType.RowRule:
        if (event.rowRuleEventType === OxRowRuleEventType.Action) {
          this.bindingComponentService.applyItemRowRules([event], item, binding);
        }
        break;
    }
  }
}
