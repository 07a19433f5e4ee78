import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { MainMenu } from './main-menu';
import { ShortcutsFooter } from './shortcuts-footer';

/** The lists whose selected rows are kept while they are open. */
const listNames = ['search', 'retrieve', 'workflow', 'Approval'];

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
    const settings = inject(OxLocalStorageService);
    // What was selected before is another session's, or another user's.
    listNames.forEach((name) => settings.set(StorageKeys.SELECTED_ROWS + name, []));
  }
}
