import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
} from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OX_SHELL_PORT } from '@platform/core/ports/shell-port';
import { OX_VIEW_LOCK_PORT } from '@platform/core/ports/view-lock-port';
import type { OxViewServicePort } from '@platform/core/ports/view-service-port';
import { OxBaseComponent } from './base-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
  OxComponentModel,
} from './component-model';
import { ModelField } from './model-field';

export interface OxDesignableModel extends OxComponentModel {
  /** The control's label: a text, or the string id of one. */
  labelText?: string;
  designable?: boolean;
  /** Whether the component is the selected one in the designer. */
  isSelected?: boolean;
  draggable?: boolean;
  /** Whether every key is reported, not only those a control reports by itself. */
  enableKeyEvents?: boolean;
  /** Receives the events that design mode holds back. */
  oxOnDesignerEvent?: OxComponentEventHandler;
  oxOnEnterDesignMode?: OxComponentEventHandler;
  oxOnExitDesignMode?: OxComponentEventHandler;
}

type EventHandler = (event: any, further: unknown[]) => void;

/** Events by which a user reaches a component; a locked view swallows them. */
const interactionEvents = new Set([
  'oxOnClick',
  'oxOnKeyDown',
  'oxOnPopupOpen',
  'oxOnMouseDown',
  'oxOnMouseUp',
]);

const keyEvents = { keyup: 'oxOnKeyUp', keydown: 'oxOnKeyDown', keypress: 'oxOnKeyPress' } as const;

/** A component with a label, that can be shown in a designer and obeys the shell's view locks. */
@Directive()
export abstract class OxDesignableComponent<TModel extends OxDesignableModel = OxDesignableModel>
  extends OxBaseComponent<TModel>
  implements AfterViewInit
{
  @Input() @ModelField() designable?: boolean;
  @Input() @ModelField() isSelected?: boolean;
  @Input() @ModelField() draggable?: boolean;

  @Output() readonly oxOnEnterDesignMode = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnExitDesignMode = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnDesignerEvent = new EventEmitter<OxComponentEventArgs>();

  /** Where key listeners go; the focus element otherwise. */
  @ViewChild('oxKeybindingTarget', { read: ElementRef })
  protected oxKeybindingTarget?: ElementRef<HTMLElement>;

  protected readonly oxShellService = inject(OX_SHELL_PORT);
  protected readonly oxViewLockService = inject(OX_VIEW_LOCK_PORT);
  protected readonly allowedDesignerEvents = [
    'oxOnEnterDesignMode',
    'oxOnExitDesignMode',
    'oxOnStateChange',
    'oxOnClickCustomIcon',
    'oxOnColumnResize',
    'oxOnColumnReorder',
    'oxOnGroupChange',
    'oxOnDataStateChange',
    'oxOnAggregateChange',
    'oxOnPersonalizeColumnsPanelSave',
  ];
  private isInDesignMode = false;
  private keyListeners: (() => void)[] = [];

  /** The shell's view service, once there is one. */
  get oxViewService(): OxViewServicePort | undefined {
    return this.oxComponentShared.viewService;
  }

  @Input()
  get labelText(): string {
    return this.getString(this.objectModel.labelText);
  }

  set labelText(labelText: string | undefined) {
    this.objectModel.labelText = labelText;
  }

  @Input()
  get enableKeyEvents(): boolean | undefined {
    return this.objectModel.enableKeyEvents;
  }

  set enableKeyEvents(enable: boolean | undefined) {
    this.objectModel.enableKeyEvents = enable;
    this.bindKeyEvents();
  }

  override setModel(model: TModel): void {
    super.setModel(model);
    if (model) {
      this.invokeDesignMode(model.isDesignMode === true);
    }
  }

  override ngAfterContentInit(): void {
    super.ngAfterContentInit();
    if (this.oxComponentShared.viewService?.isDesignMode) {
      this.objectModel.isDesignMode = true;
    }
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.bindKeyEvents();
  }

  override ngOnDestroy(): void {
    this.oxComponentShared.checkOnDestroy(this);
    this.removeKeyListeners();
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'isDesignMode' && kind !== OxModelChangeKind.removed && !current !== !previous) {
      this.invokeDesignMode(!!current);
    }
    if (key === 'isDesignMode' || key === 'isSelected') {
      this.addRemoveClass('ox-selected-design-mode', !!(this.isDesignMode && this.isSelected));
    }
  }

  onEnterDesignMode(): void {}

  onExitDesignMode(): void {}

  /** Enters or leaves design mode, once however often it is asked for. */
  invokeDesignMode(enter: boolean): void {
    if (enter === this.isInDesignMode) {
      return;
    }
    this.isInDesignMode = enter;
    if (enter) {
      this.onEnterDesignMode();
      this.oxEventHandler('oxOnEnterDesignMode');
    } else {
      this.onExitDesignMode();
      this.oxEventHandler('oxOnExitDesignMode');
    }
  }

  addDesignerEvent(eventId: string): void {
    this.allowedDesignerEvents.push(eventId);
  }

  /** Adds the key listeners, or removes them when the model doesn't ask for key events. */
  bindKeyEvents(): void {
    this.removeKeyListeners();
    const focusElement = this.oxComponentFocusElement;
    const target =
      this.oxKeybindingTarget ?? (focusElement instanceof ElementRef ? focusElement : undefined);
    if (!target || !this.objectModel.enableKeyEvents) {
      return;
    }
    this.keyListeners = Object.entries(keyEvents).map(([name, eventId]) =>
      this.oxComponentShared.renderer.listen(target.nativeElement, name, (event: KeyboardEvent) =>
        this.oxEventHandler(eventId, event),
      ),
    );
  }

  /**
   * Hands an event to a control's own handler, or raises it when there is none, unless a locked view
   * swallows it.
   */
  oxEventHandlerConditional(
    eventId: string,
    event: unknown,
    handler?: EventHandler,
    thisArgument: unknown = this,
    ...further: unknown[]
  ): void {
    if (this.preventIfViewLockInProgress(eventId, event)) {
      return;
    }
    if (handler) {
      handler.call(thisArgument, event, further);
    } else {
      this.oxEventHandler(eventId, event);
    }
  }

  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    if (this.preventIfViewLockInProgress(eventId, event)) {
      return;
    }
    if (eventId === 'oxOnFocus' && !this.internalComponent()) {
      this.oxComponentShared.setCurrentComponent(this);
    }
    if (!this.isDesignMode || this.allowedDesignerEvents.includes(eventId)) {
      super.oxEventHandler(eventId, event, outputName);
    } else if (this.objectModel.oxOnDesignerEvent) {
      super.oxEventHandler('oxOnDesignerEvent', eventId);
    }
  }

  preventIfViewLockInProgress(eventId: string, event: unknown): boolean {
    return (
      interactionEvents.has(eventId) && this.oxViewLockService.preventEventIfLockInProgress(event)
    );
  }

  private removeKeyListeners(): void {
    this.keyListeners.forEach((remove) => remove());
    this.keyListeners = [];
  }
}
