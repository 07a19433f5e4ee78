/*
 * Browser tests of the document viewer, from reading and turning pages to series of documents,
 * saving, deletion and related documents. Each test begins signed in with the search panel open,
 * and gets to its document by a search or through openSeries, which selects three results and
 * views them together. Many tests hold a server call, act while it is pending and then let it go,
 * to show that a late answer does not reach the wrong document. Phones take branches of their own
 * where layout or gestures differ.
 */
import type { Locator, Page } from '@playwright/test';
import {
  expect,
  expectAccessible,
  isPhone,
  takeScreenshot,
  test,
  waitForDropped,
} from './fixtures.ts';
import { Button, CheckBox, TextBox } from './handles/fields.ts';
import { Finger, centreOf, pinch, pressLong } from './handles/finger.ts';
import { Grid } from './handles/grid.ts';
import { ComboBox } from './handles/lists.ts';
import { MessagePanel, PanelCard, SlideOut, Toast } from './handles/panels.ts';
import { OtherTab } from './handles/other-tab.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { ActionMenu } from './handles/menus.ts';
import { DocumentPages, FieldsPanel, SidePanel } from './handles/viewer.ts';
import { WorkflowCard } from './handles/workflow.ts';
import { signIn } from './sign-in.ts';

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
});

test('a long document is read to its end, and its pages turn and zoom', async ({ page }) => {
  const pages = new DocumentPages(page);
  await pages.find('Safety handbook');
  await pages.expectViewed(1, 25);
  await expectAccessible(page);
  await takeScreenshot(page, 'viewer-pages');
  await pages.scrollTo(5);
  // On a turned tablet the pages stand elsewhere.
  const { width, height } = page.viewportSize()!;
  // The new width makes the viewer arrange itself differently: a phone becomes wide, any other
  // window narrow. Page 5 has to stay in sight both on the way there and on the way back.
  await page.setViewportSize(isPhone() ? { width: 1100, height } : { width: 800, height });
  await expect(pages.picture(5)).toBeInViewport();
  await pages.expectViewed(5, 25);
  await page.setViewportSize({ width, height });
  await expect(pages.picture(5)).toBeInViewport();
  await pages.scrollTo(25);
  await expect(pages.picture(25)).toBeInViewport();
  // Width and height change places, as when a device is turned. The last page is the hardest to
  // keep, since nothing follows it that could fill the area.
  await page.setViewportSize({ width: height, height: width });
  await expect(pages.picture(25)).toBeInViewport();
  await page.setViewportSize({ width, height });
  await expect(pages.picture(25)).toBeInViewport();
  await pages.expectViewed(25, 25);

  await page.reload();
  await expect(pages.picture(1)).toBeVisible();
  const turnRight = new Button(page, 'Rotate Right');
  if (isPhone()) {
    await pinch(pages.picture(1), 2);
    const width = async () => (await pages.relativeSize(1)).width;
    await expect.poll(width).toBeCloseTo(2, 1);
    // The factors multiply: 2 times 4.8 would be 9.6, but the width is expected to stop at 8, the
    // largest zoom.
    await pinch(pages.element, 4.8);
    await expect.poll(width).toBeCloseTo(8, 1);
    // A single tap takes the zoomed page back to its plain width.
    await pages.picture(1).tap();
    await expect.poll(width).toBeCloseTo(1, 1);
    await pressLong(pages.picture(1), turnRight.element);
  }
  // Width divided by height tells how the page lies: below 1 it stands upright, above 1 it lies on
  // its side. Each press turns it by a quarter, so the ratio changes sides each time.
  const ratio = async () => {
    const { width, height } = (await pages.picture(1).boundingBox())!;
    return width / height;
  };
  expect(await ratio()).toBeLessThan(1);
  await turnRight.press();
  await expect.poll(ratio).toBeGreaterThan(1);
  await takeScreenshot(page, 'viewer-turned');
  // The turned page is lower than before, and must still be the one that is turned.
  await turnRight.press();
  await expect.poll(ratio).toBeLessThan(1);
  const top = async (element: Locator) => (await element.boundingBox())!.y;
  const area = page.getByRole('region', { name: 'Page', exact: true });
  // After two turns the first page must start where its area starts. The precision of 0 digits
  // allows a difference of less than half a pixel.
  await expect
    .poll(async () => (await top(pages.picture(1))) - (await top(area)))
    .toBeCloseTo(0, 0);
});

/** Opens three documents that are selected in a list. */
async function openSeries(page: Page): Promise<void> {
  const results = new ResultRows(page);
  await results.find('invoice');
  // The tests that use this count on three places, numbered from 1, with the first document on
  // show at the start.
  for (const index of [0, 1, 2]) await results.select(results.rows.nth(index));
  await new ActionMenu(page, 'Actions').run('View');
}

test('the user steps through a selection, and the newest answer wins', async ({
  page,
  server,
  errors,
}) => {
  const pages = new DocumentPages(page);
  const place = page.getByRole('textbox', { name: 'Viewing Item' });
  const next = new Button(page, 'Next item');
  await openSeries(page);
  await expect(place).toHaveValue('1');
  await expect(pages.picture(1)).toBeVisible();
  await takeScreenshot(page, 'viewer-series');

  // Reads the version from the address of the picture itself. The number in the bar can be ahead
  // of the document that is really drawn, so it would prove nothing here.
  const versionOnShow = () =>
    pages
      .picture(1)
      .evaluate(({ src }: HTMLImageElement) => new URL(src).searchParams.get('versionId'));
  const first = await versionOnShow();
  // Prepared before the step that causes the call, and awaited further down, once the second press
  // has made that call pointless.
  const dropped = waitForDropped(page, 'GetViewerDataWithCache');
  await server.hold('BulkData/GetViewerDataWithCache', () => next.press());
  // They would reach the first document, while the bar names the second.
  if (!isPhone()) await expect(new Button(page, 'Actions').element).toBeDisabled();
  // The second document is still on its way when the user goes on to the third. Its late answer
  // must not replace the newer one.
  await next.press();
  await expect(place).toHaveValue('3');
  await expect.poll(versionOnShow).not.toBe(first);
  const third = await versionOnShow();
  await dropped;

  // The step back to the second document is answered with an error. The viewer is expected to stay
  // at place 3 with the third document, and to show the message.
  await server.misbehave({
    operation: 'GetViewerDataWithCache',
    error: { Message: 'It is gone.' },
  });
  const previous = new Button(page, 'Previous item');
  await previous.press();
  const toast = new Toast(page, 'It is gone.').element;
  // It stays while the pointer is on it, and covers none of the ways to other documents.
  await toast.hover();
  // A trial click checks that the button could be pressed, including that nothing covers it, but
  // does not press it.
  await previous.element.click({ trial: true });
  await toast.click();
  await expect(place).toHaveValue('3');
  expect(await versionOnShow()).toBe(third);

  // Without a document the address opens the series again.
  await page.goto('/#/viewer');
  await expect(place).toHaveValue('1');
  await expect.poll(versionOnShow).toBe(first);
  // Another document takes the place of the series.
  await page.goto(`/#/viewer/documentversion?Id=${third}`);
  await expect.poll(versionOnShow).toBe(third);
  await expect(place).toBeHidden();
  errors.length = 0;
});

test('a document that is deleted late takes no other one along, and is passed over', async ({
  page,
  server,
  errors,
}) => {
  const place = page.getByRole('textbox', { name: 'Viewing Item' });
  const title = new TextBox(page, 'Title').element;
  const previous = new Button(page, 'Previous item');
  await openSeries(page);
  await new Button(page, 'Next item').press();
  await expect(place).toHaveValue('2');
  await new ActionMenu(page, 'Actions').run('Delete');
  const question = new SlideOut(page, 'Delete');
  // The deletion of the second document hangs while the user moves on to the third and edits its
  // title. When the answer comes, it must neither close the third document nor lose the edit.
  await server.hold('SearchResult/Delete', () => question.press('OK'));
  await page.keyboard.press('Escape');
  await new Button(page, 'Last item').press();
  await title.fill('Typed meanwhile');
  // The wait is set up before the server is released, and finished() then waits for the whole
  // answer. Only after that is the way back tried.
  const deletion = page.waitForResponse(/SearchResult.svc.*Delete/);
  await server.recover();
  await (await deletion).finished();

  await previous.press();
  // Leaving the edited document raises the question about changes first. The step then meets the
  // deleted document, so the third one stays on show with its new title.
  await new MessagePanel(page, 'Do you wish to save changes?').answer('Yes');
  await new Toast(page, 'There is no version').element.click();
  await expect(title).toHaveValue('Typed meanwhile');
  // The second attempt passes over the deleted place 2 and goes from 3 straight to 1.
  await previous.press();
  await expect(place).toHaveValue('1');
  errors.length = 0;
});

test('nothing is begun on a document that goes once it is saved', async ({ page, server }) => {
  const fields = new FieldsPanel(page);
  const folder = fields.element.getByRole('button', { name: 'Select a Folder' });
  const card = new WorkflowCard(page);
  const approve = new Button(card.element, 'Approve').element;
  const place = page.getByRole('textbox', { name: 'Viewing Item' });
  await openSeries(page);
  await card.toggle();
  await new TextBox(fields.element, 'Title').type('Corrected invoice');
  // The save is held so that the test can act while it is pending.
  await server.hold('Document/UpdateManySlim', () => fields.save.press());
  // Saving alone blocks nothing. It is the step to the next document, waiting for the save, that
  // must disable the folder, the approval and the submit button.
  await expect(folder).toBeEnabled();
  await expect(approve).toBeEnabled();
  await new Button(page, 'Next item').press();
  // What is chosen there would reach the next document.
  await expect(folder).toBeDisabled();
  // Their panels would speak of "this document" over the next one.
  await expect(approve).toBeDisabled();
  await expect(card.submit.element).toBeDisabled();
  if (!isPhone()) await expect(new Button(page, 'Actions').element).toBeDisabled();
  // The step has been asked for but not taken: the place stays at 1 until the save is answered,
  // and then goes to 2.
  await expect(place).toHaveValue('1');
  await server.recover();
  await expect(place).toHaveValue('2');
  await expect(folder).toBeEnabled();
});

test('a place in the series is typed, also with a glance at another tab meanwhile', async ({
  page,
}) => {
  const place = page.getByRole('textbox', { name: 'Viewing Item' });
  const { element: first } = new Button(page, 'First item');
  const { element: last } = new Button(page, 'Last item');
  await openSeries(page);
  await expect(first).toBeDisabled();
  const tab = await OtherTab.open(page);
  // Types a place without confirming it, and goes to the other tab. The caller has to come back
  // with leave(), and decides what happens before that.
  const type = async (text: string) => {
    await place.press('ControlOrMeta+a');
    await page.keyboard.type(text);
    await tab.visit();
  };
  await type('3');
  await tab.leave();
  // Looking at another tab is no confirmation: the number is typed, but the series has not moved.
  // Enter does that below, and so does leaving the box with Tab.
  await expect(last).toBeEnabled();
  await page.keyboard.press('Enter');
  await expect(last).toBeDisabled();
  await type('1');
  await tab.leave();
  await page.keyboard.press('Tab');
  await expect(first).toBeDisabled();
  // The page itself moves the focus while nobody looks.
  await type('3');
  await place.evaluate((box) => box.blur());
  await tab.leave();
  // Here the box lost its focus while the other tab was in front, with no key pressed. That counts
  // as leaving the box, so the typed 3 has to take effect.
  await expect(last).toBeDisabled();
});

test('a series keeps its place, and its address leads to the document on show', async ({
  page,
}) => {
  const place = page.getByRole('textbox', { name: 'Viewing Item' });
  const title = new TextBox(page, 'Title').element;
  const question = new MessagePanel(page, 'Do you wish to save changes?');
  await openSeries(page);
  await expect(title).toBeVisible();
  // Each place in the series has an address of its own. This one and that of the last document are
  // kept, to be opened by hand later.
  const firstAddress = page.url();
  await new Button(page, 'Last item').press();
  await expect(page).not.toHaveURL(firstAddress);
  const address = page.url();
  const lastTitle = await title.inputValue();
  await page.reload();
  await expect(place).toHaveValue('3');
  await page.goto('/#/home');
  await expect(place).toBeHidden();
  await page.goBack();
  await expect(place).toHaveValue('3');
  await expect(title).toHaveValue(lastTitle);

  // The router believes to be there.
  await title.fill('Edited');
  // Opening another address by hand raises the question about unsaved changes. Going back
  // withdraws it, and the edit and the address of the last document must both be intact.
  await page.goto(firstAddress);
  await expect(question.element).toBeVisible();
  await page.goBack();
  await expect(question.element).toBeHidden();
  await expect(title).toHaveValue('Edited');
  await expect(page).toHaveURL(address);
  await page.goto(firstAddress);
  await question.answer('No');
  // Opened by its address in this way, the first document stands alone, so there is no place in a
  // series to show.
  await expect(place).toBeHidden();
  await expect(title).not.toHaveValue(lastTitle);
  await page.goto(address);
  // The title was read before the edit. Finding it again shows that the answer "No" has dropped
  // the change and not saved it.
  await expect(title).toHaveValue(lastTitle);
});

test('the first page comes together with the data of its document, and only once', async ({
  page,
  server,
}) => {
  const pages = new DocumentPages(page);
  // The ampersand ends the number, so that pages 10 to 19 are not counted as page 1.
  const countPictures = async () =>
    (await server.calls('GetFile/GetImage')).filter(({ url }) => url.includes('pageNum=1&')).length;
  await pages.find('Supply contract');
  const before = await countPictures();
  await server.hold('BulkData/GetViewerDataWithCache', async () => void (await page.reload()));
  // The data of the document is still held at this point. One more request for the picture shows
  // that it does not wait for the data.
  await expect.poll(countPictures).toBe(before + 1);
  await expect(page.getByRole('progressbar', { name: 'Document' })).toBeVisible();
  await takeScreenshot(page, 'viewer-waiting');
  await server.recover();
  await expect(pages.picture(1)).toBeVisible();
  // Once the data has arrived, the picture must not be asked for a second time.
  expect(await countPictures()).toBe(before + 1);
});

test('a phone gives its height to the pages or to what belongs to them', async ({ page }) => {
  test.skip(!isPhone(), 'Other devices show them side by side.');
  const pages = new DocumentPages(page);
  const title = new TextBox(page, 'Title').element;
  await pages.find('Supply contract');
  // The two parts share the height of the screen. Collapsing one gives its room to the other, and
  // "Normal" brings both back into sight.
  await new Button(page, 'Collapse All: Pages').press();
  await expect(pages.picture(1)).toBeHidden();
  await new Button(page, 'Normal: Pages').press();
  await expect(pages.picture(1)).toBeVisible();
  await expect(title).toBeInViewport();
  await new Button(page, 'Collapse All: Details').press();
  await expect(title).not.toBeInViewport();
  await new Button(page, 'Normal: Details').press();
  await expect(title).toBeInViewport();
});

test('what cannot be loaded says so, and is loaded on demand', async ({ page, server, errors }) => {
  const pages = new DocumentPages(page);
  const refresh = new Button(page, 'Refresh');
  const results = new ResultRows(page);
  // The failures come in stages: first the document itself is missing, then it arrives but its
  // picture fails, and at last both are there. Each stage has its own notice, and Refresh leads
  // from one to the next.
  await server.misbehave({ operation: 'GetViewerDataWithCache', times: 2, status: 500 });
  await new SearchPanel(page).search('handbook');
  await results.open(results.row('Safety handbook'));
  await expect(page.getByText('The document could not be loaded.')).toBeVisible();
  await takeScreenshot(page, 'viewer-no-document');
  await server.recover();
  await server.misbehave({ operation: 'GetImage', status: 500 });
  await refresh.press();
  await expect(pages.element.getByText('This page could not be loaded.')).toBeVisible();
  await takeScreenshot(page, 'viewer-no-page');
  await refresh.press();
  await expect(pages.picture(1)).toBeVisible();
  errors.length = 0;
});

test('a pull loads the document anew, and its reader goes on reading', async ({ page }) => {
  test.skip(!isPhone(), 'A mouse scrolls by its wheel.');
  const pages = new DocumentPages(page);
  const sign = page.getByText('Refreshing...!');
  await pages.find('Safety handbook');
  await pages.scrollTo(5);
  // This handle is tied to one element, whereas a locator would find the new picture just as well.
  // When the element is no longer connected, the pages have really been drawn anew.
  const formerPicture = (await pages.picture(5).elementHandle())!;
  const start = await centreOf(new SidePanel(page).titles.first());
  const finger = await Finger.on(page);
  await finger.touch(start);
  // The finger goes down in two steps, to 20 and then to 60 pixels below its start. The sign has
  // to show while it is still held; the loading is awaited after it has been lifted.
  await finger.move({ ...start, y: start.y + 20 }, { ...start, y: start.y + 60 });
  await expect(sign).toBeVisible();
  await finger.lift();
  await expect.poll(() => formerPicture.evaluate(({ isConnected }) => isConnected)).toBe(false);
  await expect(sign).toBeHidden();
  // The new pages must open at page 5, where the reader was, and not at the first.
  await expect(pages.picture(5)).toBeInViewport();
  await pages.expectViewed(5, 25);
});

test('pages that a lost network has kept back come with it, and the log tells of it', async ({
  page,
  context,
  errors,
}) => {
  const pages = new DocumentPages(page);
  await pages.find('Supply contract');
  await context.setOffline(true);
  // Page 8 is scrolled to while the network is away, so its picture can't be fetched and the
  // notice takes its place.
  await pages.scrollTo(8);
  await expect(pages.element.getByText('This page could not be loaded.').last()).toBeVisible();
  await new FieldsPanel(page).addField.press();
  await new Toast(page, 'Error connecting to the server').element.click();
  await context.setOffline(false);
  // The picture comes with the network alone; nobody presses Refresh.
  await expect(pages.picture(8)).toBeVisible();
  await page.goto('/#/diagnostics');
  await expect(new Grid(page, 'Log').rows.first()).toBeVisible();
  errors.length = 0;
});

test('an action fits the pages, or shows the file itself, also next time', async ({ page }) => {
  const actions = new ActionMenu(page, 'Actions');
  const pages = new DocumentPages(page);
  await pages.find('Safety handbook');
  await actions.open();
  await takeScreenshot(page, 'viewer-actions');
  await actions.choose('Document Zoom Level');
  await actions.choose('Fit: Height');
  await expect(actions.element).toBeHidden();
  await expect.poll(async () => (await pages.relativeSize(1)).height).toBeCloseTo(1, 1);
  await actions.run('View Native');
  await expect(pages.picture(1)).toBeHidden();
  await page.reload();
  // The menu offers the way back to the pages even after a reload, so the choice of the native
  // file has been remembered.
  await actions.run('View Image');
  await expect(pages.picture(1)).toBeVisible();
});

test('a related document is opened, and the columns of their list are chosen', async ({
  page,
  server,
}) => {
  const pages = new DocumentPages(page);
  const card = new PanelCard(page, 'Related Documents');
  // Set before the document is opened, so that the first search for related documents fails and
  // the card offers to try again.
  await server.misbehave({ operation: 'SearchRelatedDocuments', falseResult: true });
  await pages.find('Nordwald Timber, invoice');
  await card.toggle();
  const tryAgain = new Button(card.element, 'Try again');
  await expect(tryAgain.element).toBeVisible();
  await takeScreenshot(page, 'viewer-related-missing');
  await tryAgain.press();
  await expect(card.element.getByRole('link', { name: 'Nordwald Timber' }).first()).toBeVisible();
  // What scrolls below the bar with "Save" must not take its presses.
  const isAboveBar = await card.element
    .getByRole('columnheader')
    .first()
    .evaluate((heading) => {
      const area = heading.closest('.ox-splitter-pane, .panels-part')!;
      const bottomOf = (element: Element) => element.getBoundingClientRect().bottom;
      // Scrolls until the heading ends where its area ends. With the heading's bottom at 900 and
      // the area's at 700, it scrolls 200 further.
      area.scrollTop += bottomOf(heading) - bottomOf(area);
      const { left, top } = heading.getBoundingClientRect();
      return heading.contains(document.elementFromPoint(left + 10, top + 10));
    });
  // At a point 10 pixels inside the heading something else must lie on top, namely the bar. If the
  // heading were found there, it would take the presses meant for "Save".
  expect(isAboveBar).toBe(false);
  await new Button(card.element, 'Select Columns').press();
  const columns = new SlideOut(page, 'Select Columns');
  await new CheckBox(columns.element, 'Keywords').set(true);
  await columns.press('Save');
  await expect(card.element.getByRole('columnheader', { name: 'Keywords' })).toBeVisible();
  await takeScreenshot(page, 'viewer-related');
  // Other fields make other relations. They are looked up also after the document has come anew.
  const fields = new FieldsPanel(page);
  // The card has to follow the saved field: a link that names the new supplier appears without the
  // card being opened again.
  await new ComboBox(fields.element, 'Supplier').choose('Lacquer & Oil Depot');
  await fields.save.press();
  const related = card.element.getByRole('link', { name: 'Lacquer & Oil Depot' }).first();
  await expect(related).toBeVisible();

  const title = (await related.textContent())!.trim();
  const former = page.url();
  // A phone stays in its page, while other devices open a new window. The wait for that window has
  // to begin before the click and is awaited after it.
  const other = isPhone() ? page : page.waitForEvent('popup');
  // Other lists open their rows by double clicks.
  await (isPhone() ? related.click() : related.dblclick({ delay: 300 }));
  const opened = await other;
  await expect(opened.getByRole('textbox', { name: 'Title' })).toHaveValue(title);
  // One further window and not two: the second click of the double click must not open another.
  expect(page.context().pages()).toHaveLength(isPhone() ? 1 : 2);
  // On a phone the address changes to that of the related document; elsewhere the first window
  // stays where it was.
  expect(page.url() === former).toBe(!isPhone());

  // Another type may have none.
  await new ComboBox(fields.element, 'Content Type').choose('Default');
  await fields.save.press();
  await expect(card.element).toBeHidden();
});

test('a phone opens a related document that the address names already', async ({ page }) => {
  test.skip(!isPhone(), 'Other devices open it beside the series.');
  const results = new ResultRows(page);
  const title = new TextBox(page, 'Title');
  const card = new PanelCard(page, 'Related Documents');
  await new SearchPanel(page).search('Nordwald Timber, invoice');
  await expect(results.row('Nordwald Timber')).toBeVisible();
  for (const index of [0, 1]) await results.select(results.rows.nth(index));
  await new ActionMenu(page, 'Actions').run('View');
  // Waits until the title is filled. Reading the value straight away could return an empty box, as
  // inputValue() waits for the element but not for its content.
  await expect(title.element).toHaveValue(/Nordwald/);
  const first = await title.element.inputValue();
  await new Button(page, 'Next item').press();
  await expect(title.element).not.toHaveValue(first);
  await card.toggle();
  // The link leads back to the document the series began with, so the title read at the start has
  // to return.
  await card.element.getByRole('link', { name: first }).click();
  await expect(title.element).toHaveValue(first);
});
