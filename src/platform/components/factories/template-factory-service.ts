/*
 * Keeps templates in a map by id and announces each added one on a subject, so that whoever looked
 * in vain can wait for the registration. The outlet does just that: it calls get first and
 * subscribes to onAdded only when an id isn't found.
 */
import { Injectable } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';

export interface OxTemplateRegistration {
  templateId: string;
  template: TemplateRef<unknown>;
}

/** Knows templates by an id. */
@Injectable({ providedIn: 'root' })
export class OxTemplateFactoryService extends OxServiceBase {
  private readonly templates = new Map<string, TemplateRef<unknown>>();
  private readonly added = new Subject<OxTemplateRegistration>();

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxTemplateFactoryService', configKey: 'ox.template.factory' };
  }

  add(templateId: string, template: TemplateRef<unknown>): void {
    // The map is filled before the subject fires, so a listener that calls get already finds the
    // template. Adding an id again replaces its template and is announced too.
    this.templates.set(templateId, template);
    this.added.next({ templateId, template });
  }

  get(templateId: string): TemplateRef<unknown> | undefined {
    // Ids must match exactly here.
    return this.templates.get(templateId);
  }

  remove(templateId: string): void {
    // Nothing is announced.
    this.templates.delete(templateId);
  }

  clear(): void {
    this.templates.clear();
  }

  /** The registrations from now on. */
  onAdded(): Observable<OxTemplateRegistration> {
    return this.added.asObservable();
  }
}
