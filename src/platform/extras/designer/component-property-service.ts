import { Injectable } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxComponentFactoryService } from '@platform/components/factories/component-factory-service';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { oxStrEqCi } from '@platform/core/utils/text';
import { OxAutoCompleteInput } from '@platform/inputs/autocomplete-input/autocomplete-input';
import { OxCSharpEditor } from '@platform/extras/code-editor/csharp-editor';
import { OxJsonEditor } from '@platform/extras/code-editor/json-editor';
import { OxComboBox } from '@platform/inputs/combo-box/combo-box';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxDateTimePicker } from '@platform/inputs/date-time-picker/date-time-picker';
import { OxMultiViewCalendar } from '@platform/extras/multi-view-calendar/multi-view-calendar';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { OxTimePicker } from '@platform/inputs/time-picker/time-picker';
import { OxMultiLevelMenu } from '@platform/panels/multi-level-menu/multi-level-menu';
import { OxExtendedPropertyBag } from './extended-property-bag';
import type {
  OxComponentBehavior,
  OxContainerControl,
  OxPaletteComponent,
  OxPluginComponent,
} from './plugin-component';
import type {
  OxComponentDescriptor,
  OxDesignContext,
  OxPropertyExtension,
} from './property-descriptor';

interface DefaultModelSource {
  getDefaultModel?(): object;
}

/** Where the model of a new component comes from. */
export interface OxPropertyBagOptions extends DefaultModelSource {
  halvenorControl?: DefaultModelSource;
}

/** Tells a visual designer which components there are, and what each can be told. */
@Injectable({ providedIn: 'root' })
export class OxComponentPropertyService extends OxServiceBase {
  private readonly components = new Map<string, OxPluginComponent>();
  private readonly behaviors = new Map<string, OxComponentBehavior>();
  private readonly extensions = new Map<string, OxPropertyExtension>();

  constructor(
    private readonly componentFactory: OxComponentFactoryService,
    sharedService: OxSharedService,
  ) {
    super(sharedService);
    this.registerBuilderyEditorControls();
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxComponentPropertyService', configKey: 'ox.app.extensions' };
  }

  /** Adds a component, in place of one with the same key. */
  add(key: string, component: OxPluginComponent): void {
    this.components.set(key, component);
  }

  get(key: string): OxComponentDescriptor | undefined {
    return this.components.get(key)?.properties;
  }

  /** Says how to treat a component that is not in the palette, or has no behavior there. */
  addBehavior(key: string, behavior: OxComponentBehavior): void {
    this.behaviors.set(key, behavior);
  }

  getBehavior(key: string): OxComponentBehavior | undefined {
    return this.components.get(key)?.behavior ?? this.behaviors.get(key);
  }

  /** The keys of the components for which the flag is set. */
  getComponentsByBehavior(flag: keyof OxComponentBehavior): string[] {
    const keys = this.listBehaviors()
      .filter(([, behavior]) => behavior[flag] === true)
      .map(([key]) => key);
    return [...new Set(keys)];
  }

  /** The areas of the containers, by their keys. */
  getPluginContainerControls(): Map<string, OxContainerControl[]> {
    const areas = new Map<string, OxContainerControl[]>();
    for (const [key, { containerControls }] of this.listBehaviors()) {
      if (containerControls && !areas.has(key)) {
        areas.set(key, containerControls);
      }
    }
    return areas;
  }

  /** The palette. A component that overrides another is offered in its stead, or not at all. */
  getPluginComponents(): OxPaletteComponent[] {
    const palette = [...this.components]
      .filter(([, { displayName }]) => displayName)
      .map(([ctrlName, component]) => ({ ...component, ctrlName }));
    const find = (key: string) => palette.findIndex(({ ctrlName }) => oxStrEqCi(ctrlName, key));
    for (const { override, ctrlName } of [...palette]) {
      const index = override
        ? [override, ctrlName].map(find).find((place) => place >= 0)
        : undefined;
      if (index !== undefined) {
        palette.splice(index, 1);
      }
    }
    return palette;
  }

  /** Adds an extension, in place of one with the same id. */
  addExtension(extension: OxPropertyExtension): void {
    this.extensions.set(extension.id, extension);
  }

  /**
   * What a component can be told, with the extensions that apply to it. The options are kept: later
   * callers get the default model that they give, too.
   */
  getExtendedPropertyBag(
    key: string,
    context?: OxDesignContext,
    options?: OxPropertyBagOptions,
  ): OxComponentDescriptor | undefined {
    const extensions = this.getExtensions(key, context);
    const descriptor = this.get(key);
    if (descriptor && options) {
      const source = options.halvenorControl ?? options;
      descriptor.getDefaultModel = source.getDefaultModel?.bind(source);
    }
    return descriptor && extensions.length
      ? new OxExtendedPropertyBag(descriptor, extensions)
      : descriptor;
  }

  /** The extensions that apply; one that names the component and also decides for it comes twice. */
  getExtensions(key?: string, context?: OxDesignContext): OxPropertyExtension[] {
    return [
      ...this.getExtensionsByExtendThis(key),
      ...this.getExtensionsByExtendFunction(key, context),
    ];
  }

  /** The extensions of every component, and those that name this one. */
  getExtensionsByExtendThis(key?: string): OxPropertyExtension[] {
    return [...this.extensions.values()].filter(
      // Hosts may leave the list out.
      ({ extends: keys, extend }: Partial<OxPropertyExtension>) =>
        keys && ((!keys.length && !extend) || (key && keys.includes(key))),
    );
  }

  /** The extensions that decide by the context, for which they need its view and its page. */
  getExtensionsByExtendFunction(key?: string, context?: OxDesignContext): OxPropertyExtension[] {
    return context?.view && context.page
      ? [...this.extensions.values()].filter((extension) => extension.extend?.(context, key))
      : [];
  }

  /** Lets the designer create the editors of its property sheets by these keys. */
  registerBuilderyEditorControls(): void {
    const editors = {
      OxTextBox,
      OxCheckBox,
      OxTextArea,
      OxNumericBox,
      OxDatePicker,
      OxDateTimePicker,
      OxMultiViewCalendar,
      OxComboBox,
      OxJsonEditor,
      OxAutoCompleteInput,
      OxCSharpEditor,
      OxMultiLevelMenu,
      OxTimePicker,
      OxButton,
    };
    Object.entries(editors).forEach(([key, editor]) => this.componentFactory.add(key, editor));
  }

  /** All behaviors, those that were added by themselves first. */
  private listBehaviors(): [string, OxComponentBehavior][] {
    const ofComponents = [...this.components].map(
      ([key, { behavior }]): [string, OxComponentBehavior] => [key, behavior ?? {}],
    );
    return [...this.behaviors, ...ofComponents];
  }
}
