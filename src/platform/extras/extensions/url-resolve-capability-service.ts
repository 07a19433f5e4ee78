/*
 * Answers requests for a widget's address by looking the widget up in the registry and writing the
 * result into the request itself. Registration installs the handler; each request then runs
 * through the lookup, and placeholders in both addresses are filled from the fields of the
 * widget's model. The arguments come back in either case, so a caller sees from the widget's
 * addresses whether anything was found.
 */
import { Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxCapabilityId } from './capability';
import type { OxCapabilityArguments } from './capability';
import { OxCapabilityRegistryActivity } from './capability-registry-activity';
import { OxWidgetRegistryActivity } from './widget-registry-activity';
import type { OxWidgetAddress } from './widget-registry-activity';

/** What the model of `IResolveUrl` holds: a widget whose address is wanted. */
export interface OxResolveUrlModel {
  embeddedAppWidget: OxWidgetAddress & { id?: string; model?: object };
}

/** Finds the addresses of widgets in the widget registry. */
@Injectable({ providedIn: 'root' })
export class OxUrlResolveCapabilityService extends OxServiceBase {
  constructor(
    sharedService: OxSharedService,
    private readonly capabilityRegistry: OxCapabilityRegistryActivity,
    private readonly widgetRegistry: OxWidgetRegistryActivity,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxUrlResolveCapabilityService', configKey: 'ox.app.extensions' };
  }

  registerCapability(): void {
    this.capabilityRegistry.registerCapability<OxResolveUrlModel>({
      capability: { id: OxCapabilityId.IResolveUrl },
      handler: (args) => this.resolve(args),
    });
  }

  private resolve(args: OxCapabilityArguments<OxResolveUrlModel>): Observable<unknown> {
    // The request has to carry a model; without one this line throws.
    const { embeddedAppWidget } = args.capability.model!;
    return this.widgetRegistry.getWidgets({ id: embeddedAppWidget.id, widgets: [] }).pipe(
      map((results) => {
        const widgets: OxWidgetAddress[] | undefined = results[0]?.result?.widgets;
        // Only the first result counts, and it must name exactly one widget. With none or several
        // the addresses stay as they were.
        if (widgets?.length === 1) {
          const [{ url, setupUrl }] = widgets;
          // Each address is filled separately, so a field used up in one is still available for
          // the other.
          embeddedAppWidget.url = fillAddress(url, embeddedAppWidget.model);
          embeddedAppWidget.setupUrl = fillAddress(setupUrl, embeddedAppWidget.model);
        }
        return args;
      }),
    );
  }
}

/** Puts each field's value into the first place where the address has its name after a colon. */
export function fillAddress(address: string | undefined, fields: object = {}): string | undefined {
  // Fields are taken out of this map as they are used, which limits each to one place.
  const values = new Map<string, unknown>(Object.entries(fields));
  // Of "site" and "siteId" the longer one is meant wherever both fit.
  const names = [...values.keys()]
    .sort((one, other) => other.length - one.length)
    .map((name) => name.replace(/[^\w]/g, '\\$&'));
  // Without names the pattern below would match every bare colon.
  if (!address || !names.length) {
    return address;
  }
  // With site 1 and siteId 2, ":site/:siteId/:site" becomes "1/2/:site": the longer name is tried
  // first, and the second ":site" stays because its value is used up. A function as replacement
  // also keeps "$" in values literal.
  return address.replace(new RegExp(`:(${names.join('|')})`, 'g'), (token, name: string) => {
    // A field that is null or undefined empties its place, while a name already used leaves the
    // token standing.
    const value = values.has(name) ? String(values.get(name) ?? '') : token;
    values.delete(name);
    return value;
  });
}
