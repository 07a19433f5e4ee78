/*
 * Walks through a test page of customers, orders and items by map, crumb bar, tabs, search and the
 * older tree. Steps are judged mainly by the heading, which names both the page and its record, so
 * the right page with a wrong record is noticed. These ways all move the same place, and a step
 * taken by one has to show in the others. The tests of map, crumb bar and tree run on desktops
 * only, while a phone has its own test for the way back up.
 */
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { Tree } from './handles/lists.ts';
import { CrumbBar, PageMap } from './handles/navigation.ts';
import { TabStrip } from './handles/panels.ts';

test.describe('on a desktop', () => {
  test.beforeEach(() => test.skip(isPhone(), 'phones show only the tabs'));

  test('users go down and sideways by map and crumb bar', async ({ page }) => {
    await page.goto('/#/test/navigation');
    const title = page.getByRole('heading', { level: 1 });
    const crumbs = new CrumbBar(page);
    const map = new PageMap(page);

    await map.entry('Orders / Order').click();
    await expect(title).toHaveText('Order 11 of 2026-01-12');
    await map.entry('Items').click();
    await expect(title).toHaveText('Items of order 11');
    // The list must match in number and order. Items itself is missing, since the bar ends with
    // the record above the page shown. The date is the 2026-01-12 of the heading with the month
    // first.
    await expect(crumbs.steps).toHaveText([
      ...['Customers', 'Northern Paper', 'Orders', '11 - 1/12/2026'],
    ]);
    await expectAccessible(page);
    await takeScreenshot(page, 'navigation');

    // Goes sideways from the list of the step Orders: from the items of order 11 to order 12
    // itself, not to its items.
    await crumbs.choose('Orders', '12 - 2/12/2026');
    await expect(title).toHaveText('Order 12 of 2026-02-12');
    await crumbs.openList('Customers');
    await page.getByRole('searchbox', { name: 'Search...' }).last().fill('harb');
    await expect(page.locator('.ox-crumbBar-dropdown-list li')).toHaveText(['Harbour Cranes']);
    await expectAccessible(page);
    await takeScreenshot(page, 'navigation-list');
    await page.getByRole('button', { name: 'Harbour Cranes' }).click();
    await expect(title).toHaveText('Customer Harbour Cranes');
    await expect(crumbs.steps).toHaveText(['Customers']);
  });

  test('the map opens pages of other tabs there, and a lit tab its first page', async ({
    page,
  }) => {
    await page.goto('/#/test/navigation');
    const title = page.getByRole('heading', { level: 1 });
    // Looked up anew at each use, so it stands for whichever tab is lit at that moment.
    const selected = page.getByRole('tab', { selected: true });
    await new CrumbBar(page).goTo('Customers');
    await new PageMap(page).entry('Order / History').click();
    await expect(title).toHaveText('History of 11');
    await expect(selected).toHaveText('Order');
    // The tab is lit already, yet a click leads from History back to its first page, Order.
    await selected.click();
    await expect(title).toHaveText('Order 11');
  });

  test('a search opens the page of a field and puts the focus there', async ({ page }) => {
    await page.goto('/#/test/navigation');
    const map = new PageMap(page);
    await map.entry('Orders').click();
    await map.search('city');
    await takeScreenshot(page, 'navigation-search');
    // The hit is a field, not a page: City lies on the page Address, which has to open before the
    // field can take the focus.
    await map.element.getByRole('button', { name: 'City' }).click();
    await expect(page.getByLabel('City')).toBeFocused();
    await expect(page.getByText('This is the page Address')).toBeVisible();
  });

  test('the older tree follows the crumb bar, and leads to pages', async ({ page }) => {
    await page.goto('/#/test/navigation?tree=true');
    const title = page.getByRole('heading', { level: 1 });
    const tree = new Tree(page, 'Customer');
    await tree.row('Items').getByText('Items').click();
    await expect(title).toHaveText('Items of order 11');
    // The tree didn't cause this step, but its selected row must follow.
    await new CrumbBar(page).goTo('Orders');
    await expect(title).toHaveText('Orders of Northern Paper');
    await expect(tree.row('Orders')).toHaveAttribute('aria-selected', 'true');
    await expectAccessible(page);
    await takeScreenshot(page, 'navigation-tree');
  });
});

test('each tab has its pages, and a refused one leaves all as it was', async ({ page }) => {
  await page.goto('/#/test/navigation');
  const title = page.getByRole('heading', { level: 1 });
  const tabs = new TabStrip(page);
  const selected = page.getByRole('tab', { selected: true });

  // An arrow key opens the next tab as well as moving to it. The focus stays on the tabs, so the
  // second press starts from the new one.
  await selected.press('ArrowRight');
  await expect(title).toHaveText('Order 11');
  await selected.press('ArrowRight');
  await expect(title).toHaveText('Line Paper for 11');
  await expect(selected).toBeFocused();
  await tabs.choose('Order');
  await expect(title).toHaveText('Order 11');
  await expect(selected).toHaveText('Order');
  await takeScreenshot(page, 'navigation-tabs');

  // While this is checked, the page refuses to be left. Order must then stay the lit tab, and the
  // check mark that is still there shows that the page wasn't built anew.
  await page.getByLabel('Stay here').check();
  await tabs.choose('Customer');
  await expect(selected).toHaveText('Order');
  await expect(page.getByLabel('Stay here')).toBeChecked();
  await new Button(page, 'Save').press();
  await expect(page.getByText('This is the page Order')).toBeVisible();
  await expect(title).toHaveText('Order 11');
});

test('on a phone the bar leads back to the page above', async ({ page }) => {
  test.skip(!isPhone(), 'on a desktop the crumb bar does');
  await page.goto('/#/test/navigation');
  const title = page.getByRole('heading', { level: 1 });
  await expect(title).toHaveText('Customer Northern Paper');
  await expectAccessible(page);
  // Customers hasn't been visited yet, so Back means the page above and not the one seen before.
  await new Button(page, 'Back').press();
  await expect(title).toHaveText('Customers');
  const tabs = new TabStrip(page);
  await tabs.choose('Customer');
  await expect(title).toHaveText('Customer Northern Paper');
  await tabs.choose('Order');
  await expect(title).toHaveText('Order 11');
});
