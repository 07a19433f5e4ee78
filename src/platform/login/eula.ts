/*
 * Loads one HTML page of terms when the component is created, and shows it. The lower-cased name
 * of the operating system picks the page; an unlisted or unknown system gets eula.html. A failed
 * request is swallowed and leaves the component empty.
 */
import { HttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, catchError } from 'rxjs';
import { OxPlatformName } from '@platform/core/enums/object-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';

const folder = 'assets/eulas/';
const filesBySystem = new Map([
  [OxPlatformName.Android.toLowerCase(), 'eula-android.html'],
  [OxPlatformName.IOs.toLowerCase(), 'eula-ios.html'],
]);

/** The terms of service for the system that the application runs on. */
@Component({
  selector: 'ox-eula',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `<div [innerHTML]="eulaContents"></div>`,
  styles: `
    div {
      max-width: 42rem;
      margin: auto;
    }
  `,
})
export class OxEulaComponent {
  protected eulaContents = '';

  constructor() {
    const system = inject(OxFeatureDetectionService).features.platform.os?.toLowerCase() ?? '';
    // Has to stay in the constructor: inject, and takeUntilDestroyed without an argument, both
    // need the injection context.
    inject(HttpClient)
      .get(folder + (filesBySystem.get(system) ?? 'eula.html'), { responseType: 'text' })
      .pipe(
        catchError(() => EMPTY),
        takeUntilDestroyed(),
      )
      .subscribe((text) => (this.eulaContents = text));
  }
}
