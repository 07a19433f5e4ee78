import { appStrings } from '@client/strings/app-strings';

export type PasswordField = 'OldPassword' | 'NewPassword' | 'ConfirmPassword';

/** Letters, digits, blanks and eight symbols; at least one digit and one symbol. */
const strongPassword = /^(?=.*\d)(?=.*[!@#$%^&*])[A-Za-z\d !@#$%^&*]{8,128}$/;

/** What a user types to change the password, and what is wrong with it. */
export class SetPasswordViewModel {
  oldPassword = '';
  newPassword = '';
  confirmPassword = '';
  readonly errors = {
    modelErrors: [] as string[],
    fieldErrors: emptyFieldErrors(),
  };

  /** Whether the form may be sent; otherwise its errors say why not. */
  validate(): boolean {
    const { oldPassword, newPassword, confirmPassword } = this;
    const { blankPasswordNotAllowed, passNotMatch, passwordStrengthText } = appStrings;
    const fieldErrors = emptyFieldErrors();
    const modelErrors: string[] = [];
    const values: [PasswordField, string][] = [
      ['OldPassword', oldPassword],
      ['NewPassword', newPassword],
      ['ConfirmPassword', confirmPassword],
    ];
    for (const [field, value] of values) {
      if (!value.trim()) {
        fieldErrors[field].push(blankPasswordNotAllowed);
      }
    }
    if (newPassword !== confirmPassword) {
      fieldErrors.NewPassword.push(passNotMatch);
      fieldErrors.ConfirmPassword.push(passNotMatch);
    }
    const given = [newPassword, confirmPassword];
    if (
      given.every((password) => password.trim()) &&
      !given.every((password) => strongPassword.test(password))
    ) {
      modelErrors.push(passwordStrengthText);
    }
    Object.assign(this.errors, { modelErrors, fieldErrors });
    return !modelErrors.length && Object.values(fieldErrors).every((errors) => !errors.length);
  }
}

function emptyFieldErrors(): Record<PasswordField, string[]> {
  return { OldPassword: [], NewPassword: [], ConfirmPassword: [] };
}
