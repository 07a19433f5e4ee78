import { Directive, ElementRef, EventEmitter, Input, Output, inject } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { OxObjectKind } from '@platform/core/enums/object-enums';
import { OxConfigurableObject } from '@platform/core/objects/configurable-object';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import type { OxComponentEventArgs, OxComponentEventHandler } from './component-model';
import { OxComponentSharedService } from './component-shared-service';
import { routeEvent } from './event-routing';

export interface OxDirectiveModel extends OxModel {
  /** Receives every event that has no handler of its own name. */
  oxOnComponentEvent?: OxComponentEventHandler;
}

/** Base of the directives that carry a model, as components do. */
@Directive()
export abstract class OxBaseDirective<TModel extends OxDirectiveModel = OxDirectiveModel>
  extends OxConfigurableObject<TModel>
  implements OnDestroy
{
  @Output() readonly oxOnEvent = new EventEmitter<OxComponentEventArgs<TModel>>();

  readonly oxComponentShared = inject(OxComponentSharedService);
  readonly elementReference = inject<ElementRef<HTMLElement>>(ElementRef);
  private sink?: OxSubscriptionSink;

  constructor() {
    super(inject(OxComponentSharedService).oxSysConfigSvc);
    this.setObjectKind(OxObjectKind.Directive);
    this.oxComponentShared.oxObjectManagerSvc.add(this);
  }

  @Input()
  get model(): TModel {
    return this.objectModel;
  }

  set model(model: TModel | null | undefined) {
    if (model) {
      this.setModel(model);
    }
  }

  /** Subscriptions that end with the directive. */
  get subs(): OxSubscriptionSink {
    return (this.sink ??= new OxSubscriptionSink());
  }

  ngOnDestroy(): void {
    this.sink?.unsubscribe();
    this.oxComponentShared.oxObjectManagerSvc.remove(this);
    this.destroyConfiguration();
  }

  /** Raises an event: exactly one handler receives it. */
  oxEventHandler(eventId: string, event?: unknown): void {
    if (this.oxComponentShared.getComponentEventLogging()) {
      console.log('oxEventHandler', eventId, this.objectName, this.objectId);
    }
    routeEvent(this, { eventId, model: this.objectModel, event });
  }
}
