/*
 * Treats the bindings between braces in a widget's address as its subscriptions. Registering
 * derives the subscribers from the address, hands the capability to the base class and then asks
 * for the values that exist already. Changed values go into a new list of publishers, matched by
 * column alone because these subscribers have no names of their own.
 */
import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxBindingCapabilityService } from './binding-capability-service';
import { OxCapabilityId } from './capability';
import type { OxBindingPublisher, OxBroadcastSubscribeModel, OxCapability } from './capability';

/**
 * Braces with nothing between them don't match. An address such as "/order?no={Orders.id}" yields
 * "Orders.id".
 */
const placeholderPattern = /\{([^}]+)\}/g;

/** Tells widgets of the values that their addresses have places for. */
@Injectable({ providedIn: 'root' })
export class OxUrlInterpolateCapabilityService extends OxBindingCapabilityService {
  protected readonly capabilityId = OxCapabilityId.IInterpolateUrl;
  protected readonly rowEvents = [OxBindingEventType.RowChanged, OxBindingEventType.ViewLoaded];

  override getDefaultModel(): OxModel {
    return { objectName: 'OxUrlInterpolateCapabilityService', configKey: 'ox.app.extensions' };
  }

  handlesCapability({ id, model }: OxCapability<OxBroadcastSubscribeModel>): boolean {
    // The address is read only once the id has shown that there is a model.
    return id === this.capabilityId && Boolean(model?.id) && placeholdersOf(model!).length > 0;
  }

  override registerCapability(capability: OxCapability<OxBroadcastSubscribeModel>): void {
    const { model } = capability;
    // Replaces any subscribers that the model came with, before the base class gets the
    // capability. A binding that occurs twice in the address gives two subscribers.
    model!.subscribers = placeholdersOf(model!).map((publisher) => ({ publisher }));
    super.registerCapability(capability);
    this.fetchInitialValues(capability);
  }

  protected updatePublishers(
    model: OxBroadcastSubscribeModel,
    changed: OxBindingPublisher[],
  ): void {
    const isChanged = ({ publisher }: OxBindingPublisher) =>
      changed.some((other) => OxBindingService.isBindingEqual(other.publisher, publisher));
    // Entries with new values move to the end: A and B with a change to A become B and the new A.
    // The former array is left as it was.
    const others = (model.publishers ?? []).filter((publisher) => !isChanged(publisher));
    model.publishers = [...others, ...changed];
  }
}

function placeholdersOf({ url = '' }: OxBroadcastSubscribeModel): string[] {
  return [...url.matchAll(placeholderPattern)].map(([, binding]) => binding);
}
