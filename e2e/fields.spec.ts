/*
 * Drives the fields of a document from editing to saving and reads them back after a reload or a
 * return, as proof that the server has them. The tests start signed in with the search panel open,
 * and may build their handles before a document is open, since locators look for their element
 * only when used. The sample server is told to fail, refuse or hold back single operations, which
 * shows what becomes of edits that can't be saved at once. Several tests that provoke errors empty
 * `errors` at their end, or its fixture would fail them.
 */
import { configure, expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, DatePicker, expectError, TextBox } from './handles/fields.ts';
import { ComboBox, DropDown } from './handles/lists.ts';
import { SideBar } from './handles/menus.ts';
import { MessagePanel, SlideOut, Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { DocumentPages, FieldsPanel, SidePanel } from './handles/viewer.ts';
import { enterPassword, enterUser, signIn } from './sign-in.ts';

// The `baseURL` fixture resets the worker's server, so what one test saves is gone before the next
// begins.
test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
});

test('fields are edited, checked, looked up outside and saved', async ({
  page,
  server,
  errors,
}) => {
  const fields = new FieldsPanel(page);
  const amount = new TextBox(fields.element, 'Net Amount');
  const supplier = new ComboBox(fields.element, 'Supplier');
  const costCentre = new DropDown(fields.element, 'Cost Centre');
  // Set up before the document is opened, so that the list asked for on the way fails. The fields
  // must stay usable without it.
  await server.misbehave({ operation: 'GetCustomList', error: { Message: 'No lists today.' } });
  await new DocumentPages(page).find('Nordwald Timber, invoice');
  await new Toast(page, 'No lists today.').element.click();
  await expectAccessible(page);

  // The number is selected, also in the form in which it is typed.
  await new TextBox(fields.element, 'Invoice Date').element.press('Tab');
  // The keys go to whatever has the focus, so this also proves that Tab leads from the date to the
  // amount. Without the selection, the 5 would be added to the old number and not replace it.
  await page.keyboard.type('5');
  await expect(amount.element).toHaveValue('5');
  await amount.type('12a');
  await expectError(amount, 'Decimal value is invalid');
  await fields.save.press();
  await new MessagePanel(page, 'Please correct the errors').answer('Close');
  await amount.type('');
  await amount.type('1,250.5');
  // The closed list gives what is typed to its filter.
  await costCentre.element.focus();
  await page.keyboard.type('sal');
  // An array has to match the whole list in its order: the filter leaves the empty choice and
  // Sales, and nothing else. Tab then takes Sales without a click.
  await expect(page.getByRole('option')).toHaveText(['', 'Sales']);
  await page.keyboard.press('Tab');
  await expect(costCentre.element).toHaveText('Sales');
  await new TextBox(fields.element, 'Title').type('Nordwald Timber, corrected invoice');
  await takeScreenshot(page, 'fields');
  await fields.save.press();
  await new Toast(page, 'Changes were saved successfully.').element.click();
  await expect(fields.save.element).toBeDisabled();
  await expect(page).toHaveTitle(/^Nordwald Timber, corrected invoice/);
  // Also in the fields that have come back.
  await supplier.choose('Lacquer & Oil Depot');
  await fields.save.press();
  // Waits for the second save to end, because going back with unsaved edits brings up a question
  // in place of the results.
  await expect(fields.save.element).toBeDisabled();

  await page.goBack();
  await expect(new ResultRows(page).row('corrected invoice')).toBeVisible();
  await page.goForward();
  await page.reload();
  // Typed as 1,250.5, the amount comes back from the server with two decimals.
  await expect(amount.element).toHaveValue('1,250.50');
  await expect(supplier.element).toHaveValue('Lacquer & Oil Depot');
  await expect(costCentre.element).toHaveText('Sales');
  errors.length = 0;
});

test('what the server objects to is saved once the user insists, and shown so', async ({
  page,
  server,
  errors,
}) => {
  const fields = new FieldsPanel(page);
  const title = new TextBox(fields.element, 'Title');
  await new DocumentPages(page).find('Supply contract');
  const error = {
    Message: 'Somebody else reads it. Save all the same?',
    Type: 'Maravel.Framework.DataContracts.OverridableException',
  };
  // This type of error can be overruled: its message comes up as a question, and OK sends the save
  // through after all.
  await server.misbehave({ operation: 'UpdateManySlim', error });
  await title.type('Supply contract, renewed');
  await fields.save.press();
  await new MessagePanel(page, error.Message).answer('OK');
  await new Toast(page, 'Completed.').element.click();
  await expect(fields.save.element).toBeDisabled();
  await expect(page).toHaveTitle(/^Supply contract, renewed/);
  await page.goBack();
  // The list of results has to show the new title too, not the one it was searched with.
  await expect(new ResultRows(page).row('Supply contract, renewed')).toBeVisible();
  errors.length = 0;
});

test('a text for an outside source is saved as that has it, or stays to be corrected', async ({
  page,
  server,
  errors,
}) => {
  const fields = new FieldsPanel(page);
  const supplier = new ComboBox(fields.element, 'Supplier').element;
  await new DocumentPages(page).find('Nordwald Timber, invoice');
  const url = page.url();
  // The lookup is held back until `recover`, so Save is pressed while nobody knows yet whether the
  // text exists. The save has to wait for the answer and store the source's own spelling: "castell
  // fabrics " becomes "Castell Fabrics".
  await server.hold('Datalink/ExecuteQuery', async () => {
    await supplier.fill('castell fabrics ');
    await fields.save.press();
  });
  // The lookup is still held here, so the button is disabled by a save under way, not by a
  // finished one.
  await expect(fields.save.element).toBeDisabled();
  await server.recover();
  await new Toast(page, 'Changes were saved successfully.').element.click();
  await expect(supplier).toHaveValue('Castell Fabrics');

  await supplier.fill('Lakeside');
  await supplier.press('Tab');
  await expectError({ element: supplier }, 'Not Found');
  await fields.save.press();
  await new MessagePanel(page, 'Please correct the errors').answer('Close');
  await expect(supplier).toHaveValue('Lakeside');

  const error = { Message: 'No suppliers today.' };
  // Repeated, so that a further lookup doesn't succeed and let the save through. Afterwards the
  // text is still there and Save is enabled, which lets the user try again.
  await server.misbehave({ operation: 'ExecuteQuery', times: 9, error });
  await supplier.fill('brightwell fittings');
  await fields.save.press();
  await new Toast(page, error.Message).element.click();
  await expect(fields.save.element).toBeEnabled();
  await expect(supplier).toHaveValue('brightwell fittings');
  await server.recover();

  await supplier.fill('kestrel machine tools');
  // The first closes the list.
  await page.goBack();
  await expect(page.getByRole('listbox')).toBeHidden();
  await page.goBack();
  // The supplier was typed but never chosen from the list, so Yes has to look it up before saving.
  // The reopened document shows the source's capitals.
  await new MessagePanel(page, 'Do you wish to save changes?').answer('Yes');
  await expect(page).toHaveURL(/retrieve/);
  await page.goto(url);
  await expect(supplier).toHaveValue('Kestrel Machine Tools');
  errors.length = 0;
});

test('an amount stays as it was typed until it is saved', async ({ page, server }) => {
  // The configuration is replaced on its way to the page, which `beforeEach` has already loaded.
  // Hence the reload, after which the search panel has to be opened again.
  await configure(page, { 'ox.intl': { currentLocaleId: 'de-DE' } });
  await page.reload();
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Nordwald Timber, invoice');
  const fields = new FieldsPanel(page);
  const amount = new TextBox(fields.element, 'Net Amount').element;
  await amount.click();
  await amount.fill('1,250');
  await amount.press('Tab');
  await expect(amount).toHaveValue('1,250');
  await new ComboBox(fields.element, 'Content Type').choose('Contract');
  // A change in another field must not reformat the unsaved amount: 1,250 stays without decimals,
  // whereas the 7 saved below turns into 7.00.
  await expect(amount).toHaveValue('1,250');
  // Who has gone into the box by the time the fields come back goes on there.
  await server.hold('Document/GetByVersion', () => fields.save.press());
  // Tab moves on to Net Amount while the answer with the saved fields is still held back.
  await new ComboBox(fields.element, 'Customer').element.press('Tab');
  // Listening starts before the answer is released, or it could pass unnoticed. `finished` waits
  // for the whole body, so the 7 is typed after the fields have arrived.
  const readBack = page.waitForResponse(/GetByVersion/);
  await server.recover();
  await (await readBack).finished();
  // Typed at the keyboard to show that the focus has outlasted the renewed fields. The number must
  // be selected as well, or the 7 would join the old digits.
  await page.keyboard.type('7');
  await expect(amount).toHaveValue('7');
  await fields.save.press();
  await expect(amount).toHaveValue('7.00');
});

test('texts of several lines and several dates stay what they are', async ({ page, baseURL }) => {
  const fields = new FieldsPanel(page);
  const terms = new TextBox(fields.element, 'Delivery Terms').element;
  const dates = new DatePicker(fields.element, 'Delivery Dates').element;
  await page.goto('/#/home');
  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await signIn(page, baseURL!, 'lukas.brandt');
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Sawn boards');
  // One field with two values has a box for each. Both must be there before `last` is used, or it
  // could pick the first.
  await expect(dates).toHaveCount(2);
  // Goes to the end of the whole text, where End alone would stop at the end of a line. The
  // addition therefore lands on the second line, and the line break must survive the save.
  await terms.press('ControlOrMeta+End');
  await page.keyboard.type(', not on Mondays');
  await dates.last().fill('5/1/2027');
  await takeScreenshot(page, 'fields-of-several-lines');
  await fields.save.press();
  await expect(fields.save.element).toBeDisabled();

  await page.reload();
  await expect(terms).toHaveValue('Free to the door\nUnloading by the carrier, not on Mondays');
  // Guards against the changed date being written over both values.
  await expect(dates.first()).not.toHaveValue('5/1/2027');
  await expect(dates.last()).toHaveValue('5/1/2027');
});

test('fields and folders are added and taken away', async ({ page }) => {
  const fields = new FieldsPanel(page);
  const remove = fields.element.getByRole('button', { name: 'Remove Pallets' });
  await new DocumentPages(page).find('Supply contract');
  await fields.addField.press();
  const pallets = new TextBox(fields.element, 'Pallets');
  const value = new TextBox(fields.element, 'Value');
  await value.type('7');
  // A value of 7 with no field chosen for it can't be saved, and the error appears at the value.
  await fields.save.press();
  await new MessagePanel(page, 'Please correct the errors').answer('Close');
  await expectError(value, 'Please select at least 1 Field');
  await value.type('');
  await new ComboBox(fields.element, 'Field').choose('Pallets');
  // Sent key by key, because the box sifts what is typed: of 1,5kg the letters are dropped and 1,5
  // remains, which is still no integer.
  await pallets.element.pressSequentially('1,5kg');
  await expect(pallets.element).toHaveValue('1,5');
  await expectError(pallets, 'Integer value is invalid');
  await pallets.type('-7');
  const folders = new SlideOut(page, 'SELECT A FOLDER');
  await fields.element.getByRole('button', { name: 'Select a Folder' }).click();
  await folders.element.getByRole('treeitem', { name: 'Deliveries' }).click();
  await folders.press('OK');
  await fields.save.press();
  await expect(fields.save.element).toBeDisabled();

  await page.reload();
  await expect(new TextBox(fields.element, 'Pallets').element).toHaveValue('-7');
  await expect(fields.element.getByText('Deliveries')).toBeVisible();
  await remove.click();
  // The button that had the focus is gone with its field, so the focus has to move to a place from
  // which the keyboard can go on.
  await expect(fields.addField.element).toBeFocused();
  await fields.save.press();
  await expect(fields.save.element).toBeDisabled();
  await page.reload();
  // The fields must have loaded first, since `toBeHidden` also passes on a page that is still
  // empty.
  await expect(new TextBox(fields.element, 'Title').element).toBeVisible();
  await expect(remove).toBeHidden();
});

test('edits outlast a session that ends by itself, and no other', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  const fields = new FieldsPanel(page);
  const title = new TextBox(fields.element, 'Title').element;
  const customer = new ComboBox(fields.element, 'Customer').element;
  await new DocumentPages(page).find('Supply contract');
  await title.fill('Frame contract');
  await server.endSession();
  // The search for it learns of the end.
  await customer.fill('café morgenrot');
  // They are not lost by another name.
  await enterUser(page, baseURL!, 'priya.nair');
  // The edits belong to anna.keller, so another name is met with a question. No leads back to the
  // username, and her own sign-in then finds the edits untouched.
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('anna.keller has not sent everything');
  await new Button(question, 'No').press();
  await expect(page.getByLabel('Username')).toBeFocused();
  await enterUser(page, baseURL!, 'anna.keller');
  await enterPassword(page);
  await expect(title).toHaveValue('Frame contract');
  // The lookup failed with the session, yet the typed text was kept, and after the sign-in it
  // takes the spelling of the source.
  await expect(customer).toHaveValue('Café Morgenrot');

  // Logging out is the other way to end a session: the user is asked, and after No the next
  // sign-in shows the title as the server has it.
  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await new MessagePanel(page, 'Do you wish to save changes?').answer('No');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Supply contract');
  await expect(title).toHaveValue(/Supply contract/);
  errors.length = 0;
});

test('edits stay until they are saved or given up', async ({ page, server }) => {
  const fields = new FieldsPanel(page);
  const title = new TextBox(fields.element, 'Title');
  const question = new MessagePanel(page, 'Do you wish to save changes?');
  await new DocumentPages(page).find('Supply contract');
  const refusal = new MessagePanel(page, 'Your changes were not saved');
  // The reply reports no error but has no result for any version either. The app has to take that
  // as not saved.
  const refuse = () =>
    server.misbehave({
      operation: 'UpdateManySlim',
      body: JSON.stringify({ Result: { ResultByVerId: [] } }),
    });
  const url = page.url();
  // What is being typed is an edit, also when it can't be read.
  const dueDate = new DatePicker(fields.element, 'Due Date');
  await dueDate.type('31 March');
  await page.goBack();
  await question.answer('Yes');
  await new MessagePanel(page, 'Please correct the errors').answer('Close');
  await dueDate.type('');

  await title.type('Supply contract, renewed');
  await expect(new SidePanel(page).save).toBeInViewport();
  // A tablet is turned.
  await page.setViewportSize(
    isPhone() ? { width: 844, height: 390 } : { width: 800, height: 1280 },
  );
  await expect(title.element).toHaveValue('Supply contract, renewed');

  await refuse();
  await fields.save.press();
  await refusal.answer('Cancel');
  await expect(title.element).toHaveValue('Supply contract, renewed');

  await page.goBack();
  await question.answer('No');
  await expect(page).toHaveURL(/retrieve/);
  await page.goto(url);
  // The lookahead rules out the edited title: after No, the text behind "Supply contract, " is not
  // "renewed", so the edit was really dropped.
  await expect(title.element).toHaveValue(/^Supply contract, (?!renewed)/);
  await title.type('Supply contract, renewed');
  await refuse();
  await page.goBack();
  await question.answer('Yes');
  // When the save on leaving is refused, the user stays on the document with the edit. The next
  // attempt is answered normally and leads back to the search.
  await refusal.answer('Cancel');
  await expect(title.element).toHaveValue('Supply contract, renewed');
  await page.goBack();
  await question.answer('Yes');
  await expect(page).toHaveURL(/retrieve/);
  await page.goto(url);
  await expect(title.element).toHaveValue('Supply contract, renewed');
});
