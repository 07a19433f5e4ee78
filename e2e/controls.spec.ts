/*
 * Operates the form controls of a test page by mouse and by keys, and checks what arrives in the
 * record they are bound to. The page prints that record as JSON, and `order` reads it back, so a
 * test sees the stored value as well as the shown one. Other tests look at errors, high contrast
 * and accessibility. `beforeEach` waits for order 17, without which the first reading could come
 * too early.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import {
  Button,
  CheckBox,
  DatePicker,
  NumericBox,
  RadioButtons,
  Switch,
  TextBox,
  expectError,
} from './handles/fields.ts';
import { ComboBox, DropDown } from './handles/lists.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/controls');
  await expect(page.getByLabel('Number')).toHaveValue('17');
});

/** The record that the controls are bound to. */
async function order(page: Page): Promise<Record<string, unknown>> {
  // Dates arrive as strings, because JSON has no type for them. Callers compare them in that form.
  return JSON.parse(await page.locator('#order').innerText());
}

test('what is chosen and typed reaches the record', async ({ page }) => {
  const reason = new TextBox(page, 'Reason');
  // The reason can be written only after the state is "Closed", so the order of the next two steps
  // matters.
  await expect(reason.element).not.toBeEditable();
  await new DropDown(page, 'State').choose('Closed');
  await reason.type('Delivered');

  await new Button(page, 'Open the calendar').press();
  await takeScreenshot(page, 'controls');
  // The calendar was opened just for the picture. It has to be closed again before the date is
  // chosen in the usual way.
  await page.keyboard.press('Escape');
  await new DatePicker(page, 'Due').choose('May 20, 2026');
  await new DatePicker(page, 'Received').choose('April 2, 2026');

  await new CheckBox(page, 'Paid').set(true);
  await new Switch(page, 'Urgent').set(true);
  await new RadioButtons(page, 'Kind').choose('Service');
  // The page may print the record a moment after the last click, so it is read again until it
  // fits. "Received" keeps its time of 10:20:30 although only a day was chosen.
  await expect
    .poll(() => order(page))
    .toEqual({
      number: 17,
      reason: 'Delivered',
      state: 2,
      city: 'Oslo',
      due: '2026-05-20T00:00:00.000Z',
      received: '2026-04-02T10:20:30.000Z',
      paid: true,
      urgent: true,
      kind: 'Service',
      price: 1234.5,
      notes: '',
    });

  await new Button(page, 'Next order').press();
  await expect(page.getByLabel('Number')).toHaveValue('18');
  await expect(page.getByLabel('State')).toHaveText('Waiting');
  await expect(page.getByLabel('Due')).toHaveValue('');
});

test('lists and dates are used by keys alone', async ({ page }) => {
  const before = await order(page);
  const state = page.getByLabel('State');
  // One letter is enough: the list jumps to the state that begins with it.
  await state.press('w');
  await expect(state).toHaveText('Waiting');

  const city = page.getByRole('combobox', { name: 'City' });
  await city.fill('');
  // Typed key by key, because the box completes while one writes. `be` becomes `bergen`, still in
  // small letters, and only Enter takes over the option as it is spelled.
  await city.pressSequentially('be');
  await expect(city).toHaveValue('bergen');
  // The list has moved on to what fits.
  await expect(page.getByRole('option', { name: 'Bergen' })).toBeInViewport();
  await expect(page.getByRole('option', { name: 'Athens' })).not.toBeInViewport();
  await city.press('Enter');
  await expect(city).toHaveValue('Bergen');

  const due = page.getByLabel('Due');
  await due.press('Alt+ArrowDown');
  await expect(page.getByRole('button', { name: 'May 1, 2026' })).toBeFocused();
  // One row down is one week, from May 1 to May 8.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(due).toHaveValue('5/8/2026');
  await due.press('Tab');
  // Spreading the earlier record also checks that the fields nobody touched are unchanged.
  await expect
    .poll(() => order(page))
    .toEqual({ ...before, state: 1, city: 'Bergen', due: '2026-05-08T00:00:00.000Z' });
});

test('high contrast shows what is on, chosen and active', async ({ page }) => {
  await page.emulateMedia({ forcedColors: 'active' });
  // Compares two pictures byte by byte, before and after an action. Animations are off, or a
  // half-finished transition could pass for a difference. The check is soft, so one control that
  // looks the same doesn't keep the others from being tried.
  const expectChange = async (target: Locator, act: () => Promise<void>) => {
    const before = await target.screenshot({ animations: 'disabled' });
    await act();
    const after = await target.screenshot({ animations: 'disabled' });
    expect.soft(after.equals(before), `${target} looks as before`).toBe(false);
  };
  const urgent = new Switch(page, 'Urgent');
  await expectChange(urgent.element.locator('..'), () => urgent.set(true));
  const kind = new RadioButtons(page, 'Kind');
  await expectChange(kind.element, () => kind.choose('Service'));

  const { element: city } = new ComboBox(page, 'City');
  await city.press('Alt+ArrowDown');
  await expectChange(page.getByRole('listbox'), () => city.press('ArrowUp'));
  await city.press('Escape');

  const { element: due } = new DatePicker(page, 'Due');
  await due.press('Alt+ArrowDown');
  const day = page.getByRole('button', { name: 'May 20, 2026' });
  // The chosen day must stand out by more than the focus. So the calendar is opened again and the
  // focus moved one day to the left before the second picture is taken.
  await expectChange(day, async () => {
    await day.click();
    await due.press('Alt+ArrowDown');
    await day.press('ArrowLeft');
    await expect(day).not.toBeFocused();
  });
});

test('numbers and long texts are typed as people write them', async ({ page }) => {
  const price = new NumericBox(page, 'Price');
  const notes = new TextBox(page, 'Notes');
  await expect(price.element).toHaveValue('1,234.5');
  await price.element.focus();
  // With the focus, the grouping comma goes, which leaves a plain number to edit.
  await expect(price.element).toHaveValue('1234.5');
  // A number has neither letters nor, here, a minus.
  await price.element.press('ControlOrMeta+a');
  // Without the minus and the `x`, the keys spell 1,099.5. One step up makes 1100, not 1100.5.
  await page.keyboard.type('-1,0x99.5');
  await page.keyboard.press('ArrowUp');
  await expect(price.element).toHaveValue('1100');
  await price.increase();
  // Leaves the field and returns by Tab, since it is the arrival by key that selects the old
  // number.
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Tab');
  // Who comes by Tab types over the old number.
  await page.keyboard.type('2500');
  await notes.element.focus();
  await expect(price.element).toHaveValue('2,500');
  // The value is above the limit, yet it is kept and marked, not cut down. The record below holds
  // 2500 as well.
  await expectError(price, 'At most 2,000');

  await page.keyboard.type('Two boxes');
  await page.keyboard.press('Enter');
  await page.keyboard.type('by ship');
  await takeScreenshot(page, 'typed-fields');
  // The text is handed on when the field loses the focus. Enter has only made a new line, seen as
  // `\n` in the record.
  await notes.element.blur();
  await expect.poll(() => order(page)).toMatchObject({ price: 2500, notes: 'Two boxes\nby ship' });
});

test('a refused value comes with the reason', async ({ page }) => {
  const [due, reason] = [new DatePicker(page, 'Due'), new TextBox(page, 'Reason')];
  await new DropDown(page, 'State').choose('Closed');
  await expectError(reason, 'Say why the order is closed');
  await due.type('soon');
  await due.element.blur();
  // The example in the message uses the current year, so the expected text is put together when
  // the test runs.
  await expectError(due, `Write it like 12/31/${new Date().getFullYear()}`);
  await takeScreenshot(page, 'refused-values');
  await expectAccessible(page);

  await reason.type('Delivered');
  await reason.element.blur();
  // Once the reason is there, the mark must be gone altogether, so the attribute itself is checked
  // and not its value.
  await expect(reason.element).not.toHaveAttribute('aria-invalid');
});

test('controls are usable by everybody', async ({ page }) => {
  await expectAccessible(page);
  // The first scan saw the list closed. The options are scanned only now, when they are on the
  // page.
  await page.getByRole('combobox', { name: 'City' }).click();
  await expect(page.getByRole('option', { name: 'Oslo' })).toBeVisible();
  await expectAccessible(page);
});
