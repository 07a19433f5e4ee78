/*
 * Browser tests of the view component on its test page: its header and toolbar, its cards and its
 * tabs. Each test starts on that page once the menu bar is there, since the bar shifts the layout
 * and positions measured earlier would be wrong. Much is checked by measured positions, or by
 * asking which element lies on top at a point, because an element that is covered still counts as
 * visible.
 */
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { Finger, centreOf } from './handles/finger.ts';
import { Toolbar } from './handles/menus.ts';
import { PanelCard, TabStrip, Toast } from './handles/panels.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/view');
  // The bar of the shell comes a little later and, on a phone, moves the page down.
  await expect(page.locator('.ox-menu-bar, .ox-mobile-menu-bar').first()).toBeVisible();
});

test('title and actions stay in sight above the content', async ({ page }) => {
  const title = page.getByText('Invoice 2026-00317 of Northern Paper').first();
  const bar = page.locator(isPhone() ? '.ox-mobile-menu-bar' : '#ox-view-header');
  const tabs = page.getByRole('tablist');
  // The lower edge of whatever stays at the top, in pixels of the window. It is measured anew at
  // each call, as scrolling may change the bar.
  const edge = async () => {
    const { y, height } = (await bar.boundingBox())!;
    return y + height;
  };
  await expect(page.getByLabel('Number')).toBeFocused();
  expect((await tabs.boundingBox())!.y).toBeGreaterThanOrEqual(await edge());
  await expectAccessible(page);
  await takeScreenshot(page, 'view');

  const lastLine = page.getByRole('button', { name: 'Line 24' });
  await lastLine.scrollIntoViewIfNeeded();
  await expect(title).toBeInViewport();
  await takeScreenshot(page, 'view-scrolled');

  // What lies beneath the header comes out when it gets the focus.
  const line = page.getByRole('button', { name: 'Line 8', exact: true });
  // Scrolls until the line starts where the scrolling area starts, which is beneath the header.
  // With the line at 600 and the area at 50, it scrolls 550 further.
  await line.evaluate((element) => {
    const page = element.closest('main')!;
    page.scrollTop += element.getBoundingClientRect().top - page.getBoundingClientRect().top;
  });
  await line.focus();
  // One pixel of tolerance allows for rounded positions.
  expect((await line.boundingBox())!.y).toBeGreaterThan((await edge()) - 1);

  await new Button(page, 'More actions').press();
  await takeScreenshot(page, 'view-actions');
  await page.getByRole('menuitem', { name: 'Send by mail' }).click();
  // Without the exact match, the text "Send by mail" would be found as well.
  await expect(page.getByText('mail', { exact: true })).toBeAttached();
});

test('the toolbar holds what fits the window and lists the rest', async ({ page }) => {
  test.skip(isPhone(), 'a phone lists all actions');
  const tools = page.locator('#ox-view-header .ox-action-row').getByRole('button');
  // The narrower the window, the fewer buttons: Share goes first, then Print and Save, while "Add
  // to favourites" stays to the last.
  for (const [width, names] of [
    [1300, ['Add to favourites', 'Print', 'Share', 'Save']],
    [1000, ['Add to favourites', 'Print', 'Save']],
    [700, ['Add to favourites']],
  ] as const) {
    await page.setViewportSize({ width, height: 800 });
    // The count is awaited first, so that the positions below refer to the settled row and not to
    // one that is still shrinking.
    await expect(tools).toHaveCount(names.length);
    for (const [index, name] of names.entries()) {
      await expect(tools.nth(index)).toHaveAccessibleName(name);
    }
  }
  // The window is still 700 pixels wide here, so Print has no button of its own and has to come
  // from the list.
  await new Toolbar(page).choose('Print');
  await expect(page.getByText('print', { exact: true })).toBeAttached();
});

test('a card folds, shows more and covers the view', async ({ page }) => {
  const card = new PanelCard(page, 'Invoice');
  const supplier = page.getByLabel('Supplier');
  const firstTab = page.getByRole('tab', { name: 'Details' });
  await card.toggle();
  await expect(supplier).toBeHidden();
  await card.toggle();
  await expect(supplier).toBeVisible();
  await new Button(page, 'Show More').press();
  await expect(page.getByLabel('Note')).toBeVisible();

  await new Button(page, 'Expand To View').press();
  await expect(supplier).toBeVisible();
  await takeScreenshot(page, 'card-full-view');
  // Asks what lies on top 9 pixels inside the corner of the first tab. The tab is still in the
  // page while the expanded card lies over it, so a check of its visibility would not notice.
  const isInReach = () =>
    firstTab.evaluate((tab) => {
      const { x, y } = tab.getBoundingClientRect();
      return tab.contains(document.elementFromPoint(x + 9, y + 9));
    });
  await expect.poll(isInReach).toBe(false);
  await new Button(page, 'Restore').press();
  await new TabStrip(page).choose('Related documents');
  await expect(page.getByText('Two documents')).toBeVisible();
  await expect(supplier).toBeHidden();
});

test('files dropped on a card are attached to what it shows, or refused', async ({ page }) => {
  test.skip(isPhone(), 'phones drag no files');
  // A DataTransfer can be made only inside the browser. The test keeps a handle to it and passes
  // the same object along with all events of the drag.
  const dataTransfer = await page.evaluateHandle(() => {
    const transfer = new DataTransfer();
    transfer.items.add(new File(['text'], 'scan.pdf'));
    return transfer;
  });
  // Brings the files over a card without dropping them, so that the hint can be looked at first.
  // The caller drops them on the zone that is returned.
  const hold = async (card: string) => {
    const zone = new PanelCard(page, card).element.locator('section');
    await zone.dispatchEvent('dragenter', { dataTransfer });
    await zone.dispatchEvent('dragover', { dataTransfer });
    return zone;
  };
  const line = await hold('Line 1');
  await expect(line).toContainText('Attach to Line 1 - 1');
  await takeScreenshot(page, 'card-files');
  await line.dispatchEvent('drop', { dataTransfer });
  await expect(page.getByText('Attachments - Line 1 - 1')).toBeAttached();
  // The hint must go with the drop, as no dragleave follows it.
  await expect(line).not.toContainText('Attach to');

  // This card refuses files: the drop leads to a message and to no attachment.
  await (await hold('Invoice')).dispatchEvent('drop', { dataTransfer });
  await expect(new Toast(page, 'Attachment functionality is disabled').element).toBeVisible();
});

test('tabs change places by mouse, or by a finger that rests first', async ({ page }) => {
  const tabs = page.getByRole('tab');
  const [source, target] = [tabs.nth(2).locator('span'), tabs.first()];
  if (isPhone()) {
    const finger = await Finger.on(page);
    // The fake clock is installed before the touch, so that a timer begun by the touch already
    // runs on it. Moving it on by 1100 milliseconds makes the finger rest long enough without real
    // waiting.
    await page.clock.install();
    await finger.touch(await centreOf(source));
    await page.clock.runFor(1100);
    // The finger passes over the second tab on its way to the first.
    await finger.move(await centreOf(tabs.nth(1)), await centreOf(target));
    await finger.lift();
  } else {
    await source.dragTo(target);
  }
  await expect(tabs).toHaveText(['Audit trail', 'Details', 'Related documents']);
  await takeScreenshot(page, 'tabs-moved');
});

test('key items stand in the header, and on a phone behind its title', async ({ page }) => {
  const total = page.getByText('1,204.50').first();
  await new Toolbar(page).choose('Show key items');
  if (isPhone()) {
    // On a phone the total shows after a press on the title, and "Back" leads away from it again.
    await page.getByRole('button', { name: /^Invoice 2026/ }).click();
    await expect(total).toBeVisible();
    await new Button(page, 'Back').press();
    await expect(total).toBeHidden();
  } else {
    await expect(total).toBeVisible();
  }
});
