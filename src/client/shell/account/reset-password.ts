/*
 * Lets the user type the old password and the new one twice, checks them on the client and sends
 * the change to the server. The text boxes hold what is typed; on save their values are copied
 * into the view model, which judges them and keeps the error texts. Only a valid form reaches the
 * server. Success brings a notice and closes the panel, while a refusal puts a general error into
 * the same view model.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxPasswordBox } from '@platform/components/text-box/password-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { Notices } from '@client/data/notices';
import { UserService } from '@client/data/proxies/user-service';
import { isTrue } from '@client/data/server/answers';
import { ServerChange } from '@client/data/server/server-requests';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { ErrorLines } from '../controls/error-lines';
import { ActionDialog } from '../dialogs/action-dialog';
import { SetPasswordViewModel } from './set-password-view-model';
import type { PasswordField } from './set-password-view-model';

/**
 * Ties one text box to the view model: its value is written under name, while errors is the
 * capitalised key of its texts in fieldErrors. The id is separate from both: the old password has
 * the name 'oldPassword' but the id 'currentPassword'.
 */
interface PasswordEntry {
  /** The field of the view model. */
  name: 'oldPassword' | 'newPassword' | 'confirmPassword';
  id: string;
  label: AppStringKey;
  errors: PasswordField;
  box: OxTextBoxModel;
}

/** Changes the password of the signed-in user. The panel's model brings the buttons. */
@Component({
  selector: 'app-reset-password',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [ErrorLines, OxBaseSlidingPanelComponent, OxPasswordBox],
  templateUrl: './reset-password.html',
  styleUrls: ['../dialogs/action-dialog.scss', './reset-password.scss'],
})
export class ResetPassword extends ActionDialog {
  /**
   * The arrow function looks up save when the command runs, so the command can be set up before
   * the fields below it exist.
   */
  protected override readonly commands = { save: () => this.save() };
  protected readonly strings = appStrings;
  protected readonly setPasswordVM = new SetPasswordViewModel();
  protected readonly loggedInUserName = inject(AuthenticationService).model.username;
  protected readonly fields: readonly PasswordEntry[] = [
    {
      name: 'oldPassword',
      id: 'currentPassword',
      label: 'currentPassword',
      errors: 'OldPassword',
      box: { autocomplete: 'current-password', updateOn: 'change', autoFocus: true },
    },
    {
      name: 'newPassword',
      id: 'newPassword',
      label: 'newPassword',
      errors: 'NewPassword',
      box: { autocomplete: 'new-password', updateOn: 'change' },
    },
    {
      name: 'confirmPassword',
      id: 'confirmPassword',
      label: 'confirmEncryptedPassword',
      errors: 'ConfirmPassword',
      box: { autocomplete: 'new-password', updateOn: 'change' },
    },
  ];
  private readonly saving = new ServerChange();
  private readonly notices = inject(Notices);
  private readonly userService = inject(UserService);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'ResetPassword',
      configKey: 'app-reset-password',
      title: oxStrKey(appStrings.$id, 'changePasswordTitle'),
    };
  }

  protected save(): void {
    const { setPasswordVM } = this;
    // A box that was never filled may have no value. It becomes '', because validate calls trim on
    // each value and would throw on undefined.
    this.fields.forEach(({ name, box }) => (setPasswordVM[name] = box.value ?? ''));
    // validate replaces both error lists on each call, so a general error from an earlier refusal
    // is gone before the next request.
    if (!setPasswordVM.validate()) {
      return;
    }
    // The confirmation is compared on the client only and isn't sent.
    const { oldPassword, newPassword } = setPasswordVM;
    this.saving
      .run(this.userService.setPassword({ OldPassword: oldPassword, NewPassword: newPassword }))
      .subscribe((answer) => {
        if (isTrue(answer)) {
          this.notices.succeed(this.strings.changesSavedSuccess);
          this.close();
        } else {
          // The panel stays open and the boxes keep their values, so the user can correct them and
          // save again.
          setPasswordVM.errors.modelErrors = [this.strings.errorHasOccurred];
        }
      });
  }

  protected override close(): void {
    // save reads from these same box objects, so they may be emptied only after its request has
    // been built.
    this.fields.forEach(({ box }) => (box.value = ''));
    super.close();
  }
}
