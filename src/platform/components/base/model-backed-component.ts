import { Directive, Input, inject } from '@angular/core';
import {
  OxComponentKind,
  OxStateProperty,
  OxStateSource,
} from '@platform/core/enums/control-enums';
import type { OxComponentCreationContext } from '@platform/core/enums/control-enums';
import { OxConfigurableObject } from '@platform/core/objects/configurable-object';
import type { OxComponentModel } from './component-model';
import { OxComponentSharedService } from './component-shared-service';
import { elementOf, setElementWidth } from './element-size';
import type { OxElementHolder } from './element-size';
import { getLayoutValue } from './layout-value';
import { ModelField } from './model-field';
import { StateSources, counts } from './state-sources';

/**
 * The settings of a component, which it shares with the owner of its model, and the states that several
 * sources decide. The host element shows both.
 */
@Directive({
  host: {
    class: 'ox-component',
    '[attr.ox-disabled]': 'disabled ?? null',
    '[attr.ox-object-id]': 'objectId',
    '[style.display]': 'isHidden ? "none" : null',
    '[style]': 'placement',
    '[class.ox-disabled]': 'disabled === true',
    '[class.ox-short-control]': 'isShortControl === true',
    '[class.ox-design-mode]': 'isDesignMode === true',
    '[class.ox-readonly]': 'readonly === true',
    '[class.ox-required]': 'required === true',
    '[class.ox-container]': 'componentType === "ox-container"',
    '[class.ox-composite]': 'componentType === "ox-composite"',
    '[class.ox-supports-focus]': 'getModel().supportsFocus === true && !isDesignMode',
    '[class.ox-auto-focus]': 'autoFocus === true',
  },
})
export abstract class OxModelBackedComponent<
  TModel extends OxComponentModel = OxComponentModel,
> extends OxConfigurableObject<TModel> {
  @Input() @ModelField() id?: string;
  @Input() @ModelField() isShortControl?: boolean;
  @Input() @ModelField() preventAutoFocus?: boolean;
  @Input() @ModelField() isDesignMode?: boolean;
  @Input() @ModelField() hidden?: boolean;
  @Input() @ModelField() statusValue?: string;
  @Input() @ModelField() userData?: unknown;
  @Input() @ModelField() autoFocus?: boolean;
  @Input() @ModelField() tabIndex?: number;
  @Input() @ModelField() width?: number | string;
  @Input() @ModelField() height?: number | string;
  @Input() @ModelField() top?: number | string;
  @Input() @ModelField() bottom?: number | string;
  @Input() @ModelField() left?: number | string;
  @Input() @ModelField() right?: number | string;
  @Input() @ModelField() onBlurValidate?: boolean | (() => boolean | void);
  @Input() @ModelField() disableExtendedProperty?: boolean;
  @ModelField() componentCreationContext?: OxComponentCreationContext;

  readonly oxComponentShared = inject(OxComponentSharedService);
  readonly stateProperties = new StateSources();

  constructor() {
    super(inject(OxComponentSharedService).oxSysConfigSvc);
  }

  @Input()
  override get objectId(): string {
    return this.objectModel.objectId ?? this.instanceId;
  }

  override set objectId(objectId: string | undefined) {
    this.setObjectId(objectId);
  }

  @Input()
  set Id(objectId: string | undefined) {
    this.setObjectId(objectId);
  }

  get sharedService(): OxComponentSharedService {
    return this.oxComponentShared;
  }

  get uniqueId(): string {
    return this.instanceId;
  }

  get componentType(): OxComponentKind {
    return this.objectModel.componentType ?? OxComponentKind.Default;
  }

  // Accessors, since bound components resolve these three from all their sources.

  @Input()
  get disabled(): boolean | undefined {
    return this.objectModel.disabled;
  }

  set disabled(disabled: boolean | undefined) {
    this.objectModel.disabled = disabled;
  }

  @Input()
  get readonly(): boolean | undefined {
    return this.objectModel.readonly;
  }

  set readonly(readonly: boolean | undefined) {
    this.objectModel.readonly = readonly;
  }

  @Input()
  get required(): boolean | undefined {
    return this.objectModel.required;
  }

  set required(required: boolean | undefined) {
    this.objectModel.required = required;
  }

  /** Switches read-only without telling anybody; used while the current view changes. */
  setReadonly(readonly: boolean): void {
    this.objectModel.readonly = readonly;
  }

  @Input()
  get extendedProps(): Record<string, unknown> {
    return this.objectModel.extendedProps ?? {};
  }

  set extendedProps(extendedProps: Record<string, unknown> | undefined) {
    this.objectModel.extendedProps = extendedProps;
  }

  getExtendedProp(key: string): unknown {
    return this.extendedProps[key];
  }

  setExtendedProp(key: string, value: unknown): void {
    (this.objectModel.extendedProps ??= {})[key] = value;
  }

  removeExtendedProp(key: string): void {
    delete this.objectModel.extendedProps?.[key];
  }

  /** The text of a string id; any other text is returned as it is. */
  getString(id: string | undefined): string {
    // Templates ask at every check, and most texts are no ids.
    if (!id?.includes('~')) {
      return id ?? '';
    }
    return this.oxComponentShared.oxLocalizationSvc.getStringById(id);
  }

  /** Whether there is a value; null counts as one. */
  isDefined(value: unknown): boolean {
    return value !== undefined;
  }

  /** The CSS form of a size: plain numbers count as pixels. */
  getLayoutValue(value: number | string | null | undefined): string {
    return getLayoutValue(value);
  }

  /** Sets the width of an element, or limits it where an element around it is capped. */
  setElementWidth(holder: OxElementHolder | undefined, width: number | string): void {
    const element = elementOf(holder);
    if (element) {
      setElementWidth(element, width);
    }
  }

  setElementHeight(holder: OxElementHolder | undefined, height: number | string): void {
    this.setElementProp(holder, 'height', height);
  }

  /** Sets a style of an element to a size; nothing happens without one. */
  setElementProp(
    holder: OxElementHolder | undefined,
    styleName: string,
    value: number | string | undefined,
  ): void {
    const element = elementOf(holder);
    if (element && value !== undefined) {
      this.oxComponentShared.renderer.setStyle(element, styleName, getLayoutValue(value));
    }
  }

  // States

  /** The model's own value, unless it is missing or neutral. */
  getStateControlValue(key: string, neutralValue: unknown): unknown {
    const value = (this.objectModel as Record<string, unknown>)[key];
    return counts(value, neutralValue) ? value : undefined;
  }

  setStateProperty(
    property: OxStateProperty,
    source: OxStateSource,
    value: unknown,
    removeWhenFalse = false,
  ): void {
    this.stateProperties.set(property, source, value, removeWhenFalse);
    this.onStateChange(property);
  }

  /** The first value that counts: the component's own, the extended one, then that of another source. */
  getStateProperty<T>(
    property: OxStateProperty,
    controlValue: unknown,
    neutralValue: unknown,
    fallback: T,
  ): T {
    if (counts(controlValue, neutralValue)) {
      return controlValue as T;
    }
    const { disableExtendedProperty, extendedProps } = this.objectModel;
    const extendedValue = disableExtendedProperty
      ? this.stateProperties.get(property, OxStateSource.extended)
      : extendedProps?.[property];
    if (counts(extendedValue, neutralValue)) {
      return extendedValue as T;
    }
    return (this.stateProperties.find(property, neutralValue) as T | undefined) ?? fallback;
  }

  /** The hidden state with all its sources; `hidden` is only the model's own value. */
  get isHidden(): boolean {
    return this.getStateProperty(OxStateProperty.hidden, this.hidden, false, false);
  }

  get status(): string {
    return this.getStateProperty(OxStateProperty.status, this.statusValue, false, '');
  }

  /** Runs whenever a state has been set through a source. */
  onStateChange(_property: OxStateProperty): void {}

  /** The styles of a component that its owner places. */
  protected get placement(): Record<string, string> | null {
    const { top, bottom, left, right } = this.objectModel;
    return (top ?? bottom ?? left ?? right) === undefined
      ? null
      : {
          position: 'absolute',
          top: getLayoutValue(top),
          bottom: getLayoutValue(bottom),
          left: getLayoutValue(left),
          right: getLayoutValue(right),
        };
  }
}
