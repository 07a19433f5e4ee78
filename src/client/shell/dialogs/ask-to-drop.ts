import { from, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { appStrings } from '@client/strings/app-strings';

/** Asks before something is dropped that exists nowhere else. Emits whether the user agrees. */
export function askToDrop(dialogs: OxDialogService, message: string): Observable<boolean> {
  const question = dialogs.confirm({
    message,
    // The focus is on the main button, and a hasty Enter must not drop anything.
    buttons: [
      { id: 'keep', labelText: appStrings.no, primary: true },
      { id: 'default', labelText: appStrings.yes },
    ],
  })!;
  return from(question.promise).pipe(map(({ action }) => action.id === 'default'));
}
