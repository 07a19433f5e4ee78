import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { PanelCard, TabStrip } from './handles/panels.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/cards');
});

test('several cards share one place', async ({ page }) => {
  const stack = new PanelCard(page, 'Work Orders');
  const tabs = new TabStrip(stack.element);
  const content = (title: string) => page.getByLabel(`${title} of the order`);
  await content('Details').fill('For the harbour');
  await expectAccessible(page);
  await takeScreenshot(page, 'card-stack');

  await tabs.choose('Approvals');
  await expect(content('Approvals')).toBeVisible();
  await expect(content('Details')).toBeHidden();
  await tabs.choose('Details');
  await expect(content('Details')).toHaveValue('For the harbour');

  await stack.toggle();
  await expect(content('Details')).toHaveCount(0);
  await expectAccessible(page);
  await tabs.choose('Details');
  await expect(content('Details')).toHaveValue('');

  // By keys: the focus stays on the tabs although folding replaces them.
  await stack.toggle();
  await page.keyboard.press('Tab');
  await page.keyboard.press('ArrowRight');
  await expect(content('Lines')).toBeVisible();
  await expect(tabs.tabs.nth(1)).toBeFocused();

  await new Button(page, 'Remove card').press();
  await expect(content('Approvals')).toBeVisible();
  await expect(tabs.tabs).toHaveText(['Details', 'Approvals']);
});
