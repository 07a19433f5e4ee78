import { Injectable, Injector, NgZone, RendererFactory2 } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxLogService } from '@platform/core/log/log-service';
import { OxObjectManager } from '@platform/core/objects/object-manager';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxViewServicePort } from '@platform/core/ports/view-service-port';
import { OxSysConfigService } from '@platform/core/start/sys-config-service';
import { OxUtilsService } from '@platform/core/utils-service';
import type { OxAnyComponent, OxComponentModel } from './component-model';

/** The services that every component needs, and the few facts that components share. */
@Injectable({ providedIn: 'root' })
export class OxComponentSharedService {
  readonly renderer = this.rendererFactory.createRenderer(null, null);
  /** Whether a view that loads its data may still place the focus. */
  focusOnViewLoaded = true;
  /** Whether the focus is going back to a control; the one that loses it has no say in that. */
  isFocusReturning = false;
  /** Set by an application whose own title the crumb bar begins with, in place of the first page's. */
  titleSet = false;
  private readonly completion = new Subject<boolean>();
  private readonly settingValue = new BehaviorSubject(false);
  private currentComponent: OxAnyComponent | null = null;
  private previousComponent: OxAnyComponent | null = null;

  constructor(
    readonly injector: Injector,
    readonly zone: NgZone,
    readonly sharedService: OxSharedService,
    readonly oxObjectManagerSvc: OxObjectManager,
    readonly oxSysConfigSvc: OxSysConfigService,
    readonly oxUtils: OxUtilsService,
    readonly oxEvents: OxEventService,
    readonly oxLocalizationSvc: OxLocalizationService,
    readonly oxLog: OxLogService,
    private readonly rendererFactory: RendererFactory2,
  ) {}

  get viewService(): OxViewServicePort | undefined {
    return this.sharedService.viewService as unknown as OxViewServicePort | undefined;
  }

  /** Whether a bound control's value write is running. */
  get isSettingComponentValue(): boolean {
    return this.settingValue.value;
  }

  set isSettingComponentValue(isSetting: boolean) {
    this.settingValue.next(isSetting);
  }

  /** Reports the end of a value write: true when it was accepted. */
  set componentValueChangeSuccess(success: boolean) {
    this.completion.next(success);
    this.isSettingComponentValue = false;
  }

  /** The results of the controls' value writes. */
  onComponentValueChangeComplete(): Observable<boolean> {
    return this.completion.asObservable();
  }

  /** Notes the component that took the focus. */
  setCurrentComponent(component: OxAnyComponent): void {
    this.previousComponent = this.currentComponent;
    this.currentComponent = component;
  }

  getCurrentComponent(): OxAnyComponent | null {
    return this.currentComponent;
  }

  getPreviousComponent(): OxAnyComponent | null {
    return this.previousComponent;
  }

  /** Forgets a component that goes away. */
  checkOnDestroy(component: OxAnyComponent): void {
    if (this.currentComponent === component) {
      this.currentComponent = null;
    }
    if (this.previousComponent === component) {
      this.previousComponent = null;
    }
  }

  /** Whether the start argument "logEvents" asks for component events on the console. */
  getComponentEventLogging(): boolean {
    return !!this.sharedService.getInputArgument('logEvents');
  }

  browserSupportsResizeObservers(target: Window): boolean {
    return 'ResizeObserver' in target;
  }

  /** Focuses the first control under the element that wants it, on the next tick. */
  setFocusOnEditableComponent(element?: Element): void {
    setTimeout(() => {
      this.focusOnViewLoaded = true;
      this.viewService?.setFocus(element);
    });
  }

  addRemoveClass(element: Element | null | undefined, className: string, add = true): void {
    if (!element || !className) {
      return;
    }
    if (add) {
      this.renderer.addClass(element, className);
    } else {
      this.renderer.removeClass(element, className);
    }
  }

  /** Adds a class to the model's list, which is replaced so that the component notices. */
  addModelClass(model: OxComponentModel | undefined, className: string): void {
    this.sharedService.addModelClass(model, className);
  }

  removeModelClass(model: OxComponentModel | undefined, className: string): void {
    const classes = model?.classes;
    for (let index = classes?.length ?? 0; index-- > 0;) {
      if (classes![index] === className) {
        classes!.splice(index, 1);
      }
    }
  }
}
