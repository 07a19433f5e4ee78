/*
 * Drives the preferences screen in a browser and checks both what it shows and which requests
 * reach the sample server. Every test begins signed in, thanks to the hook, and then goes to the
 * screen by its hash address. The server is told to fail, to hold an answer or to end the session
 * just before the step that should meet this, and its calls are read once the page has shown the
 * outcome. Handles are built on locators, so one that was made early still works after the screen
 * was closed, reloaded or opened again.
 */
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import {
  Button,
  CheckBox,
  NumericBox,
  RadioButtons,
  SearchBox,
  Switch,
  TextBox,
} from './handles/fields.ts';
import { MessagePanel, SlideOut, Toast } from './handles/panels.ts';
import { PreferencesScreen } from './handles/preferences.ts';
import { enterPassword, enterUser, signIn } from './sign-in.ts';

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

test('a change in each tab is kept, and so is what was changed elsewhere meanwhile', async ({
  page,
  server,
  errors,
}) => {
  const screen = new PreferencesScreen(page);
  await page.goto('/#/user-preferences');
  await new RadioButtons(await screen.open('Capture'), 'Preview Mode').choose('Thumbnail');
  await new NumericBox(await screen.open('Environment'), 'Row Size').type('40');
  await new Switch(await screen.open('Layout'), 'Reports').set(false);
  const search = await screen.open('Search');
  await new CheckBox(search, 'Auto Quote').set(true);
  // Ticking one box must leave its neighbour alone.
  await expect(new CheckBox(search, 'Auto Wild Card').element).not.toBeChecked();
  await new CheckBox(await screen.open('Settings'), 'Save last sent email body').set(true);
  const viewer = await screen.open('Viewer');
  await screen.choose('Read Mode', 'Banded');
  await new NumericBox(viewer, 'Band Height').type('12');
  const workflow = await screen.open('Workflow');
  await new RadioButtons(workflow, 'Workflow Submit Action').choose(
    'Submit and move to next selected item',
  );
  await expectAccessible(page);
  await takeScreenshot(page, 'preferences');
  // The first save is refused, so the screen has to stay open with all edits in place for the
  // second press below.
  await server.misbehave({ operation: 'User/SetPreferences', falseResult: true });
  await screen.save.press();
  await new Toast(page, 'An error has occurred').element.click();
  // This goes straight to the server between the two saves, so the page still holds the older
  // limit. The 77 that is checked after the reload proves that the save didn't write that older
  // value back.
  await server.setPreference('lineItemsLimit', '77');
  await screen.save.press();
  await new Toast(page, 'Changes were saved successfully.').element.click();
  await expect(screen.element).toBeHidden();

  // By now the refused save and setPreference have called the same operation, so only the last
  // call is the save that succeeded.
  const { request } = (await server.calls('User/SetPreferences')).at(-1)!;
  const saved = new Map(
    (request as { Key: string; Value: string }[]).map(({ Key, Value }) => [Key, Value]),
  );
  // Eight edits were made, and exactly their eight keys are sent. A key more, such as
  // lineItemsLimit, would overwrite what was changed elsewhere. The plain sort puts digits before
  // capitals, and capitals before small letters.
  expect([...saved.keys()].sort()).toEqual([
    '50',
    'Band',
    'ReadMode',
    'capturePreviewMode',
    'includeInQS',
    'settingsPreferences',
    'subOpt',
    'uiLayoutTabs',
  ]);
  // The '50' is a key, not a value: the Row Size that was typed as 40 is stored under it, as text.
  expect([saved.get('50'), saved.get('subOpt')]).toEqual(['40', 'submitNext:Referred']);

  await page.goto('/#/user-preferences');
  // Going to another hash keeps the running page with what it has in memory. Only the reload makes
  // it read the saved values from the server.
  await page.reload();
  await expect(new NumericBox(await screen.open('Environment'), 'Row Size').element).toHaveValue(
    '40',
  );
  await screen.open('Viewer');
  // The locator dates from before the reload. It finds the new tab, since it looks for its element
  // at each use.
  await expect(new NumericBox(viewer, 'Band Height').element).toHaveValue('12');
  await expect(new NumericBox(viewer, 'Line Items Limit').element).toHaveValue('77');
  errors.length = 0;
});

test('who leaves during a slow save gets where they want, once it has succeeded', async ({
  page,
  server,
}) => {
  const screen = new PreferencesScreen(page);
  // The workflow page comes first so that the history has somewhere to go back to.
  await page.goto('/#/workflow');
  await page.goto('/#/user-preferences');
  // What is still being typed counts, too.
  await new TextBox(await screen.open('Search'), 'Width').element.fill('300');
  await page.goBack();
  await expect(new MessagePanel(page, 'Do you wish to save changes?').element).toBeVisible();
  // Escape leaves the question without an answer: the screen stays, and so does the edit that is
  // saved next.
  await page.keyboard.press('Escape');
  // This returns only when the save has reached the server, so the step back surely falls into the
  // time of waiting.
  await server.hold('User/SetPreferences', () => screen.save.press());
  await page.goBack();
  await expect(screen.element).toBeVisible();
  // The wait is set up before the held answer is let go, or the answer could pass unnoticed.
  const answer = page.waitForResponse(/SetPreferences/);
  await server.recover();
  await answer;
  await expect(screen.element).toBeHidden();
  await expect(page.locator('app-workflow')).toBeVisible();
  // Nobody goes back a second time: the step that was tried during the save is made up for by the
  // page.
  await expect(page).toHaveURL(/workflow/);
});

test('changes outlast a session that ends by itself', async ({ page, baseURL, server, errors }) => {
  const screen = new PreferencesScreen(page);
  await page.goto('/#/user-preferences');
  await new RadioButtons(await screen.open('Capture'), 'Preview Mode').choose('Thumbnail');
  const rowSize = new NumericBox(await screen.open('Environment'), 'Row Size');
  await rowSize.type('40');
  await server.endSession();
  // This save is the call by which the page learns that its session is over.
  await screen.save.press();
  await enterUser(page, baseURL!, 'anna.keller');
  await enterPassword(page);
  await screen.open('Environment');
  // The page was not loaded again by the test, and the edit made before the sign-in must still
  // stand there.
  await expect(rowSize.element).toHaveValue('40');
  await screen.save.press();
  await new Toast(page, 'Changes were saved successfully.').element.click();
  const { request } = (await server.calls('User/SetPreferences')).at(-1)!;
  const keys = (request as { Key: string }[]).map(({ Key }) => Key);
  // The edits of both tabs are sent, not just those of the tab that was open when the session
  // ended.
  expect(keys.sort()).toEqual(['50', 'capturePreviewMode']);
  errors.length = 0;
});

test('preferences that did not load are kept until a reset', async ({ page, server, errors }) => {
  const screen = new PreferencesScreen(page);
  // It has to be set before the screen opens, because opening it asks for the preferences.
  await server.misbehave({ operation: 'User/GetPreferences', error: { Message: 'None today.' } });
  await page.goto('/#/user-preferences');
  await expect(screen.element.getByText('None today.')).toBeVisible();
  await takeScreenshot(page, 'preferences-missing');
  // Without loaded values there is nothing that a save could be compared with, so the button stays
  // off until a try succeeds.
  await expect(screen.save.element).toBeDisabled();
  await new Button(screen.element, 'Try again').press();
  await expect(screen.save.element).toBeEnabled();
  errors.length = 0;

  await page.reload();
  await expect(screen.save.element).toBeEnabled();
  if (isPhone()) {
    // The focus would open the keyboard.
    await expect(screen.element.locator(':focus')).toHaveCount(0);
  } else {
    await expect(new SearchBox(screen.element).element).toBeFocused();
  }
  await screen.reset.press();
  await new SlideOut(page, 'Reset').press('OK');
  await expect.poll(() => server.calls('User/DeleteAllPreferences')).toHaveLength(1);
});

test('an administrator sets what holds for others', async ({ page, baseURL, server, errors }) => {
  const screen = new PreferencesScreen(page);
  await page.goto('/#/user-preferences');
  const scope = new TextBox(page, 'User Preferences For');

  // Without the defaults, nobody may take the own preferences for them.
  await server.misbehave({ operation: 'GetDefaultPreferences', error: { Message: 'None today.' } });
  await screen.choose('User Preferences For', 'Company Default');
  await new Toast(page, 'None today.').element.click();
  // The choice has failed, so the box must return to the account whose preferences are still
  // shown.
  await expect(scope.element).toHaveValue('My Account');
  errors.length = 0;

  // Edits of the own preferences are asked about, and whoever goes back to them finds them.
  const question = new MessagePanel(page, 'Do you wish to save changes?');
  const previewMode = new RadioButtons(await screen.open('Capture'), 'Preview Mode');
  await previewMode.choose('Thumbnail');
  await screen.choose('User Preferences For', 'Company Default');
  await expect(question.element).toBeVisible();
  // Escape calls off the switch. Neither the scope nor the unsaved edit may change.
  await page.keyboard.press('Escape');
  await expect(scope.element).toHaveValue('My Account');
  await expect(page.getByRole('radio', { name: 'Thumbnail' })).toBeChecked();
  await screen.choose('User Preferences For', 'Company Default');
  // No gives up the edit and asks for the defaults. Their answer is held, so that the box can be
  // emptied while the page waits.
  await server.hold('User/GetDefaultPreferences', () => question.answer('No'));
  // The box tells whose preferences are shown, also if it was emptied meanwhile.
  await scope.type('');
  await scope.element.press('Enter');
  await server.recover();
  await expect(page.getByText('After save you can choose Users')).toBeVisible();
  await expect(scope.element).toHaveValue('Company Default');
  await new RadioButtons(await screen.open('Viewer'), 'Audit Info Options').choose('Always Show');
  await screen.save.press();
  const panel = new SlideOut(page, 'Select Groups & Users');
  await expect(new CheckBox(panel.element, 'Everyone').element).toBeFocused();
  await new CheckBox(panel.element, 'priya.nair').set(true);
  await expectAccessible(page);
  await takeScreenshot(page, 'company-default');
  await panel.press('OK');
  await expect(screen.element).toBeHidden();
  // Whoever was ticked loses the preferences of their own, so that the company default applies to
  // them at the sign-in below.
  await expect.poll(() => server.calls('User/DeleteAllPreferencesForUsers')).toHaveLength(1);

  // With the storage empty, the reload leads to the sign-in again, this time for the user who was
  // ticked.
  await page.evaluate(() => localStorage.clear());
  await page.goto('/');
  await page.reload();
  await signIn(page, baseURL!, 'priya.nair');
  await page.goto('/#/user-preferences');
  const viewer = await screen.open('Viewer');
  await expect(viewer.getByRole('radio', { name: 'Always Show' })).toBeChecked();
  await expect(scope.element).toBeHidden();
});
