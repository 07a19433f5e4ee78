/*
 * Supplies what is particular to widgets that name the columns they follow: which capabilities are
 * accepted, which row event counts and how changed values are merged into the model. The merge
 * works on the model's own list, so entries keep their order and identity from one change to the
 * next.
 */
import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxBindingCapabilityService } from './binding-capability-service';
import { OxCapabilityId } from './capability';
import type { OxBindingPublisher, OxBroadcastSubscribeModel, OxCapability } from './capability';

/** Tells widgets of the values in the columns that they subscribe to. */
@Injectable({ providedIn: 'root' })
export class OxSubscribeCapabilityService extends OxBindingCapabilityService {
  protected readonly capabilityId = OxCapabilityId.IBroadcastSubscribe;
  protected readonly rowEvents = [OxBindingEventType.RowChanged];

  override getDefaultModel(): OxModel {
    return { objectName: 'OxSubscribeCapabilityService', configKey: 'ox.app.extensions' };
  }

  /**
   * An empty list of subscribers is still accepted; only a missing list or an empty id is refused.
   */
  handlesCapability({ id, model }: OxCapability<OxBroadcastSubscribeModel>): boolean {
    return id === this.capabilityId && Boolean(model?.id && model.subscribers);
  }

  /** Those published before keep their places. */
  protected updatePublishers(
    model: OxBroadcastSubscribeModel,
    changed: OxBindingPublisher[],
  ): void {
    model.publishers ??= [];
    for (const publisher of changed) {
      // Both the widget's own name and the column must agree, so a column followed under two names
      // keeps two entries, each with its own value.
      const known = model.publishers.find(
        (other) =>
          other.subscriber === publisher.subscriber &&
          OxBindingService.isBindingEqual(other.publisher, publisher.publisher),
      );
      if (known) {
        // The entry is changed in place, so whoever already holds it sees the new value.
        known.value = publisher.value;
      } else {
        model.publishers.push(publisher);
      }
    }
  }
}
