/*
 * Tries the designer's test page, where a palette places a component in a preview and a sheet of
 * properties changes it. The tests go through the whole palette, check that the preview and the
 * sheet's own locks follow its values, and add a page from within the page list. They open the
 * page directly, without signing in.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, CheckBox, NumericBox, TextBox } from './handles/fields.ts';
import { ComboBox } from './handles/lists.ts';
import { SlideOut } from './handles/panels.ts';

// The components on show include the gantt, whose library has its fonts within its style sheet.
test.use({ withoutPolicy: true });

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/designer');
});

test('designers find a sheet of properties for each component', async ({ page }) => {
  const palette = page.getByRole('navigation', { name: 'Components' }).getByRole('button');
  // Listing with all() does not wait. Without this check the list could be empty, and the loop
  // would pass without testing a component.
  await expect(palette.first()).toBeVisible();
  for (const component of await palette.all()) {
    await component.click();
    const name = (await component.textContent())!.trim();
    const properties = page.getByRole('region', { name: 'Properties' });
    await expect(properties.getByRole('heading', { name, exact: true })).toBeVisible();
    // One child means that the component pressed last has replaced the one before it.
    await expect(page.getByRole('region', { name: 'Preview' }).locator('> *')).toHaveCount(1);
    await expect(properties.getByLabel('OxBinding', { exact: true }).first()).toBeVisible();
  }
});

test('a component follows its sheet, whose rules lock what has no effect', async ({ page }) => {
  const preview = page.getByRole('region', { name: 'Preview' });
  await new Button(page, 'Button').press();
  await new TextBox(page, 'Label Text').type('Save');
  await new CheckBox(page, 'Disabled').set(true);
  // The button is found by its new label, so this proves both the changed text and the disabled
  // state.
  await expect(new Button(preview, 'Save').element).toBeDisabled();

  await new Button(page, 'Panel Card Grid').press();
  const rowHeight = new NumericBox(page, 'Row Height');
  // A row height is locked until scrolling is set to virtual.
  await expect(rowHeight.element).toBeDisabled();
  await new ComboBox(page, 'Scrollable').choose('virtual');
  await expect(rowHeight.element).toBeEnabled();
  await takeScreenshot(page, 'designer');
  await expectAccessible(page);
});

test('a link leads to a page that is added for it', async ({ page }) => {
  await new Button(page, 'Nav Link').press();
  const pages = new ComboBox(page, 'Page');
  const panel = new SlideOut(page, 'New page');

  await pages.choose('Orders');
  await pages.element.fill('--Add New Page--');
  // Leaving the field with this entry in it is what opens the panel for a new page.
  await pages.element.press('Tab');
  await new TextBox(panel.element, 'Name').type('Stock');
  await panel.press('Add');
  await expect(pages.element).toHaveValue('Stock');

  await pages.element.fill('--Add New Page--');
  await pages.element.press('Tab');
  await panel.close();
  await expect(panel.element).toBeHidden();
  // Closing the panel adds nothing and leaves the entry as typed. The page added earlier must
  // still be on offer.
  await expect(pages.element).toHaveValue('--Add New Page--');
  await pages.choose('Stock');
});
