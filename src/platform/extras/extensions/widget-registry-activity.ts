import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OxActivityResult } from '@platform/core/activities/activity-service';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxExtensionMethod } from './capability';

/** Where a widget is found. */
export interface OxWidgetAddress {
  url?: string;
  /** The page on which the widget is set up. */
  setupUrl?: string;
}

export interface OxWidgetRegistryArguments {
  id?: string;
  /** Filled by the application's handler. */
  widgets: OxWidgetAddress[];
}

/** Where an application tells the platform the addresses of its widgets. */
@Injectable({ providedIn: 'root' })
export class OxWidgetRegistryActivity extends OxGenericActivityService {
  override readonly activityName = 'WidgetRegistry';
  /** The widgets that every application knows. */
  readonly WellKnownAppWidgets: Readonly<Record<string, OxWidgetAddress>> = {};

  getWidgets(args: OxWidgetRegistryArguments): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, OxExtensionMethod.getWidget);
  }

  setWidgets(args: OxWidgetRegistryArguments): Observable<OxActivityResult[]> {
    return this.performActivity(args, OxActivityPhase.onActivity, OxExtensionMethod.setWidgets);
  }
}
