import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { TextBox } from './handles/fields.ts';
import { ActionMenu } from './handles/menus.ts';
import { SlideOut, Toast } from './handles/panels.ts';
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
  await server.misbehave({ operation: 'GetWorkflowItems', delay: 1500 });
  await queue.chooseQueue('olivia.hart');
  await queue.chooseQueue('ben.ortiz');
  await expect(list.count).toHaveText(/^0 /);
  await page.waitForTimeout(1600);
  await expect(list.count).toHaveText(/^0 /);
  await expect(queue.queueBox.element).toHaveValue('ben.ortiz');

  // A choice that fails leaves the list and what stands above it.
  await queue.chooseQueue('anna.keller');
  await expect(list.row('invoice')).toBeVisible();
  await server.misbehave({ operation: 'GetWorkflowItems', error: { Message: 'No queue today.' } });
  await queue.chooseWorkflow('Document', 'Goods Receipt');
  await new Toast(page, 'No queue today.').element.click();
  await expect(queue.workflow).toHaveText('Invoice Approval');
  await expect(list.row('invoice')).toBeVisible();
  await takeScreenshot(page, 'workflow-queue');

  const title = isPhone() ? 'Train ticket' : 'Nordwald Timber';
  await list.open(list.row(title));
  await expect(new DocumentPages(page).picture(1)).toBeVisible();
  await page.goBack();
  await expect(list.row(title)).toBeVisible();
  await page.reload();
  await expect(list.row(title)).toBeVisible();
  await expect(queue.workflow).toHaveText('Invoice Approval');
  await expect(queue.queueBox.element).toHaveValue('anna.keller');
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

  const decide = async (action: string, button: string, reason?: string) => {
    const panel = new SlideOut(page, button);
    await actions.open();
    await actions.choose('Approvals');
    await actions.choose(action);
    if (reason) {
      await new TextBox(panel.element, '(An optional explanation may be entered below.)').type(
        reason,
      );
      await expectAccessible(page);
      await takeScreenshot(page, 'deny');
    }
    await panel.element.locator('footer').getByRole('button', { name: button }).dblclick();
    await expect(panel.element).toBeHidden();
  };
  await decide('Deny', 'Deny', 'Too dear');
  await expect.poll(sent).toMatchObject([{ State: 2, Reason: 'Too dear' }]);
  await decide('Recall Denial', 'Recall');
  await expect.poll(sent).toMatchObject([{}, { State: 0, Reason: '' }]);

  await server.misbehave({ operation: 'SetCurrentUserApproval', falseResult: true });
  await decide('Approve', 'Approve');
  await new Toast(page, 'Your decision was not recorded').element.click();
  await decide('Approve', 'Approve');
  await expect.poll(sent).toHaveLength(4);
  await page.goBack();
  await expect(requests.row('Lakeside Energy')).toBeVisible();
  await expect(requests.row('Hotel, Ben Ortiz')).toBeHidden();
});
