/*
 * Drives the workflow queue and the list of approval requests in a browser, against a server whose
 * answers the tests can hold back, spoil and count. Each test starts signed in and goes to its
 * list by a hash route. Handles such as WorkflowQueue and ResultRows find things on the page,
 * while the recorded calls show what was sent. Order matters: a spoiled answer is set up just
 * before the action that is to meet it, and waiters start before what triggers them.
 */
import {
  expect,
  expectAccessible,
  isPhone,
  takeScreenshot,
  test,
  waitForDropped,
} from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { ActionMenu, MenuPanel } from './handles/menus.ts';
import { MessagePanel, SlideOut, Toast } from './handles/panels.ts';
import { ResultRows } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { WorkflowQueue } from './handles/workflow.ts';
import { signIn } from './sign-in.ts';

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

test('the queue is narrowed, and stays so on the way back from a document', async ({
  page,
  server,
  errors,
}) => {
  const queue = new WorkflowQueue(page);
  const { list } = queue;
  await page.goto('/#/workflow');
  await expect(list.row('Supply contract')).toBeVisible();
  await expectAccessible(page);
  await queue.chooseWorkflow('Document', 'Invoice Approval');
  await expect(list.row('Supply contract')).toBeHidden();
  await expect(list.row('invoice')).toBeVisible();

  // The newest choice wins, however late the answers come.
  const dropped = waitForDropped(page, 'GetWorkflowItems');
  // The answer for olivia.hart is still held when ben.ortiz is chosen, so the newer request
  // overtakes it. The wait for the dropped one has to begin before that request exists, or it
  // could be missed.
  await server.hold('Workflow/GetWorkflowItems', () => queue.chooseQueue('olivia.hart'));
  await queue.chooseQueue('ben.ortiz');
  await dropped;
  // The caret and the space keep a count such as 10 or 40 from passing as 0.
  await expect(list.count).toHaveText(/^0 /);
  await expect(queue.queueBox.element).toHaveValue('ben.ortiz');

  // A choice that fails leaves the list and what stands above it.
  await queue.chooseQueue('anna.keller');
  await expect(list.row('invoice')).toBeVisible();
  // Set only once the rows of anna.keller are there, or that load could take the spoiled answer in
  // place of the next choice.
  await server.misbehave({ operation: 'GetWorkflowItems', error: { Message: 'No queue today.' } });
  await queue.chooseWorkflow('Document', 'Goods Receipt');
  await new Toast(page, 'No queue today.').element.click();
  await expect(queue.workflow).toHaveText('Invoice Approval');
  await expect(list.row('invoice')).toBeVisible();
  await takeScreenshot(page, 'workflow-queue');

  const title = isPhone() ? 'Train ticket' : 'Nordwald Timber';
  await list.open(list.row(title));
  await expect(new DocumentPages(page).picture(1)).toBeVisible();
  // Going back and reloading must both restore the last choices that worked: Invoice Approval and
  // anna.keller, not Goods Receipt, which failed.
  await page.goBack();
  await expect(list.row(title)).toBeVisible();
  await page.reload();
  await expect(list.row(title)).toBeVisible();
  await expect(queue.workflow).toHaveText('Invoice Approval');
  await expect(queue.queueBox.element).toHaveValue('anna.keller');
  // The failure above was provoked. Setting the length empties the very array that the fixture
  // handed out, which a new array would not do.
  errors.length = 0;
});

test('at 400 % zoom the queue shows rows, and the keys scroll to them', async ({ page }) => {
  test.skip(isPhone(), 'A phone has no such zoom.');
  // A window of 1280 by 1024 has 320 by 256 CSS pixels left at 400 %: 1280 / 4 and 1024 / 4.
  await page.setViewportSize({ width: 320, height: 256 });
  await page.goto('/#/workflow');
  const { list } = new WorkflowQueue(page);
  const boxes = list.rows.getByRole('checkbox');
  // From place 0, two presses lead over place 1 to place 2. All three boxes must then be in view
  // together, not just the focused one.
  await boxes.first().focus();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowDown');
  await expect(boxes.nth(2)).toBeFocused();
  for (const place of [0, 1, 2]) await expect(boxes.nth(place)).toBeInViewport({ ratio: 0.9 });
  await takeScreenshot(page, 'workflow-queue-zoomed');
  await list.count.scrollIntoViewIfNeeded();
  await expect(list.count).toBeInViewport({ ratio: 1 });
});

test('a queue that did not load says so, and is asked for again', async ({
  page,
  server,
  errors,
}) => {
  const { list } = new WorkflowQueue(page);
  const menu = new MenuPanel(page);
  const calls = async () => (await server.calls('Workflow/GetWorkflowItems')).length;
  // Comes before the page is opened, because opening it already asks for the queue.
  await server.misbehave({ operation: 'GetWorkflowItems', error: { Message: 'No queue today.' } });
  await page.goto('/#/workflow');
  await expect(list.element.getByText('No queue today.')).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'workflow-missing');
  // A false result brings no message of its own, so the general text is expected this time.
  await server.misbehave({ operation: 'GetWorkflowItems', falseResult: true });
  await new Button(list.element, 'Try again').press();
  await expect(list.element.getByText('An error has occurred.')).toBeVisible();
  await menu.open();
  await menu.choose('Workflow');
  await expect(list.row('Supply contract')).toBeVisible();
  // The spoiled load, "Try again" and the menu make three. The row on screen proves that the third
  // was answered, so no polling is needed.
  expect(await calls()).toBe(3);
  await menu.open();
  await menu.choose('Workflow');
  // The list is already shown, so nothing visible tells when the fourth request goes out. Hence
  // the polling.
  await expect.poll(calls).toBe(4);
  errors.length = 0;
});

test('a request is denied with a reason, which is recalled, and approved once', async ({
  page,
  server,
}) => {
  const requests = new ResultRows(page);
  const actions = new ActionMenu(page, 'Actions');
  const sent = async () =>
    (await server.calls('Document/SetCurrentUserApproval')).map(({ request }) => request);
  await page.goto('/#/approvalRequests');
  await expect(requests.row('Hotel, Ben Ortiz')).toBeVisible();
  await takeScreenshot(page, 'approval-requests');
  await requests.open(requests.row('Hotel, Ben Ortiz'));
  await expect(new DocumentPages(page).picture(1)).toBeVisible();

  // Takes one decision from the menu to the closed panel. The panel is titled like its button,
  // which can differ from the menu entry: "Recall Denial" opens "Recall".
  const decide = async (action: string, button: string, reason?: string) => {
    const panel = new SlideOut(page, button);
    await actions.run('Approvals', action);
    if (reason) {
      const box = new TextBox(panel.element, '(An optional explanation may be entered below.)');
      // Otherwise the first space would press a button. On a phone the keyboard would open.
      if (!isPhone()) await expect(box.element).toBeFocused();
      await box.type(reason);
      // A reload asks before it drops what is still being written.
      const question = page.waitForEvent('dialog').then((dialog) => dialog.dismiss());
      // Reloads from within the page, since page.reload() would wait for a navigation that the
      // dismissed question prevents.
      await page.evaluate(() => location.reload());
      await question;
      await expectAccessible(page);
      await takeScreenshot(page, 'deny');
    }
    // The second click of the pair must not send the decision again; the lengths checked in the
    // recorded calls would show it.
    await panel.element.locator('footer').getByRole('button', { name: button }).dblclick();
    await expect(panel.element).toBeHidden();
  };
  await decide('Deny', 'Deny', 'Too dear');
  await expect.poll(sent).toMatchObject([{ State: 2, Reason: 'Too dear' }]);
  await decide('Recall Denial', 'Recall');
  // The empty object stands for the denial, already checked. Array lengths must match too, so a
  // third call would fail here.
  await expect.poll(sent).toMatchObject([{}, { State: 0, Reason: '' }]);

  await server.misbehave({ operation: 'SetCurrentUserApproval', falseResult: true });
  await decide('Approve', 'Approve');
  await new Toast(page, 'Your decision was not recorded').element.click();
  await decide('Approve', 'Approve');
  // Deny, Recall, the Approve that was answered with false and the repeated one make four.
  await expect.poll(sent).toHaveLength(4);
  await page.goBack();
  // Waits for a row that stays. Before the list has loaded, the check for the missing row would
  // pass without proving anything.
  await expect(requests.row('Lakeside Energy')).toBeVisible();
  await expect(requests.row('Hotel, Ben Ortiz')).toBeHidden();
});

test('chosen documents get another workflow, also when the user has to insist', async ({
  page,
  server,
  errors,
}) => {
  const { list } = new WorkflowQueue(page);
  const actions = new ActionMenu(page, 'Actions');
  const dialog = new SlideOut(page, 'Assign Workflow');
  const chooseWorkflow = async (panel: SlideOut, name: string) => {
    const box = new TextBox(panel.element, 'Name').element;
    await box.fill(name);
    await box.press('Enter');
    await expect(box).toHaveValue(name);
  };
  await page.goto('/#/workflow');
  await expect(list.row('Train ticket')).toBeVisible();
  await actions.run('Workflow', 'Change Assignee');
  await new Toast(page, 'Please select at least 1 Item').element.click();
  await page.keyboard.press('Escape');
  await expect(actions.element).toBeHidden();

  for (const title of ['Train ticket', 'Trade fair dinner']) await list.select(list.row(title));
  // On a phone the whole main area scrolls, elsewhere only the grid does.
  const scroller = page.locator(isPhone() ? 'main' : '.ox-grid-scroller');
  // A position other than 0 is needed to see, after the assignment, that the renewed list keeps
  // its place.
  await scroller.evaluate((element) => element.scrollTo(0, 100));
  await actions.run('Workflow', 'Assign Workflow');
  await expect(dialog.element.getByRole('button', { name: 'Assign' })).toBeDisabled();
  await chooseWorkflow(dialog, 'Second Opinion');
  await expectAccessible(page);
  await takeScreenshot(page, 'assign-workflow');
  // The Type turns this failure into a question that can be answered with OK. Errors with a
  // Message alone appear as a toast in the queue test.
  await server.misbehave({
    operation: 'AssignWorkflow',
    error: {
      Message: 'One is frozen. Go on?',
      Type: 'Maravel.Framework.DataContracts.OverridableException',
    },
  });
  await dialog.press('Assign');
  await new MessagePanel(page, 'One is frozen.').answer('OK');
  await expect(list.rows.filter({ hasText: 'Second Opinion' })).toHaveCount(2);
  expect(await scroller.evaluate(({ scrollTop }) => scrollTop)).toBe(100);
  // Skips the first call, which was refused, and looks at the one sent after OK. It must still
  // name both chosen documents.
  const [, { request }] = await server.calls('Workflow/AssignWorkflow');
  expect(request).toMatchObject({ ReplaceWorkflow: true, PackageIds: [] });
  expect((request as { VersionIds: string[] }).VersionIds).toHaveLength(2);

  // All that is asked for goes elsewhere, and nothing else.
  await page.goto('/#/approvalRequests');
  await expect(list.count).toHaveText(/^10 /);
  // No row is selected here: the batch covers the whole list, so the question has to name the same
  // 10 as the count.
  await actions.run('Batch Actions', 'Change Workflow');
  const change = new SlideOut(page, 'Change Workflow');
  await chooseWorkflow(change, 'Contract Review');
  await change.press('Assign');
  await new MessagePanel(page, 'You are about to change workflow for 10 item(s).').answer('OK');
  await new MessagePanel(page, 'is frozen. Assign the workflow all the same?').answer('OK');
  await expect(list.count).toHaveText(/^0 /);
  await page.goto('/#/workflow');
  await expect(list.row('Train ticket')).toBeVisible();
  // A batch that reached beyond the approval requests would change this count.
  await expect(list.count).toHaveText(/^41 /);
  errors.length = 0;
});
