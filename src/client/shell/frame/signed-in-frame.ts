import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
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
  }
}
