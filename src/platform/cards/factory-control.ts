/*
 * Creates a control inside its own element from a component type or a registered id, both taken
 * from the model. The choice is made once, in ngOnInit: the factory puts the control into the
 * template host's view container, and the model's callback then receives the instance. The getters
 * read from the reference kept there, and ngOnDestroy clears the host.
 */
import { ChangeDetectionStrategy, Component, Input, ViewChild, inject } from '@angular/core';
import type { ComponentRef, OnDestroy, OnInit, Type } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentModel } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxComponentFactoryService } from '@platform/components/factories/component-factory-service';
import { OxTemplateHost } from '@platform/components/factories/template-host';

export interface OxFactoryControlModel extends OxComponentModel {
  /** The id under which the control's type is registered. */
  controlTypeId?: string;
  /** The control's type; it wins over an id. */
  controlType?: Type<unknown>;
  /**
   * Handed to the factory as it is, along with the type or the id.
   */
  controlModel?: object;
  onComponentCreated?(control: unknown): void;
}

/** Stands for a control that is chosen at run time, and creates it in its place. */
@Component({
  selector: 'ox-factory-control',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTemplateHost],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-factory-control">
      <ng-container oxTemplateHost />
    </div>
  `,
})
export class OxFactoryControlComponent
  extends OxBaseComponent<OxFactoryControlModel>
  implements OnInit, OnDestroy
{
  /**
   * These three are read once in ngOnInit; a later change does not replace the control.
   */
  @Input() @ModelField() controlTypeId?: string;
  @Input() @ModelField() controlType?: Type<unknown>;
  @Input() @ModelField() controlModel?: object;

  /**
   * Must be static: ngOnInit uses the host, and a query that is not static has no result by then.
   */
  @ViewChild(OxTemplateHost, { static: true }) private readonly host!: OxTemplateHost;
  private readonly factory = inject(OxComponentFactoryService);
  /**
   * Stays undefined when the model names neither a type nor an id.
   */
  private control?: ComponentRef<unknown>;

  override getDefaultModel(): Partial<OxFactoryControlModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxFactoryControlComponent',
      configKey: 'ox-factory-control',
    };
  }

  /** The created control. */
  get controlInstance(): unknown {
    return this.control?.instance;
  }

  /**
   * False without a control, and for a control that has no `hidden` of its own.
   */
  get isControlHidden(): boolean {
    return !!(this.controlInstance as { hidden?: boolean } | undefined)?.hidden;
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { controlType, controlTypeId, controlModel } = this;
    const { viewContainerRef } = this.host;
    if (controlType) {
      this.control = this.factory.createComponentFromType(
        controlType,
        viewContainerRef,
        controlModel,
      );
    } else if (controlTypeId) {
      // Only the way by id also passes on this component's `components`.
      this.control = this.factory.createComponent(
        controlTypeId,
        viewContainerRef,
        controlModel,
        this.components,
      );
    }
    if (this.control) {
      // Runs still within ngOnInit, and not at all when no control was created.
      this.model.onComponentCreated?.(this.control.instance);
    }
  }

  override ngOnDestroy(): void {
    this.host.destroy();
    super.ngOnDestroy();
  }
}
