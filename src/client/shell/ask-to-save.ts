import { Observable } from 'rxjs';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxShellService } from '@platform/shell/shell-service';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import type { PromptDialogBody } from './prompt-panel/prompt-dialog-body';
import { PromptPanel } from './prompt-panel/prompt-panel';
import { appStrings } from '@client/strings/app-strings';

/**
 * Asks whether edits are to be saved before they are left, and saves or gives them up. Emits whether the
 * user may go: not after a failed save, nor when the question was closed.
 */
export function askToSave(
  shell: OxShellService,
  save: () => Promise<boolean>,
  giveUp = () => Promise.resolve(true),
): Observable<boolean> {
  return new Observable((observer) => {
    const answer = (isAllowed: boolean) => {
      observer.next(isAllowed);
      observer.complete();
    };
    const { confirmSave, no, saveChanges, yes } = appStrings;
    const question = new GenericDialogViewModel<PromptDialogBody>({
      title: saveChanges,
      hideClose: true,
      dialogBody: { message: [confirmSave] },
      buttons: [
        // A hasty Enter must not drop the edits.
        {
          id: 'yes',
          labelText: yes,
          autoFocus: true,
          oxOnClick: () => void save().then(answer),
        },
        {
          id: 'no',
          labelText: no,
          style: OxButtonStyle.Secondary,
          oxOnClick: () => void giveUp().then(answer),
        },
      ],
    });
    question.onCancelHandler = () => answer(false);
    shell.pushSlidePanel(PromptPanel, question);
    return () => shell.popSlidePanel(question);
  });
}
