import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  QueryList,
  ViewChild,
  ViewChildren,
  inject,
} from '@angular/core';
import type { AfterContentInit, AfterViewInit, DoCheck, OnDestroy, OnInit } from '@angular/core';
import { OxComponentCreationContext, OxLifeCycleStage } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxObjectKind } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { copyProperties } from '@platform/core/objects/copy-properties';
import { OxSubscriptionSink } from '@platform/core/subscription-sink';
import { findComponentsBelow } from './child-components';
import { findInput, focusAutomatically, focusInnerControl, isFocusMeant } from './component-focus';
import type { FocusRequest, Focusable } from './component-focus';
import type {
  OxAnyComponent,
  OxComponentEventArgs,
  OxComponentExtension,
  OxComponentLifeCycleArgs,
  OxComponentModel,
} from './component-model';
import { takeOverEarlyInputs } from './early-inputs';
import { setElementSize } from './element-size';
import type { OxComponentSize } from './element-size';
import { outputOf, routeEvent } from './event-routing';
import { OxModelBackedComponent } from './model-backed-component';
import { ShallowDiffer } from './shallow-differ';

/** Both refer back to the component and change only with it. */
const untrackedFields = new Set(['componentInstance', 'componentElementRef']);

/**
 * Base of every visual component. One model object carries all its settings and event handlers; the
 * component keeps the very object it is given and follows later changes to it.
 */
@Directive()
export abstract class OxBaseComponent<TModel extends OxComponentModel = OxComponentModel>
  extends OxModelBackedComponent<TModel>
  implements OnInit, AfterContentInit, AfterViewInit, DoCheck, OnDestroy
{
  /** Child components handed in by a parent or a factory. */
  @Input() components: OxAnyComponent[] = [];

  @Output() readonly oxOnEvent = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnKeyDown = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnKeyUp = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnKeyPress = new EventEmitter<OxComponentEventArgs>();

  @ViewChild('oxComponentTopElement', { read: ElementRef })
  oxComponentTopElement?: ElementRef<HTMLElement>;
  @ViewChild('oxComponentSizeElement', { read: ElementRef })
  oxComponentSizeElement?: ElementRef<HTMLElement>;
  /** The element or component that receives the focus. */
  @ViewChild('oxComponentFocusElement')
  oxComponentFocusElement?: ElementRef<HTMLElement> | Focusable;
  @ViewChildren('oxInternalComponent') private internalComponents?: QueryList<OxAnyComponent>;

  readonly elementReference = inject<ElementRef<HTMLElement>>(ElementRef);
  /** The key codes that controls report from their own key handlers: Enter and Escape. */
  protected readonly keyboardKeys: readonly number[] = [13, 27];
  /** The inner control, when a subclass names one. */
  protected nativeControl?: Focusable & { value?: unknown };

  ngInitCompleted = false;
  ngAfterContentInitCompleted = false;
  ngAfterViewInitCompleted = false;
  ngDestroyCompleted = false;
  userModelInitialized = false;
  private isInternal = false;
  private isBlurPrevented = false;
  private sink?: OxSubscriptionSink;
  private readonly modelDiffer = new ShallowDiffer((...change) =>
    this.doModelValueChange(...change),
  );
  private readonly extendedPropsDiffer = new ShallowDiffer((...change) =>
    this.doExtendedModelValueChange(...change),
  );

  constructor() {
    super();
    const model = this.objectModel;
    model.extendedProps = {};
    model.componentCreationContext = OxComponentCreationContext.Standard;
    this.attachTo(model);
    this.setObjectKind(OxObjectKind.Component);
    this.oxComponentShared.oxObjectManagerSvc.add(this);
    this.broadcastLifeCycleEvent(OxLifeCycleStage.Constructor);
    model.onModelInstanceSet?.(this);
  }

  // Attaching the model

  @Input()
  get model(): TModel {
    return this.objectModel;
  }

  set model(model: TModel | null | undefined) {
    if (model) {
      this.setModel(model);
    }
  }

  override getDefaultModel(): Partial<TModel> {
    return {
      extendedProps: {},
      hidden: false,
      componentCreationContext: OxComponentCreationContext.Standard,
      personalizable: true,
      customizable: true,
      alignment: 'Left',
    } as Partial<TModel>;
  }

  override setModel(model: TModel): void {
    if (!model) {
      return;
    }
    if (!this.ngInitCompleted && !this.userModelInitialized) {
      const defaults = this.getDefaultModel();
      copyProperties(this.config, defaults, { overwrite: true, onlyExisting: true });
      takeOverEarlyInputs(this.objectModel, model, defaults);
    }
    super.setModel(model);
    this.attachTo(model);
    this.initializeModel();
    this.setModelUpdateOptions();
    this.userModelInitialized = true;
    model.onModelInstanceSet?.(this);
  }

  /**
   * The configuration has been read before any component exists, so it is taken at once: what the
   * template or the owner sets afterwards wins.
   */
  override async mergeConfigIntoModel(): Promise<void> {
    for (const name of [this.objectModel.configKey ?? '', 'ox-component']) {
      copyProperties(this.sysConfigService.section<object>(name), this.config, { overwrite: true });
    }
    copyProperties(this.config, this.objectModel, { overwrite: true, onlyExisting: true });
    await Promise.resolve();
    this.announceConfigured();
  }

  private attachTo(model: TModel): void {
    model.componentElementRef = this.elementReference;
    model.componentInstance = this;
    if (model.extendedComponent) {
      model.extendedComponent.component = this;
    }
  }

  // Life cycle

  ngOnInit(): void {
    this.ngInitCompleted = true;
    this.broadcastLifeCycleEvent(OxLifeCycleStage.OnInit);
    this.extendedComponent?.onNgOnInit?.();
    this.setModelUpdateOptions();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<FocusRequest | undefined>(OxEvents.OxSetFocus)
      .subscribe((request) => this.onSetFocusEvent(request));
  }

  ngAfterContentInit(): void {
    this.ngAfterContentInitCompleted = true;
    this.extendedComponent?.onNgAfterContentInit?.();
  }

  ngAfterViewInit(): void {
    this.ngAfterViewInitCompleted = true;
    this.getInternalComponents().forEach((component) => component.internalComponent?.(true));
    this.writeGuidAttribute();
    this.addModelClasses();
    this.setSize(this.objectModel);
    focusAutomatically(this);
    this.broadcastLifeCycleEvent(OxLifeCycleStage.AfterViewInit);
    this.extendedComponent?.onNgAfterViewInit?.();
  }

  ngDoCheck(): void {
    this.modelDiffer.check(this.objectModel);
    if (this.objectModel.extendedProps) {
      this.extendedPropsDiffer.check(this.objectModel.extendedProps);
    }
  }

  ngOnDestroy(): void {
    const model = this.objectModel;
    this.oxComponentShared.oxObjectManagerSvc.remove(this);
    // Another component may have taken the model over meanwhile.
    if (model.componentInstance === this) {
      delete model.componentInstance;
    }
    if (model.componentElementRef === this.elementReference) {
      delete model.componentElementRef;
    }
    this.broadcastLifeCycleEvent(OxLifeCycleStage.OnDestroy);
    this.extendedComponent?.onNgOnDestroy?.();
    this.sink?.unsubscribe();
    this.sink = undefined;
    this.ngDestroyCompleted = true;
    this.destroyConfiguration();
  }

  broadcastLifeCycleEvent(eventName: OxLifeCycleStage): void {
    if (this.objectModel.lifeCycleEvents !== false) {
      const args: OxComponentLifeCycleArgs = {
        component: this,
        model: this.objectModel,
        eventName,
      };
      this.oxComponentShared.oxEvents.broadcast(OxEvents.OxComponentLifeCycle, args);
    }
  }

  // What subclasses may override

  /** Hears of every changed field of the model, also before the view exists. */
  onModelValueChange(
    _key: string,
    _current: unknown,
    _previous: unknown,
    _kind: OxModelChangeKind,
  ): void {}

  onModelExtendedPropsChange(
    _key: string,
    _current: unknown,
    _previous: unknown,
    _kind: OxModelChangeKind,
  ): void {}

  setModelUpdateOptions(): void {}

  /** Hears of every request for the focus, and answers the one that means this component. */
  onSetFocusEvent(request: FocusRequest | undefined): void {
    if (isFocusMeant(this.objectModel, request)) {
      this.setFocus();
    }
  }

  /** Runs when a blur has passed its validation. */
  onLeaveFocus(): void {}

  /** Runs every time a model is attached. */
  initializeModel(): void {}

  // Properties

  /** Subscriptions that end with the component. */
  get subs(): OxSubscriptionSink {
    return (this.sink ??= new OxSubscriptionSink());
  }

  get guid(): string | undefined {
    return this.objectModel.guid;
  }

  setGuid(guid: string | undefined): void {
    this.objectModel.guid = guid;
    this.writeGuidAttribute();
  }

  @Input()
  get extendedComponent(): OxComponentExtension | undefined {
    return this.objectModel.extendedComponent;
  }

  set extendedComponent(extension: OxComponentExtension | undefined) {
    this.objectModel.extendedComponent = extension;
    if (extension) {
      extension.component = this;
    }
  }

  get oxComponent(): this {
    return this;
  }

  /** Whether the component has been initialised; the same as `ngInitCompleted`. */
  get onInitCompleted(): boolean {
    return this.ngInitCompleted;
  }

  /** Whether the view has been drawn; the same as `ngAfterViewInitCompleted`. */
  get onAfterViewInitCompleted(): boolean {
    return this.ngAfterViewInitCompleted;
  }

  /** What receives the focus; the same as `oxComponentFocusElement`. */
  get oxFocusElementRef(): ElementRef<HTMLElement> | Focusable | undefined {
    return this.oxComponentFocusElement;
  }

  /** The inner control when there is one, else the component itself. */
  get baseControl(): Focusable & { value?: unknown } {
    return this.nativeControl ?? this;
  }

  get baseControlHasValue(): boolean {
    return this.baseControl.value !== undefined;
  }

  /** Whether the component belongs to another component's own template. */
  internalComponent(isInternal?: boolean): boolean {
    return (this.isInternal = isInternal ?? this.isInternal);
  }

  /** Whether a change of the current view keeps the focus here. */
  preventBlurByViewChange(isPrevented?: boolean): boolean {
    return (this.isBlurPrevented = isPrevented ?? this.isBlurPrevented);
  }

  // Events

  /**
   * Raises an event: exactly one handler receives it, the first that exists of the model's function
   * of that name, the model's `oxOnComponentEvent`, the output of that name and `oxOnEvent`. The
   * output named by `outputName` emits the raw event besides.
   */
  oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    if (eventId === 'oxOnKeyDown') {
      this.oxComponentShared.viewService?.executeActionOnKeyDown(event, eventId);
    }
    if (this.oxComponentShared.getComponentEventLogging()) {
      // Never the model or the event: they hold what users type, passwords included.
      console.log('oxEventHandler', eventId, this.objectName, this.objectId);
    }
    if (eventId === 'oxOnBlur' && !this.mayLoseFocus(event)) {
      return;
    }
    const model = this.objectModel;
    const args: OxComponentEventArgs = { eventId, model, event };
    routeEvent(this, args);
    if (outputName) {
      outputOf(this, outputName)?.emit(event);
    }
    this.extendedComponent?.oxOnEvent?.(args);
  }

  stopPropagation(event: unknown): void {
    const stoppable = event as Partial<Event> | undefined;
    stoppable?.preventDefault?.();
    stoppable?.stopPropagation?.();
  }

  private mayLoseFocus(event: unknown): boolean {
    const shared = this.oxComponentShared;
    shared.focusOnViewLoaded = false;
    if (this.preventBlurByViewChange()) {
      this.stopPropagation(event);
      this.takeFocusBack();
      return false;
    }
    const { onBlurValidate } = this;
    const isValid =
      shared.isFocusReturning ||
      (typeof onBlurValidate === 'function' ? onBlurValidate() : onBlurValidate) !== false;
    if (isValid) {
      this.onLeaveFocus();
    } else {
      this.stopPropagation(event);
      setTimeout(() => this.takeFocusBack());
    }
    return isValid;
  }

  // Focus

  /** Whether the component holds something that its user is still entering. */
  get isTyping(): boolean {
    return false;
  }

  setFocus(flag?: boolean): void {
    focusInnerControl(this, flag);
  }

  /** Takes the focus back from another control, which can't hold on to it. */
  takeFocusBack(): void {
    const shared = this.oxComponentShared;
    shared.isFocusReturning = true;
    this.setFocus();
    shared.isFocusReturning = false;
  }

  /** Writes the text into the first input inside the component. */
  setText(text: string): void {
    const input = findInput(this);
    if (input) {
      input.value = text;
    }
  }

  doBlur(): void {
    findInput(this)?.blur();
  }

  // Host element

  isElementHidden(): boolean {
    return this.elementReference.nativeElement.style.display === 'none';
  }

  addRemoveClass(className: string, add = true): void {
    this.oxComponentShared.addRemoveClass(this.elementReference.nativeElement, className, add);
  }

  /** Applies the given sizes to the size element, when the component has one. */
  setSize(size: OxComponentSize | undefined, raiseEvent = false): void {
    const target = this.oxComponentSizeElement?.nativeElement;
    if (!target || !size) {
      return;
    }
    setElementSize(target, size);
    if (raiseEvent) {
      this.oxEventHandler('oxOnSizeChange', size);
    }
  }

  private writeGuidAttribute(): void {
    this.elementReference.nativeElement.setAttribute('ox-guid', this.guid ?? '');
  }

  private addModelClasses(): void {
    this.objectModel.classes?.forEach((className) => this.addRemoveClass(className));
  }

  private doModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    if (untrackedFields.has(key)) {
      return;
    }
    this.onModelValueChange(key, current, previous, kind);
    if (!this.ngAfterViewInitCompleted) {
      return;
    }
    this.objectModel.onModelChange?.(key, current, previous);
    this.extendedComponent?.onModelChange?.(key, current, previous);
    switch (key) {
      case 'guid':
        this.writeGuidAttribute();
        break;
      case 'extendedComponent':
        this.extendedComponent = current as OxComponentExtension | undefined;
        break;
      case 'width':
      case 'height':
        this.setSize({ [key]: current as number | string }, true);
        break;
      case 'classes':
        this.addModelClasses();
        break;
    }
  }

  private doExtendedModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    this.onModelExtendedPropsChange(key, current, previous, kind);
    this.objectModel.onModelExtendedPropsChange?.(key, current, previous);
    this.extendedComponent?.onModelExtendedPropsChange?.(key, current, previous);
  }

  // Child components

  /** The live components below this one; those inside another child only when asked for. */
  findContainerComponents(includeNested = false): OxAnyComponent[] {
    return findComponentsBelow(
      this.elementReference.nativeElement,
      this.oxComponentShared.oxObjectManagerSvc,
      includeNested,
    );
  }

  getChildComponents(excludeInternal = true, includeNested = false): OxAnyComponent[] {
    const components = this.findContainerComponents(includeNested);
    return excludeInternal
      ? components.filter((component) => !component.internalComponent())
      : components;
  }

  /** The components of this component's own template. */
  getInternalComponents(): OxAnyComponent[] {
    return this.internalComponents?.toArray() ?? [];
  }
}
