/*
 * Exercises the editors for chips, addresses, rich text, date ranges, code and JSON on a test page
 * that holds two records. An editor is changed, often the record is switched with the Other record
 * button, and the stored columns are read back from the JSON that the page prints. This shows that
 * a change lands in the record it was made for, even if the switch comes before the change was
 * confirmed. The columns are mostly polled, since the records may be updated a moment after the
 * action.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { Chips, dragTo } from './handles/lists.ts';
import { SlideOut } from './handles/panels.ts';

// The code editor makes its own workers, and the texts hold scripts, which browsers would report.
test.use({ withoutPolicy: true });

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/editors');
  // The page moves when the menu bar comes.
  await page.locator('ox-menu-bar, ox-mobile-menu-bar').waitFor({ state: 'attached' });
});

/** Opens the editor of a value. */
async function openCodeEditor(page: Page, name: string): Promise<Locator> {
  await page.locator(name).getByRole('button').click();
  const dialog = page.getByRole('dialog').filter({ has: page.locator('ox-monaco-editor') });
  // The dialog can be there before its editor is ready, so an enabled Save button is taken as the
  // sign that typing may begin.
  await expect(new Button(dialog, 'Save').element).toBeEnabled();
  return dialog;
}

/** Replaces the code by another text. */
async function replaceCode(page: Page, text: string): Promise<void> {
  await page.locator('.view-lines').click();
  await page.keyboard.press('ControlOrMeta+A');
  await page.keyboard.press('Delete');
  // Inserts the text in one piece without a key event per character, as typing would send.
  await page.keyboard.insertText(text);
}

/** What a column holds in the two records. */
async function stored(page: Page, column: string): Promise<unknown[]> {
  // Gives one value per record in their order, so the results are compared with arrays of two.
  const records = JSON.parse((await page.locator('#records').textContent())!);
  return records.map((record: Record<string, unknown>) => record[column]);
}

async function paste(box: Locator, text: string): Promise<void> {
  // Writing to the clipboard from within the page needs this permission first. The shortcut then
  // pastes as a user would.
  await box.page().context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await box.evaluate((_box, copied) => navigator.clipboard.writeText(copied), text);
  await box.press('ControlOrMeta+V');
}

test('pasted lines become chips, in the record that they were pasted for', async ({ page }) => {
  const orders = page.locator('ox-search-chip-selection').first();
  const chips = new Chips(orders, 'Selected Chips');
  // The middle line is no valid number. It is reported by name, while 103 and 104 still join the
  // two chips already there.
  await paste(orders.getByRole('textbox'), '103\r\nx\r\n104');
  await expect(chips.items).toHaveText(['101', '102', '103', '104']);
  await page.getByText('Invalid values [x]').click();
  // Typed but not confirmed. Switching the record must still store it in the first one, and the
  // second must stay empty.
  await orders.getByRole('textbox').fill('105');
  await new Button(page, 'Other record').press();
  await expect.poll(() => stored(page, 'numbers')).toEqual(['101~102~103~104~105', '']);
  await expect(orders).toContainText('No orders');
});

test('chips without room are listed in a slide-out, which closes with their record', async ({
  page,
}) => {
  const suppliers = page.locator('ox-search-chip-selection').last();
  await suppliers.getByRole('textbox').fill('Acme');
  await suppliers.getByRole('textbox').press('Enter');
  // Where the chips find no room, this button opens them in a slide-out.
  await new Button(suppliers, 'Selected Chips').press();
  const panel = new SlideOut(page, 'Selected Chips').element;
  await new Chips(panel, 'Selected Chips').remove('10 Smith');
  await expect.poll(() => stored(page, 'names')).toEqual(['Jones~Acme', '']);
  await takeScreenshot(page, 'editors');
  await expectAccessible(page);
  // Sends the event straight to the button, because a real click would require that the open
  // slide-out does not cover it.
  await page.getByText('Other record').dispatchEvent('click');
  await expect(panel).toBeHidden();
});

test('an address is dragged together, in each record its own', async ({ page }) => {
  const address = page.getByRole('group', { name: 'Address' });
  const lines = address.locator('.ox-horizontal-lists');
  await expect(lines).toHaveText(['Street', 'Zip City']);
  await address.getByText('New Line').click();
  await dragTo(address.getByText('Country'), lines.last());
  await expect(lines).toHaveText(['Street', 'Zip City', 'Country']);
  // A tilde separates the lines and a backtick the parts within one, so Street, Zip City and
  // Country become street~zip`city~country.
  await expect.poll(() => stored(page, 'address')).toEqual(['street~zip`city~country', '']);
  await takeScreenshot(page, 'address-format');
  await new Button(page, 'Other record').press();
  await expect(lines).toHaveText(Array(3).fill('Drag from the list'));
  await dragTo(address.getByText('City'), lines.first());
  // The second record has three lines of which the first alone is filled, hence the two trailing
  // tildes. The first record keeps its own address.
  await expect.poll(() => stored(page, 'address')).toEqual(['street~zip`city~country', 'city~~']);
});

test('a stored text is edited and saved, with its table but without its script', async ({
  page,
}) => {
  const letter = page.getByRole('textbox', { name: 'Letter' });
  const tools = page.locator('ox-rich-text').filter({ has: letter });
  await expect(letter.getByRole('cell', { name: '12.50' })).toBeVisible();
  await letter.getByText('Dear').click();
  // Save shows up once something has changed, and goes again after it was pressed.
  await expect(new Button(tools, 'Save').element).toBeHidden();
  await page.keyboard.press('Home');
  // Together with Home this selects the line, so Bold applies to it and not to the table below.
  await page.keyboard.press('Shift+End');
  await new Button(tools, 'Bold').press();
  await new Button(tools, 'Save').press();
  await expect(new Button(tools, 'Save').element).toBeHidden();
  const [saved] = await stored(page, 'letter');
  expect(saved).toMatch(/^<p style="color: green"><b>Dear .*<table class="prices"/);
  // The stored text came with a script. Saving must drop it along with click handlers but keep the
  // style and the table.
  expect(saved).not.toMatch(/script|onclick/);

  await new Button(page, 'Other record').press();
  await expect(letter).toHaveText('');
  await letter.fill('Hello');
  await new Button(page, 'Other record').press();
  // Save was not pressed for the second letter: switching the record stored it. The first letter
  // must be the same as before.
  await expect.poll(() => stored(page, 'letter')).toEqual([saved, '<div>Hello</div>']);
  await expect(letter.getByRole('cell', { name: '12.50' })).toBeVisible();
});

test('a link leads to no script', async ({ page }) => {
  const note = page.getByRole('textbox', { name: 'Note' });
  const tools = page.locator('ox-rich-text').filter({ has: note });
  await note.fill('Terms');
  await note.press('ControlOrMeta+A');
  const more = new Button(tools, 'More tools').element;
  // The link tool may be tucked away behind this button. The visibility is asked once without
  // waiting, so a wide toolbar goes straight on.
  if (await more.isVisible()) await more.click();
  await new Button(page, 'Link').element.last().click();
  const address = new TextBox(page, 'Address of the link');
  // An address that would run a script is refused with a message, and the field stays open for
  // another try.
  await address.type('javascript:alert(1)');
  await address.element.press('Enter');
  await expect(page.getByText('can’t lead to this address')).toBeVisible();
  await takeScreenshot(page, 'rich-text');
  await expectAccessible(page);
  await address.type('example.com');
  await address.element.press('Enter');
  await new Button(tools, 'Save').press();
  await expect
    .poll(() => stored(page, 'note'))
    .toEqual(['<div><a href="https://example.com">Terms</a></div>', '<b>Paid</b>']);
});

test('a trip is chosen from its first to its last day, in each record its own', async ({
  page,
}) => {
  const trip = page.getByRole('group', { name: 'Trip' });
  const days = trip.getByRole('gridcell', { selected: true });
  // The days between the first and the last count as selected too.
  await expect(days).toHaveText(['4', '5', '6', '7', '8']);
  await trip.scrollIntoViewIfNeeded();
  await takeScreenshot(page, 'range-calendar');
  await page.getByText('Other record').dispatchEvent('click');
  await expect(days).toHaveCount(0);
  // The first click sets the beginning and the second the end, so 12 and 14 also select 13.
  await trip.getByRole('button', { name: /May 12, 2026/ }).click();
  await trip.getByRole('button', { name: /May 14, 2026/ }).click();
  await expect(days).toHaveText(['12', '13', '14']);
  // The first record keeps its date in the form in which it was stored, while the newly chosen one
  // is written with a time.
  await expect.poll(() => stored(page, 'from')).toEqual(['2026-05-04', '2026-05-12T00:00:00.000Z']);
  await page.getByText('Other record').dispatchEvent('click');
  await expect(days).toHaveText(['4', '5', '6', '7', '8']);
});

test('a rule is written with help, and saved once it is right', async ({ page }) => {
  // Without it, as in Safari and Firefox, the code editor marks every Escape as used.
  await page.evaluate('delete window.EditContext');
  const dialog = await openCodeEditor(page, 'ox-csharp-editor');
  await page.keyboard.press('ControlOrMeta+End');
  // The dot after the name brings up the list of members from which Customer is taken.
  await page.keyboard.type(' && order.');
  await page.getByRole('option', { name: 'Customer' }).click();
  await expect(dialog.getByText('order.Total > 100 && order.Customer')).toBeVisible();

  await replaceCode(page, 'order.Foo > order.Bar');
  await new Button(dialog, 'Save').press();
  // Both unknown names are reported at once, each on its own line, and the dialog stays open for
  // correction.
  await expect(dialog.getByRole('status')).toHaveText(
    "An order has no 'Foo'.\nAn order has no 'Bar'.",
  );
  await takeScreenshot(page, 'code-editor');
  await expectAccessible(page, { element: '.monaco-editor' });
  await replaceCode(page, 'order.Total > 5');
  // The text belongs to the record that the editor was opened for.
  await page.getByText('Other record').dispatchEvent('click');
  await page.keyboard.press('Escape');
  // Nor does another press drop what is typed.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Tab');
  // Tab has to lead out of the code to the button, or the dialog could not be completed by
  // keyboard.
  await expect(new Button(dialog, 'Save').element).toBeFocused();
  // Begins as an empty function and is replaced by the promise's resolver once the request for the
  // check arrives.
  let endCheck = () => {};
  // Holds the check back, so that something can be typed between pressing Save and the answer.
  await page.route('**/sysconfig.json?check', async (route) => {
    await new Promise<void>((resolve) => (endCheck = resolve));
    await route.continue();
  });
  await page.keyboard.press('Enter');
  await page.locator('.view-lines').click();
  await page.keyboard.type(' || order.Foo');
  endCheck();
  await expect(dialog).toBeHidden();
  // What is stored is the text that was checked. The addition typed during the check is left out,
  // and the switch made meanwhile does not divert the rule to the other record.
  await expect.poll(() => stored(page, 'rule')).toEqual(['order.Total > 5', '']);
});

test('settings that break their schema, or are no JSON, are refused', async ({ page, errors }) => {
  // The first load fails.
  await page.route('**/editor.main.js', (route) => route.abort(), { times: 1 });
  await page.locator('ox-json-editor').getByRole('button').click();
  await expect(page.getByText('could not be loaded')).toBeVisible();
  // Closes the dialog whose editor failed to load. Opening it again must try the loading afresh
  // instead of repeating the failure.
  await page.keyboard.press('Escape');

  const dialog = await openCodeEditor(page, 'ox-json-editor');
  // The first text is proper JSON with a value of the wrong type, and the second has a fitting
  // value but a comment, which JSON does not allow.
  const refused = {
    '{"copies": "two"}': 'Incorrect type. Expected "number".',
    '{"copies": 3 /* or 4 */}': 'JSON',
  };
  for (const [text, reason] of Object.entries(refused)) {
    await replaceCode(page, text);
    await new Button(dialog, 'Save').press();
    const panel = new SlideOut(page, 'Error').element;
    await expect(panel).toContainText(reason);
    // The message has to be closed before the next text can be entered in the editor beneath.
    await new Button(panel, 'Ok').press();
    await expect(panel).toBeHidden();
  }
  await replaceCode(page, '{"copies": 3}');
  await new Button(dialog, 'Save').press();
  await expect(dialog).toBeHidden();
  // The column holds the parsed object, not its text, and the record that was not edited stays
  // null.
  await expect.poll(() => stored(page, 'settings')).toEqual([{ copies: 3 }, null]);
  errors.length = 0;
});
