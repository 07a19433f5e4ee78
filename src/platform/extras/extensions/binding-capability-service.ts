import { Injectable } from '@angular/core';
import { debounceTime, groupBy, mergeMap } from 'rxjs';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type {
  OxBindingPublisher,
  OxBroadcastSubscribeModel,
  OxCapability,
  OxCapabilityId,
} from './capability';
import { OxCapabilityRegistryActivity } from './capability-registry-activity';

/** A column that widgets follow, with the models of those who do. */
interface PublishedBinding {
  binding: OxParsedBinding;
  models: OxBroadcastSubscribeModel[];
}

/** A column with the value that it has now. */
interface ColumnValue {
  binding: OxParsedBinding;
  value: unknown;
}

/** The data view that holds the last value of each published column. */
const publishedView = 'Sys_Broadcast_Publish';
/** How long changes of one column, or of one view's row, are awaited, so that only the last counts. */
const settleTime = 10;

/** Base of the capabilities that follow columns of data views for widgets. */
@Injectable()
export abstract class OxBindingCapabilityService extends OxServiceBase {
  protected abstract readonly capabilityId: OxCapabilityId;
  /** The events after which the columns of a view are read anew. */
  protected abstract readonly rowEvents: readonly OxBindingEventType[];
  private readonly published = new Map<string, PublishedBinding>();
  private isListening = false;

  constructor(
    sharedService: OxSharedService,
    private readonly capabilityRegistry: OxCapabilityRegistryActivity,
    private readonly bindingEvents: OxBindingEventService,
    private readonly dataModel: OxDataViewModelService,
  ) {
    super(sharedService);
  }

  /** Whether this service provides the capability as the widget declares it. */
  abstract handlesCapability(capability: OxCapability<OxBroadcastSubscribeModel>): boolean;

  /** From now on the widget hears of the columns that its model names. */
  registerCapability({ model }: OxCapability<OxBroadcastSubscribeModel>): void {
    this.listen();
    for (const { publisher } of model?.subscribers ?? []) {
      this.addToPublished(OxBindingService.parseBinding(publisher), model!);
    }
  }

  /** Publishes the values that the model's columns have now. */
  fetchInitialValues({ model }: OxCapability<OxBroadcastSubscribeModel>): void {
    const bindings = model?.subscribers?.map(({ publisher }) =>
      OxBindingService.parseBinding(publisher),
    );
    this.publish(this.readValues(bindings ?? []));
  }

  /** Writes the new value into the model's publishers. */
  protected abstract updatePublishers(
    model: OxBroadcastSubscribeModel,
    changed: OxBindingPublisher[],
  ): void;

  private addToPublished(binding: OxParsedBinding, model: OxBroadcastSubscribeModel): void {
    const key = binding.oxBinding.toLowerCase();
    const entry = this.published.get(key) ?? { binding, models: [] };
    const known = entry.models.findIndex(({ id }) => oxStrEqCi(id, model.id));
    entry.models.splice(known < 0 ? entry.models.length : known, 1, model);
    this.published.set(key, entry);
  }

  private listen(): void {
    if (this.isListening) {
      return;
    }
    this.isListening = true;
    this.bindingEvents
      .subscribeToViewEvents(
        [OxBindingEventType.ValueChanged, ...this.rowEvents],
        undefined,
        (event) => this.isConcerned(event),
      )
      .pipe(
        groupBy(({ event, view, column }) =>
          (event === OxBindingEventType.ValueChanged
            ? `[${view}].[${column}]`
            : view
          ).toLowerCase(),
        ),
        mergeMap((events) => events.pipe(debounceTime(settleTime))),
      )
      .subscribe((event) => this.publishChange(event));
  }

  private isConcerned(event: OxBindingEvent): boolean {
    const isValue = event.event === OxBindingEventType.ValueChanged;
    // Widgets follow the current row, whatever happens to others.
    return !(isValue && event.currentRow === false) && this.bindingsOf(event, !isValue).length > 0;
  }

  private bindingsOf(event: OxBindingEvent, viewOnly = false): OxParsedBinding[] {
    return [...this.published.values()]
      .map(({ binding }) => binding)
      .filter((binding) => OxBindingService.isEventBindingEqual(event, binding, viewOnly));
  }

  private publishChange(event: OxBindingEvent): void {
    const bindings = this.bindingsOf(event);
    this.publish(
      event.event === OxBindingEventType.ValueChanged
        ? bindings.map((binding) => ({ binding, value: event.value }))
        : this.readValues(bindings),
    );
  }

  /** The columns' values in the current rows; views without one have none. */
  private readValues(bindings: readonly OxParsedBinding[]): ColumnValue[] {
    return bindings.flatMap((binding) => {
      const row = this.dataModel.view(binding)?.dataRow();
      return row ? [{ binding, value: readColumn(row, binding.column) }] : [];
    });
  }

  /** Tells each widget once of all values, so that it never sees those of two records together. */
  private publish(values: readonly ColumnValue[]): void {
    const concerned = new Set<OxBroadcastSubscribeModel>();
    for (const { binding, value } of values) {
      this.keepValue(binding, value);
      for (const model of this.published.get(binding.oxBinding.toLowerCase())?.models ?? []) {
        const changed = (model.subscribers ?? [])
          .filter(({ publisher }) => OxBindingService.isBindingEqual(publisher, binding))
          .map((subscriber) => ({ ...subscriber, value }));
        this.updatePublishers(model, changed);
        concerned.add(model);
      }
    }
    for (const model of concerned) {
      this.capabilityRegistry.performCapability({ capability: { id: this.capabilityId, model } });
    }
  }

  private keepValue({ oxBinding }: OxParsedBinding, value: unknown): void {
    const view = this.dataModel.view(publishedView) ?? this.dataModel.add(publishedView, [{}]);
    const row = view.dataRow();
    if (row) {
      // Not through the view, which would ask handlers and raise events.
      row[oxBinding] = value;
    }
  }
}

/** The value of a column whose name may be written in other letter case. */
function readColumn(row: OxDataRow, column = ''): unknown {
  const name = column in row ? column : Object.keys(row).find((key) => oxStrEqCi(key, column));
  return name === undefined ? undefined : row[name];
}
