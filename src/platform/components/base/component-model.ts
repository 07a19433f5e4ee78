import type { ElementRef } from '@angular/core';
import type {
  OxComponentCreationContext,
  OxComponentKind,
  OxLifeCycleStage,
} from '@platform/core/enums/control-enums';
import type { OxModel } from '@platform/core/objects/model-object';
import type { OxBaseComponent } from './base-component';

/** A component with whatever model it has. */
export type OxAnyComponent = OxBaseComponent<any>;

/** The one argument of every component and directive event. */
export interface OxComponentEventArgs<TModel = OxComponentModel, TEvent = any> {
  /** The event's name, such as "oxOnClick". */
  eventId: string;
  model: TModel;
  /** The raw event, or what the raiser passes on. */
  event: TEvent;
}

export type OxComponentEventHandler = (args: OxComponentEventArgs<any>) => void;

/** What OX_EVENT_COMPONENT_LIFE_CYCLE carries. */
export interface OxComponentLifeCycleArgs {
  component: OxAnyComponent;
  model: OxModel;
  eventName: OxLifeCycleStage;
}

/** An object that follows a component's life, changes and events from outside. */
export interface OxComponentExtension {
  component?: OxAnyComponent;
  onNgOnInit?(): void;
  onNgAfterContentInit?(): void;
  onNgAfterViewInit?(): void;
  onNgOnDestroy?(): void;
  onModelChange?(key: string, current: unknown, previous: unknown): void;
  onModelExtendedPropsChange?(key: string, current: unknown, previous: unknown): void;
  oxOnEvent?(args: OxComponentEventArgs): void;
}

/**
 * The model of a component: a plain record that its owner changes in place and the page follows.
 * A function under an event's name (`oxOnClick`) handles that event.
 */
export interface OxComponentModel extends OxModel {
  /** The component's id; focus requests name it. */
  id?: string;
  guid?: string;
  componentElementRef?: ElementRef<HTMLElement>;
  // The concrete class is the owner's business.
  componentInstance?: any;
  /** Free extension values; those named after a state property also set that state. */
  extendedProps?: Record<string, unknown>;
  hidden?: boolean;
  componentCreationContext?: OxComponentCreationContext;
  personalizable?: boolean;
  customizable?: boolean;
  alignment?: string;
  componentType?: OxComponentKind;
  /** CSS classes for the host element. */
  classes?: string[];
  disabled?: boolean;
  readonly?: boolean;
  required?: boolean;
  statusValue?: string;
  isShortControl?: boolean;
  preventAutoFocus?: boolean;
  isDesignMode?: boolean;
  supportsFocus?: boolean;
  autoFocus?: boolean;
  /** Focus once, then place `textValueAfterBinding`; both are cleared after use. */
  autoFocusAfterBinding?: boolean;
  textValueAfterBinding?: string;
  tabIndex?: number;
  userData?: unknown;
  width?: number | string;
  height?: number | string;
  top?: number | string;
  bottom?: number | string;
  left?: number | string;
  right?: number | string;
  extendedComponent?: OxComponentExtension;
  /** Whether the component may lose the focus. */
  onBlurValidate?: boolean | (() => boolean | void);
  /** Whether `extendedProps` no longer sets states. */
  disableExtendedProperty?: boolean;
  /** False stops the life-cycle broadcasts. */
  lifeCycleEvents?: boolean;
  isEmbeddedOnGrid?: boolean;
  onModelInstanceSet?(component: OxAnyComponent): void;
  onModelChange?(key: string, current: unknown, previous: unknown): void;
  onModelExtendedPropsChange?(key: string, current: unknown, previous: unknown): void;
  /** Receives every event that has no handler of its own name. */
  oxOnComponentEvent?: OxComponentEventHandler;
  oxOnClick?: OxComponentEventHandler;
  oxOnKeyDown?: OxComponentEventHandler;
  oxOnKeyUp?: OxComponentEventHandler;
  oxOnKeyPress?: OxComponentEventHandler;
  /** Receives the new width and height of a component that was resized. */
  oxOnSizeChange?: OxComponentEventHandler;
}
