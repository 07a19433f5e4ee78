/*
 * Operates the input controls on one test page, by pointer, by touch and by keys: splitter, column
 * lists, camera, split buttons, recipients, dates, numbers, chips and suggestions. The hook opens
 * the page anew for each test. The page writes what the controls report into elements with an id,
 * such as sizes, moves or done, so many tests compare what a control shows with what it told its
 * surroundings. Several of these texts grow with each event, so the order of the steps in a test
 * decides what is expected.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, savedFile, takeScreenshot, test } from './fixtures.ts';
import { enterContainer } from './handles/device.ts';
import {
  Button,
  ButtonGroup,
  CheckBox,
  DateInput,
  NumericBox,
  SearchBox,
  TextBox,
} from './handles/fields.ts';
import { centreOf } from './handles/finger.ts';
import { Chips, ComboBox, DragDropList, MultiSelect } from './handles/lists.ts';
import { SplitButton } from './handles/menus.ts';
import { SlideOut } from './handles/panels.ts';
import { Splitter } from './handles/splitter.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/inputs');
  // The page moves when the menu bar comes.
  await page.locator('ox-menu-bar, ox-mobile-menu-bar').waitFor({ state: 'attached' });
});

async function openColumns(page: Page): Promise<Locator> {
  await new Button(page, 'Choose columns').press();
  const panel = new SlideOut(page, 'Columns').element;
  // A ratio of 1 means wholly in view. Without this wait, callers could measure or drag while the
  // panel is still sliding in.
  await expect(panel).toBeInViewport({ ratio: 1 });
  return panel;
}

/** Notes in a JPEG that the camera was held on its side. */
function turnPicture(picture: Buffer): Buffer {
  const note =
    'ffe10022457869660000' + '4d4d002a00000008' + '0001' + '011200030000000100060000' + '00000000';
  // A JPEG starts with a marker of two bytes. The note goes in right behind it, and the rest
  // follows unchanged.
  return Buffer.concat([picture.subarray(0, 2), Buffer.from(note, 'hex'), picture.subarray(2)]);
}

test('the bar between two panes is dragged over a frame', async ({ page }) => {
  const splitter = new Splitter(page);
  const [details, preview] = [splitter.panes.first(), splitter.panes.last()];
  const width = await splitter.widthOf(preview);
  // What is selected must not be dragged along.
  await page.evaluate(() => getSelection()!.selectAllChildren(document.body));
  await splitter.drag(40);
  // A precision of -1 accepts differences below 5 pixels. From 400, a drag by 40 to the right
  // should leave 360, and 356 would still pass.
  await expect.poll(() => splitter.widthOf(preview)).toBeCloseTo(width - 40, -1);
  await expect(page.locator('#sizes')).toHaveText(/^\d+(\.\d+)?%$/);

  // Far more than there is room for, so the bar stops at its limit: the left pane keeps a quarter
  // of the whole.
  await splitter.drag(-1000);
  const quarter = (await splitter.widthOf(splitter.element)) / 4;
  await expect.poll(() => splitter.widthOf(details)).toBeCloseTo(quarter, -1);
  await page.evaluate(() => getSelection()!.empty());
  await takeScreenshot(page, 'inputs');
});

test('a pane is hidden, closed, shown again and resized by keys', async ({ page }) => {
  const splitter = new Splitter(page);
  const [details, preview] = [splitter.panes.first(), page.frameLocator('iframe').locator('h1')];
  const whole = await splitter.widthOf(splitter.element);
  await new CheckBox(page, 'Preview').set(false);
  await expect(splitter.bar).toBeHidden();
  // With the preview hidden, the bar goes too, and the details take the whole width exactly.
  expect(await splitter.widthOf(details)).toBe(whole);
  await new CheckBox(page, 'Preview').set(true);
  await expect(preview).toBeVisible();

  await splitter.bar.click();
  await expect(preview).toBeHidden();
  await splitter.bar.press('Enter');
  await expect(preview).toBeVisible();
  await splitter.bar.press('End');
  // End moves the bar to its right limit, where the details have three quarters less 10 pixels. A
  // whole of 800 gives 590, again give or take 5.
  await expect.poll(() => splitter.widthOf(details)).toBeCloseTo(whole * 0.75 - 10, -1);
  await splitter.bar.press('ArrowLeft');
  // One value for each resize: 25% is the preview's share after End, and the second comes from
  // ArrowLeft. Hiding and closing the pane have added nothing.
  await expect(page.locator('#sizes')).toHaveText(/^25% \d+(\.\d+)?%$/);
});

test('columns are put in order in a slide-out, by pointer and by keys', async ({ page }) => {
  const panel = await openColumns(page);
  const shown = new DragDropList(panel, 'Shown');
  await shown.move('Title', 'Size');
  await expect(shown.rows).toContainText(['Created', 'Size', 'Title', 'Type']);
  await expect(panel.locator('#order')).toHaveText('Created Size Title');
  // Reported as from and to, counted from 0: Title was first and is now third.
  await expect(panel.locator('#moves')).toHaveText('Title:0-2');
  await expect(panel.getByRole('checkbox', { checked: true })).toHaveCount(16);

  // The focus stays with what is moved, and goes on to the next column when one goes away.
  await shown.row('Created').focus();
  // The arrow alone moves the focus from Created to Size. Together with Alt it moves the row, so
  // Size goes from 1 to 2.
  await page.keyboard.press('ArrowDown');
  await expect(shown.row('Size')).toBeFocused();
  await page.keyboard.press('Alt+ArrowDown');
  await expect(shown.row('Size')).toBeFocused();
  await expect(shown.rows).toContainText(['Created', 'Title', 'Size', 'Type']);
  await expect(panel.locator('#moves')).toHaveText('Title:0-2 Size:1-2');
  await takeScreenshot(page, 'inputs-columns');
  await page.keyboard.press('Tab');
  // Tab has reached the checkbox of the Size row. Unchecking it takes that row away, and the focus
  // goes on to Type, the row after it.
  await page.keyboard.press('Space');
  await expect(panel.getByRole('checkbox', { name: 'Type' })).toBeFocused();
  await expectAccessible(page);
});

test('a column dragged to the edge scrolls the slide-out, not the page', async ({ page }) => {
  const panel = await openColumns(page);
  const [shown, hidden] = [new DragDropList(panel, 'Shown'), new DragDropList(panel, 'Hidden')];
  await shown.row('Title').hover();
  await page.mouse.down();
  const { x } = await centreOf(panel);
  // Stops 10 pixels above the lower edge. The steps produce several move events on the way, as a
  // hand would.
  await page.mouse.move(x, page.viewportSize()!.height - 10, { steps: 5 });
  // The mouse button is still down and the pointer rests, so the row can come into view only
  // because the panel scrolls by itself.
  await expect(hidden.row('Title')).toBeInViewport();
  await page.mouse.up();
  await expect(hidden.rows).toHaveText(['Title']);
  await expect(shown.row('Title')).toHaveCount(0);
  // The page behind has no room to scroll along.
  expect(await page.evaluate(() => document.documentElement.scrollHeight - innerHeight)).toBe(0);
});

test('a phone takes a picture, and closes the camera without one', async ({ page }) => {
  test.skip(!isPhone(), 'a camera belongs to a phone');
  const openCamera = () => new Button(page, 'Take picture').openFileChooser();
  const camera = await openCamera();
  // The attribute asks for the camera at the back of the phone. Attached is enough, since a file
  // input need not be visible to be used.
  await expect(page.locator('input[capture=environment]')).toBeAttached();
  const buffer = turnPicture(await page.screenshot({ type: 'jpeg' }));
  await camera.setFiles({ name: 'image.jpg', mimeType: 'image/jpeg', buffer });
  const picture = page.getByRole('img', { name: 'Picture' });
  // The address of a blob contains no file name, so a name made of digits is carried behind the #
  // sign.
  await expect(picture).toHaveAttribute('src', /^blob:.*#\/\d+\.jpg$/);
  // Upright, it lies on its side.
  await expect(picture).toHaveJSProperty('naturalWidth', 850);
  // The screenshot of a phone is higher than it is wide. A picture wider than high shows that the
  // note about the turn was followed.
  await expect(picture).toHaveJSProperty('naturalHeight', 392);

  const save = new Button(page, 'Save picture');
  expect((await savedFile(page, () => save.press())).name).toMatch(/^\d+\.jpg$/);
  await expect(page.locator('#picture')).toHaveText('image/jpeg');
  await takeScreenshot(page, 'inputs-picture');

  // Browsers send this event when a file chooser is closed without a choice. Here it is sent by
  // hand, and the former picture must be gone afterwards.
  await (await openCamera()).element().dispatchEvent('cancel');
  await expect(page.locator('#picture')).toHaveText('No Image Selected');
});

test('a split button runs its main part, and what its menu offers', async ({ page }) => {
  const submit = new SplitButton(page, 'Submit');
  const done = page.locator('#done');
  await submit.press();
  await submit.choose('Submit and next');
  // The text is a log of events. The press left focus and Submit, and the choice from the menu
  // added the rest.
  await expect(done).toHaveText('focus Submit Submit and next next');
  await expect(submit.entries).toHaveCount(0);

  await submit.toggle.click();
  // Pressing the main part while the menu is open closes the menu and still runs Submit once.
  await submit.press();
  await expect(submit.entries).toHaveCount(0);
  await expect(done).toHaveText('focus Submit Submit and next next Submit');

  // This entry adds nothing to the log, and the menu stays open with all its entries.
  await submit.choose('Submit for all');
  await expect(submit.entries).toHaveText([
    'Submit only',
    'Submit and next',
    'Submit for all',
    'Submit later',
  ]);
  await takeScreenshot(page, 'inputs-split-button');
  await expectAccessible(page);

  await page.keyboard.press('Escape');
  await expect(submit.toggle).toBeFocused();
  await page.keyboard.press('ArrowDown');
  await expect(submit.entries.first()).toBeFocused();
  // Runs the first entry, Submit only, and gives the focus back to the toggle.
  await page.keyboard.press('Enter');
  await expect(submit.toggle).toBeFocused();
  await page.keyboard.press('Tab');
  // Focus and blur occur once each: moving between the main part, the toggle and the menu does not
  // count as leaving the control. Only Tab did.
  await expect(done).toHaveText('focus Submit Submit and next next Submit Submit only blur');

  const supplier = new SplitButton(page, 'Northern Paper');
  const long = 'Association of the independent paper makers of the northern counties';
  await supplier.choose(long);
  await expect(page.getByRole('button', { name: long, exact: true })).toBeVisible();
  await takeScreenshot(page, 'inputs-split-button-long');
});

test('recipients are chosen, typed and removed, also by keys alone', async ({ page }) => {
  const recipients = new MultiSelect(page, 'Recipients');
  const told = page.locator('#recipients');
  await recipients.choose('Bruno Costa');
  // Typed text is taken as it stands. It becomes anna and not the suggested Anna Keller.
  await recipients.type('anna');
  const long = 'the.accounts.department.of.the.northern.paper.makers@association.example.com';
  await recipients.type(long);
  await expect(told).toHaveText(`Bruno Costa;anna;${long}`);
  await recipients.remove('anna');
  await expect(recipients.chips).toHaveText(['Bruno Costa', long]);

  // Leaves the address unfinished in the input, so that the list offers to add it.
  await recipients.element.pressSequentially('eve@example.com');
  await takeScreenshot(page, 'inputs-multi-select');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Add eve@example.com' }).click();
  await expect(told).toHaveText(`Bruno Costa;${long};eve@example.com`);

  await recipients.element.press('Backspace');
  await page.keyboard.press('Backspace');
  await expect(recipients.element).toBeFocused();
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('ArrowLeft');
  // Two steps to the left have passed the long address and reached Bruno Costa, who is removed.
  await page.keyboard.press('Delete');
  await expect(recipients.chips).toHaveText([long]);
  // Goes from the remaining chip back to the input, where the next letters are typed.
  await page.keyboard.press('ArrowRight');
  await page.keyboard.type('ann');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(told).toHaveText(`${long};Anna Keller`);
  await expect(page.locator('ox-choice-list')).toHaveCount(0);
});

test('a typed recipient is added when the list closes in the app of an iPhone', async ({
  page,
}) => {
  test.skip(!isPhone(), 'desktops have no such app');
  await enterContainer(page, 'iOS');
  await page.reload();
  const recipients = new MultiSelect(page, 'Recipients');
  await recipients.element.tap();
  // As the keyboard of a phone types: without keys.
  await page.keyboard.insertText('eve@example.com');
  // Tapping another field takes the focus away and closes the list. No Enter was pressed, so this
  // alone has to add the address.
  await new TextBox(page, 'Message').element.tap();
  await expect(recipients.chips).toHaveText(['eve@example.com']);
  await expect(recipients.element).toHaveValue('');
});

test('a chip goes from the record that was on show, or comes back', async ({ page }) => {
  const readers = new MultiSelect(page, 'Readers');
  const records = page.locator('#readers');
  await readers.remove('Anna');
  // The removal of Anna still waits for an answer when the other memo comes on show.
  await new Button(page, 'Other memo').press();
  await expect(readers.chips).toHaveText(['Chloé']);
  await new Button(page, 'Allow').press();
  // The permission reaches the first record, which keeps Bruno, although the second one is on
  // show. Chloé stays untouched.
  await expect(records).toHaveText('Bruno | Chloé');

  await readers.remove('Chloé');
  // The chip disappears at once, before anybody has agreed. The refusal brings it back, and the
  // record never changes.
  await expect(readers.chips).toHaveCount(0);
  await new Button(page, 'Refuse').press();
  await expect(readers.chips).toHaveText(['Chloé']);
  await expect(records).toHaveText('Bruno | Chloé');
});

test('a date without a calendar is typed and stepped', async ({ page }) => {
  const received = new DateInput(page, 'Received');
  const { element } = received;
  await expect(element).toHaveValue(new RegExp(`/${new Date().getFullYear()}$`));
  await element.fill('');
  // A phone's number pad has no "/".
  await element.pressSequentially('3312026');
  // Leaving the field turns the digits into a date: 3, 31 and 2026, since there is no month 33.
  await element.blur();
  await expect(element).toHaveValue('3/31/2026');
  // Nobody has to touch the text for the next day, so no keyboard comes up.
  await received.increase();
  // One day after the last of March, so the step carries over into the next month.
  await expect(element).toHaveValue('4/1/2026');
  await expect(element).not.toBeFocused();
  await element.press('Home');
  // With the cursor at the start, the month is stepped instead of the day: 4 becomes 5 here, and
  // the button makes it 6.
  await element.press('ArrowUp');
  await received.increase();
  await expect(element).toHaveValue('6/1/2026');
});

test('a count refuses letters and marks decimals, also from keyboards that name no keys', async ({
  page,
}) => {
  const { element } = new NumericBox(page, 'Copies');
  await expect(element).toHaveAttribute('inputmode', 'numeric');
  await element.fill('');
  // Each character arrives as inserted text without key events. The minus and the x are refused,
  // while the point is let in and leads to the message after the field is left.
  for (const typed of ['-', '1', '.', 'x', '2']) await page.keyboard.insertText(typed);
  await expect(element).toHaveValue('1.2');
  await element.blur();
  await expect(page.getByText('Write it like 1,234')).toBeVisible();
});

test('chips are removed in their line, and searched and removed in a slide-out', async ({
  page,
}) => {
  const customers = new Chips(page, 'Customers');
  await expect(customers.items).toHaveText(['Smith', 'SMALL', 'Jones']);
  await customers.remove('Jones');
  // The line has room for three chips, so Keller moves up when Jones goes.
  await expect(customers.items).toHaveText(['Smith', 'SMALL', 'Keller']);
  await takeScreenshot(page, 'inputs-chips');

  await new Button(page, 'All customers').press();
  const panel = new SlideOut(page, 'Selected Chips').element;
  await expect(panel).toBeInViewport({ ratio: 1 });
  const all = new Chips(panel, 'Selected Chips');
  await expect(all.items).toHaveCount(8);
  await takeScreenshot(page, 'inputs-chips-panel');
  await expectAccessible(page);
  await new SearchBox(panel).type('sm');
  // The search ignores case, as sm finds both Smith and SMALL.
  await expect(all.items).toHaveText(['Smith', 'SMALL']);
  await all.remove('SMALL');
  await expect(all.items).toHaveText(['Smith']);
  await new SearchBox(panel).type('');
  // Eight less the removed SMALL. Emptying the search brings the others back.
  await expect(all.items).toHaveCount(7);

  // By keys, the focus goes on to the chip that takes the place of the removed one.
  await new SearchBox(panel).element.press('Tab');
  await page.keyboard.press('ArrowRight');
  // Tab led to Smith and the arrow to Keller, who is removed here. Costa then takes that place and
  // the focus.
  await page.keyboard.press('Delete');
  await expect(all.items).toHaveCount(6);
  await expect(panel.getByRole('button', { name: 'Remove Costa' })).toBeFocused();
  await page.keyboard.press('Escape');
  // What was removed in the slide-out is missing in the line too: Smith, Costa and Martin are the
  // first three left.
  await expect(customers.items).toHaveText(['Smith', 'Costa', 'Martin']);

  await new Button(page, 'All customers').press();
  await new Button(panel, 'Clear All').press();
  await expect(all.items).toHaveCount(0);
  await expect(customers.items).toHaveCount(0);
});

test('suggestions follow what is typed', async ({ page }) => {
  const help = new ComboBox(page, 'Search help');
  const topic = page.locator('#topic');
  await help.choose('Scan a page');
  await expect(topic).toHaveText('Scan a page');
  await help.element.fill('s');
  await takeScreenshot(page, 'inputs-suggestions');
  // The first suggestion for the letter s is taken by keys alone.
  await help.element.press('ArrowDown');
  await help.element.press('Enter');
  await expect(topic).toHaveText('Search for documents');
  await expect(page.locator('ox-choice-list')).toHaveCount(0);
  await help.element.fill('paper');
  // Nothing matches, so no list opens, and Enter takes the text as it was typed.
  await expect(page.locator('ox-choice-list')).toHaveCount(0);
  await help.element.press('Enter');
  await expect(topic).toHaveText('paper');
});

test('the buttons of a group tell which was pressed', async ({ page }) => {
  const pages = new ButtonGroup(page, 'Pages');
  const thumbnails = pages.button('Thumbnails');
  await expect(thumbnails).toHaveAttribute('aria-pressed', 'true');
  await thumbnails.click();
  await expect(thumbnails).toHaveAttribute('aria-pressed', 'false');
  await pages.button('Refresh').press('Enter');
  // A toggle reports its new state along with its name. Refresh has no pressed state, hence
  // undefined.
  await expect(page.locator('#done')).toHaveText('Thumbnails:false Refresh:undefined');
  await expect(pages.button('Print')).toBeDisabled();
  await takeScreenshot(page, 'inputs-button-group');
});

test('inputs are usable by everybody', async ({ page }) => {
  // Checks the page as it first appears. Opened panels and menus are checked in the tests that
  // open them.
  await expectAccessible(page);
});
