import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxAppRootComponent } from '@platform/app/app-root-component';

/** The client's root component. */
@Component({
  selector: 'app-root',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxAppRootComponent],
  template: `<ox-app-root />`,
})
export class AppComponent {}
