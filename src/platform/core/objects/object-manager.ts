import { Injectable } from '@angular/core';
import { OxObjectKind } from '../enums/object-enums';
import type { OxModelObject } from './model-object';

/** What the manager needs of a registered object; components also carry a `guid`. */
export type OxManagedObject = Pick<OxModelObject, 'objectKind' | 'objectId' | 'objectName'> & {
  guid?: string;
};

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type AbstractType<T> = abstract new (...args: any[]) => T;

const componentClass = 'ox-component';

/** Knows every live service, component and directive of the platform. */
@Injectable({ providedIn: 'root', useFactory: () => OxObjectManager.current })
export class OxObjectManager {
  private static instance?: OxObjectManager;

  /** The page's manager, made on first use. */
  static get current(): OxObjectManager {
    return OxObjectManager.instance ?? new OxObjectManager();
  }

  static set current(manager: OxObjectManager) {
    OxObjectManager.instance = manager;
  }

  readonly components: OxManagedObject[] = [];
  readonly services: OxManagedObject[] = [];
  readonly directives: OxManagedObject[] = [];

  constructor() {
    OxObjectManager.current = this;
  }

  add(object: OxManagedObject | null | undefined): void {
    this.listOf(object)?.push(object!);
  }

  remove(object: OxManagedObject | null | undefined): void {
    const list = this.listOf(object);
    const index = list?.indexOf(object!) ?? -1;
    if (index >= 0) {
      list!.splice(index, 1);
    }
  }

  getComponentByType<T>(type: AbstractType<T>): T | undefined {
    return this.components.find((component) => component instanceof type) as T | undefined;
  }

  getServiceByType<T>(type: AbstractType<T>): T | undefined {
    return this.services.find((service) => service instanceof type) as T | undefined;
  }

  /** Finds a service by its object name, ignoring case. */
  getServiceByName(name: string): OxManagedObject | undefined {
    const wanted = name.toLowerCase();
    return this.services.find((service) => service.objectName?.toLowerCase() === wanted);
  }

  findComponentByObjectId(objectId: string | null | undefined): OxManagedObject | undefined {
    return objectId
      ? this.components.find((component) => component.objectId === objectId)
      : undefined;
  }

  /** The component whose host is exactly the given element. */
  findComponentByElement(element: Element | null | undefined): OxManagedObject | undefined {
    return this.findOwner(element);
  }

  /** The component of the nearest element, the given one included, that matches the selector. */
  findParentComponent(element: Element, selector: string): OxManagedObject | undefined {
    for (
      let match = element.closest(selector);
      match;
      match = match.parentElement?.closest(selector) ?? null
    ) {
      if (match.classList.contains(componentClass)) {
        return this.findOwner(match);
      }
    }
    return undefined;
  }

  /** The component that holds the element; goes no further up when the filter refuses it. */
  findClosestComponent(
    element: Element,
    filter?: (component: OxManagedObject) => boolean,
  ): OxManagedObject | undefined {
    return this.findOwner(element.closest(`.${componentClass}`), filter);
  }

  /** The component of the first descendant that matches; with a filter, the first one accepted. */
  findChildComponent(
    element: Element,
    selector: string,
    filter?: (component: OxManagedObject) => boolean,
  ): OxManagedObject | undefined {
    const matches = Array.from(element.querySelectorAll(selector)).filter((match) =>
      match.classList.contains(componentClass),
    );
    if (!filter) {
      return this.findOwner(matches[0]);
    }
    return matches
      .map((match) => this.findOwner(match))
      .find((component) => component !== undefined && filter(component));
  }

  private findOwner(
    element: Element | null | undefined,
    filter?: (component: OxManagedObject) => boolean,
  ): OxManagedObject | undefined {
    const objectId = element?.getAttribute('ox-object-id');
    if (!objectId) {
      return undefined;
    }
    const guid = element!.getAttribute('ox-guid');
    return this.components.find(
      (component) =>
        component.objectId === objectId &&
        (!guid || component.guid === guid) &&
        (!filter || filter(component)),
    );
  }

  private listOf(object: OxManagedObject | null | undefined): OxManagedObject[] | undefined {
    switch (object?.objectKind) {
      case OxObjectKind.Component:
        return this.components;
      case OxObjectKind.Directive:
        return this.directives;
      case OxObjectKind.Service:
        return this.services;
      default:
        return undefined;
    }
  }
}
