import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { OxSysConfigService } from '@platform/core/sys-config-service';

/** The client's root component. */
@Component({
  selector: 'app-root',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [RouterOutlet],
  template: `<main>
      <h1>{{ name }}</h1>
    </main>
    <router-outlet />`,
})
export class AppComponent {
  protected readonly name = inject(OxSysConfigService).section<{ name?: string }>('ox.application')
    ?.name;
}
