/*
 * Keeps a map from ids to component types and creates the registered components inside view
 * containers. Each way of creating ends in `createComponent`, which looks the id up, empties the
 * container and then hands children and model to the new instance. A type given without an id is
 * first looked up among the registrations and added if it is new. Subscribers hear of each
 * addition, but not of removals.
 */
import { Injectable } from '@angular/core';
import type { ComponentRef, EnvironmentInjector, Type, ViewContainerRef } from '@angular/core';
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxAnyComponent } from '../base/component-model';

export interface OxComponentRegistryEntry {
  id?: string;
  type: Type<unknown>;
}

export interface OxComponentRegistration extends OxComponentRegistryEntry {
  id: string;
  /** Where the component takes its services from, when its screen brought some of its own. */
  resolver?: EnvironmentInjector;
}

/**
 * Shared by the whole module and never reset, so a generated id is not handed out twice, even
 * after `clear`.
 */
let unnamedTypes = 0;

/** Knows component types by an id and creates them where a screen wants them. */
@Injectable({ providedIn: 'root' })
export class OxComponentFactoryService extends OxServiceBase {
  private readonly registrations = new Map<string, OxComponentRegistration>();
  /**
   * A plain subject keeps nothing, so a late subscriber misses earlier registrations.
   */
  private readonly added = new Subject<OxComponentRegistryEntry>();

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxComponentFactoryService', configKey: 'ox.component.factory' };
  }

  /**
   * A second registration under the same id replaces the first. The map is filled before the news
   * goes out, so a listener can create the component at once.
   */
  add(id: string, type: Type<unknown>, resolver?: EnvironmentInjector): void {
    this.registrations.set(id, { id, type, resolver });
    this.added.next({ id, type });
  }

  /**
   * An entry without an id is skipped silently.
   */
  addByRegistry(entry: OxComponentRegistryEntry, resolver?: EnvironmentInjector): void {
    if (entry.id) {
      this.add(entry.id, entry.type, resolver);
    }
  }

  get(id: string): OxComponentRegistration | undefined {
    return this.registrations.get(id);
  }

  remove(id: string): void {
    this.registrations.delete(id);
  }

  clear(): void {
    this.registrations.clear();
  }

  /** The registrations from now on. */
  onAdded(): Observable<OxComponentRegistryEntry> {
    return this.added.asObservable();
  }

  /** Puts the component registered under the id into the container, in place of all it held. */
  createComponent(
    id: string,
    container: ViewContainerRef,
    model?: object,
    children?: OxAnyComponent[],
  ): ComponentRef<unknown> | undefined {
    // Looked up before the container is cleared, so an unknown id leaves the present content in
    // place.
    const registration = this.get(id);
    if (!registration) {
      return undefined;
    }
    container.clear();
    const created = container.createComponent(registration.type, {
      environmentInjector: registration.resolver,
    });
    // The constructor has already run by now and can't read what is assigned here. Plain
    // assignment also doesn't trigger `ngOnChanges`.
    const instance = created.instance as { components?: OxAnyComponent[]; model?: object };
    if (children?.length) {
      instance.components = children;
    }
    if (model) {
      // This is the id of the host element, not of the registration: a model with `id: 'total'`
      // gives an element with the id `total`.
      const { id: elementId } = model as { id?: string };
      if (elementId) {
        created.location.nativeElement.id = elementId;
      }
      instance.model = model;
    }
    return created;
  }

  /** The same for a type, which is registered under an id of its own when it is new. */
  createComponentFromType(
    type: Type<unknown> | undefined,
    container: ViewContainerRef,
    model?: object,
  ): ComponentRef<unknown> | undefined {
    if (!type) {
      return undefined;
    }
    // The first registration of the type wins: if it was added as `a` and then as `b`, `a` is
    // used, together with its resolver.
    let id = [...this.registrations.values()].find((entry) => entry.type === type)?.id;
    if (id === undefined) {
      id = `__ox_component_${unnamedTypes++}`;
      this.add(id, type);
    }
    return this.createComponent(id, container, model);
  }

  /**
   * A string is taken as an id, anything else as a type; `undefined` creates nothing and leaves
   * the container alone.
   */
  createComponentFromTypeOrId(
    typeOrId: Type<unknown> | string | undefined,
    container: ViewContainerRef,
    model?: object,
  ): ComponentRef<unknown> | undefined {
    return typeof typeOrId === 'string'
      ? this.createComponent(typeOrId, container, model)
      : this.createComponentFromType(typeOrId, container, model);
  }
}
