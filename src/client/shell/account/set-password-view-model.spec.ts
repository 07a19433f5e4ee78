/*
 * Runs validate on a table of passwords. A row holds the old, new and confirming password, the
 * texts expected for each of these fields in that order, and the texts expected for the whole
 * form.
 */
import { appStrings } from '@client/strings/app-strings';
import { SetPasswordViewModel } from './set-password-view-model';

describe('SetPasswordViewModel', () => {
  const { blankPasswordNotAllowed: blank, passNotMatch: differs } = appStrings;
  const weak = appStrings.passwordStrengthText;

  // In the second row the confirmation gets two texts, blank before differs, since blanks are
  // checked first; strength isn't judged while one of the two is blank.
  it.each([
    [['', ' ', ' '], [[blank], [blank], [blank]], []],
    [['old', 'Oak4Table!', ''], [[], [differs], [blank, differs]], []],
    [['old', 'Oak4Table', 'Oak4Table'], [[], [], []], [weak]],
    [['old', 'Oäk4Table!', 'Oäk4Table!'], [[], [], []], [weak]],
    [['old', 'Oak 4 Table!', 'Oak 4 Table!'], [[], [], []], []],
  ])('judges %j', ([oldPassword, newPassword, confirmPassword], fieldErrors, modelErrors) => {
    const model = new SetPasswordViewModel();
    Object.assign(model, { oldPassword, newPassword, confirmPassword });
    const isValid = model.validate();

    expect(Object.values(model.errors.fieldErrors)).toEqual(fieldErrors);
    expect(model.errors.modelErrors).toEqual(modelErrors);
    // Valid means that no list holds a text.
    expect(isValid).toBe(![...fieldErrors, modelErrors].flat().length);
  });
});
