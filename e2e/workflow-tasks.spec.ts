import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, DatePicker, TextBox, expectError } from './handles/fields.ts';
import { PanelCard, SlideOut } from './handles/panels.ts';
import { WorkflowQueue } from './handles/workflow.ts';
import { signIn } from './sign-in.ts';

const pin = '2468';

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

/** Opens a document from the queue, and its workflow beside it. */
async function openWorkflow(page: Page, title: string, workflow = 'Workflow') {
  const { list } = new WorkflowQueue(page);
  await page.goto('/#/workflow');
  await list.open(list.row(title));
  const card = new PanelCard(page, workflow);
  await card.toggle();
  return card.element;
}

test('a payment is approved in French, by the right PIN only, and leaves the queue', async ({
  page,
  server,
}) => {
  await page.goto('/?languageLocaleId=fr-ca');
  const card = await openWorkflow(page, 'Hotel, Ben Ortiz', 'Flux de travail');
  const approve = new Button(card, 'Approuver');
  const submit = new Button(card, 'Soumettre');
  const pinBox = new TextBox(card, 'Entrez le NIP');
  const note = new TextBox(card, 'Note for the bank');
  const day = new DatePicker(card, 'Pay on');
  await submit.press();
  await expect(card.getByText('Une réponse est nécessaire')).toHaveCount(2);
  await note.type('L’été "au plus tôt"');
  await day.type('2027-03-05');

  await approve.press();
  await expectError(pinBox, 'Entrez le NIP');
  await pinBox.type('1111');
  await approve.press();
  await expectError(pinBox, 'NIP incorrect');
  await pinBox.type(pin);
  await approve.press();
  await new SlideOut(page, 'Approuver').press('Approuver');
  // The document comes anew, with what was typed before.
  await expect(new Button(card, 'Révoquer').element).toBeVisible();
  await expect(note.element).toHaveValue('L’été "au plus tôt"');
  await expect(day.element).toHaveValue('2027-03-05');
  await expectAccessible(page);
  await takeScreenshot(page, 'workflow-tasks');

  await submit.press();
  await expect(submit.element).toBeHidden();
  const [sent] = await server.calls('Workflow/ProcessWorkflowDocumentUI');
  const { Inputs } = sent!.request as { Inputs: string };
  expect(Object.values(JSON.parse(Inputs))).toEqual([
    { ApprovalState: 'Approved', Reason: '' },
    'L’été "au plus tôt"',
    '3/5/2027, 12:00:00 AM',
  ]);
  await page.goBack();
  const { list } = new WorkflowQueue(page);
  await expect(list.row('Lakeside Energy')).toBeVisible();
  await expect(list.row('Hotel, Ben Ortiz')).toBeHidden();
});
