/*
 * Shows a single heading with the name that the application service holds; it takes no input and
 * changes nothing.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxApplicationService } from '@platform/app/application-service';

/** The first page: names the application. */
@Component({
  selector: 'app-start-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `<main>
    <h1>{{ application.name }}</h1>
  </main>`,
})
export class StartPage {
  protected readonly application = inject(OxApplicationService);
}
