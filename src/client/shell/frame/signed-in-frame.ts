import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { DataViewLogPublisher } from '@client/data/log/data-view-log-publisher';
import { COMPANY_HUB_PORT } from '@client/data/ports/company-hub-port';
import { MainMenu } from './main-menu';
import { ShortcutsFooter } from './shortcuts-footer';

/** What stands around the screens from the sign-in to the log-out: main menu and shortcuts. */
@Component({
  selector: 'app-signed-in-frame',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [ShortcutsFooter],
  providers: [MainMenu],
  template: `<app-shortcuts-footer />`,
})
export class SignedInFrame {
  constructor() {
    inject(MainMenu);
    // The log needs the data layer most when nothing can be loaded any more.
    inject(DataViewLogPublisher).open(inject(OxDataViewModelService));
    // The first screen is on show by now, and what the session needs is loaded.
    inject(COMPANY_HUB_PORT).init();
  }
}
