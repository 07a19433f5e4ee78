/*
 * Works through the tasks on a document's workflow card: answering, approving, submitting,
 * commenting and retrying a failed step. Much of it is about timing. Answers are held while the
 * user moves on, or another user advances the workflow behind the page's back, and the card must
 * neither lose what was typed nor send a decision for a step that was not shown. The tests check
 * both the screen and the requests recorded by the server. Each test signs in by itself, because
 * the user differs.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import {
  Button,
  DatePicker,
  NumericBox,
  RadioButtons,
  TextBox,
  expectError,
} from './handles/fields.ts';
import { ActionMenu } from './handles/menus.ts';
import { pressPlaceOf, stretchFirstMoments } from './handles/first-moments.ts';
import { MessagePanel, PanelCard, SlideOut, Toast } from './handles/panels.ts';
import { WorkflowCard, WorkflowQueue } from './handles/workflow.ts';
import { signIn } from './sign-in.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/');
});

test('a payment is approved in French, by the right PIN only, and leaves the queue', async ({
  page,
  baseURL,
  server,
}) => {
  await signIn(page, baseURL!);
  await page.goto('/?languageLocaleId=fr-ca');
  // A page that is left before it has read its configuration keeps no language.
  await expect(page).toHaveTitle('Accueil - Oxbrel');
  // The handles find things by their visible text, so they need the French labels. The names of
  // the workflow's own questions stay in English.
  const card = new WorkflowCard(page, 'Flux de travail', 'Soumettre');
  const pinBox = new TextBox(card.element, 'Entrez le NIP');
  const note = new TextBox(card.element, 'Note for the bank');
  const day = new DatePicker(card.element, 'Pay on');
  await card.open('Hotel, Ben Ortiz');
  await expect(card.place).toBeInViewport({ ratio: 1 });
  await card.submit.press();
  await expect(card.element.getByText('Une réponse est nécessaire')).toHaveCount(2);
  await note.type('L’été "au plus tôt"');
  await day.type('2027-03-05');

  await card.press('Approuver');
  await expectError(pinBox, 'Entrez le NIP');
  await pinBox.type('1111');
  await card.press('Approuver');
  await expectError(pinBox, 'NIP incorrect');
  // The next digits go to whatever has the focus. They must also replace the wrong PIN: were 1111
  // still there and not selected, the box would hold 11112468.
  await expect(pinBox.element).toBeFocused();
  await page.keyboard.type('2468');
  await card.press('Approuver');
  await new SlideOut(page, 'Approuver').press('Approuver');
  // The document comes anew, with what was typed before.
  await expect(new Button(card.element, 'Révoquer').element).toBeVisible();
  await expect(card.element.getByText('Une réponse est nécessaire')).toBeHidden();
  await expect(note.element).toHaveValue('L’été "au plus tôt"');
  await expect(day.element).toHaveValue('2027-03-05');
  await expectAccessible(page);
  await takeScreenshot(page, 'workflow-tasks');

  await card.submit.press();
  await expect(card.submit.element).toBeHidden();
  // The focus is not lost with the button that had it.
  await expect(card.place).toBeFocused();
  // Inputs is JSON inside the request, so it is parsed separately. Only its values are compared,
  // whatever their keys. The note's quotes must survive this double encoding, and the day typed as
  // 2027-03-05 goes out month first, as 3/5/2027, although the page is French.
  const [sent] = await server.calls('Workflow/ProcessWorkflowDocumentUI');
  const { Inputs } = sent!.request as { Inputs: string };
  expect(Object.values(JSON.parse(Inputs))).toEqual([
    { ApprovalState: 'Approved', Reason: '' },
    'L’été "au plus tôt"',
    '3/5/2027, 12:00:00 AM',
  ]);
  await page.goBack();
  const { list } = new WorkflowQueue(page);
  // The row that stays is awaited first, since the other one is also missing while the list is
  // still loading.
  await expect(list.row('Lakeside Energy')).toBeVisible();
  await expect(list.row('Hotel, Ben Ortiz')).toBeHidden();
});

test('one press on "Submit" is enough once the missing answer is typed', async ({
  page,
  baseURL,
}) => {
  await signIn(page, baseURL!);
  const card = new WorkflowCard(page);
  const buyer = new TextBox(card.element, 'Who ordered this?');
  await card.open('Castell Fabrics');
  await card.submit.press();
  await expectError(buyer, 'This needs an answer');
  // The focus is still in the box, and nothing may move the button from under the finger.
  await buyer.element.pressSequentially('Ben');
  // This press takes the focus out of the box. If the error vanished at that moment and the card
  // moved, the press would miss the button, and the next step would not appear.
  await card.submit.press();
  await expect(card.place).toContainText('Approve payment');
});

test('a submit that is answered late changes nothing on the next document', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  await signIn(page, baseURL!);
  const { list } = new WorkflowQueue(page);
  const card = new WorkflowCard(page);
  const pallets = new NumericBox(card.element, 'Pallets');
  const actions = new ActionMenu(page, 'Actions');
  await page.goto('/#/workflow');
  await expect(list.row('6 dining tables')).toBeVisible();
  const titles = ['6 dining tables', '36 chairs', '12 shelves', '42 desks'];
  // The four selected documents form the series that the viewer pages through, and the later item
  // numbers refer to it.
  for (const title of titles) await list.select(list.row(title));
  await actions.run('View');
  await card.toggle();
  await card.submit.choose('Submit and move to next selected item');
  const label = 'Perform the following if there is nothing more to process';
  const ways = new RadioButtons(page, label).element;
  // Starts at the first choice, so that two arrow presses pass "Retrieve" and end on "Workflow".
  // Enter confirms it, and this is where the last submit must lead.
  await ways.getByRole('radio').first().focus();
  // Arrow keys only go through the choices.
  for (const text of ['Retrieve', 'Workflow']) {
    await page.keyboard.press('ArrowDown');
    await expect(ways.getByRole('radio', { name: `Navigate to ${text}` })).toBeChecked();
  }
  await page.keyboard.press('Enter');
  await expect(ways).toBeHidden();

  await pallets.type('12');
  await card.submit.press();
  const question = new MessagePanel(page, 'This workflow is assigned to someone else.');
  // OK sends the submit for the first document, whose answer stays held while the user goes on to
  // the second.
  await server.hold('Workflow/ProcessWorkflowDocumentUI', () => question.answer('OK'));
  await new Button(page, 'Next item').press();
  await expect(pallets.element).toHaveValue('');
  await pallets.type('7');
  // Waits from before the release, so the answer can't slip by. finished() then lets the whole
  // body arrive; without it, the checks could pass before the late answer had any chance to do
  // harm.
  const answer = page.waitForResponse(/ProcessWorkflowDocumentUI/);
  await server.recover();
  await (await answer).finished();
  await expect(card.submit.element).toBeEnabled();
  await expect(pallets.element).toHaveValue('7');

  // Who looks at another document finds the answer again, and a comment too.
  await card.chatBox.type('One of them is');
  await new Button(page, 'Previous item').press();
  // The first document was submitted with 12, so its question is gone. The comment being written
  // belongs to the second document and must not show up here.
  await expect(pallets.element).toBeHidden();
  await expect(card.chatBox.element).toHaveValue('');
  await new Button(page, 'Next item').press();
  await expect(pallets.element).toHaveValue('7');
  await expect(card.chatBox.element).toHaveValue('One of them is');

  // After a failed submit the card stays on its document with the 7 kept and the button ready for
  // another try.
  await server.misbehave({
    operation: 'ProcessWorkflowDocumentUI',
    error: { Message: 'Not now.' },
  });
  await card.submit.press();
  await new Toast(page, 'Not now.').element.click();
  await expect(card.submit.element).toBeEnabled();
  await expect(pallets.element).toHaveValue('7');

  // With its document on screen, it leads to the next one, and from the last where the user wants to go.
  await card.submit.press();
  await expect(new TextBox(page, 'Viewing Item').element).toHaveValue('3');
  await expect(card.place).toBeFocused();
  await expect(pallets.element).toHaveValue('');
  await pallets.type('3');
  // An open panel keeps the document that it was opened for.
  await server.hold('Workflow/ProcessWorkflowDocumentUI', () => card.submit.press());
  await actions.run('Move To');
  const folders = new SlideOut(page, 'Move To');
  await expect(folders.element).toBeInViewport({ ratio: 1 });
  await server.recover();
  // Shows that the held answer has arrived. Only then does it mean something that the viewer still
  // stands at item 3.
  await expect(card.place).toContainText('Complete');
  await page.keyboard.press('Escape');
  await expect(folders.element).toBeHidden();
  await expect(new TextBox(page, 'Viewing Item').element).toHaveValue('3');
  // The open panel kept the viewer from moving on, so the user goes to the fourth document by
  // hand.
  await new Button(page, 'Next item').press();
  await pallets.type('4');
  // So it does when the user has to insist.
  const objection = {
    Message: 'Somebody else reads it. Submit all the same?',
    Type: 'Maravel.Framework.DataContracts.OverridableException',
  };
  await server.misbehave({ operation: 'ProcessWorkflowDocumentUI', error: objection });
  await card.submit.press();
  await new MessagePanel(page, objection.Message).answer('OK');
  await expect(page).toHaveURL(/#\/workflow$/);
  await expect(list.row('Supply contract')).toBeVisible();
  // All four are gone, including the first, whose answer came after the user had left it.
  for (const title of titles) await expect(list.row(title)).toBeHidden();
  errors.length = 0;
});

test('a step that failed is tried again, and its comment too', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  await signIn(page, baseURL!);
  const card = new WorkflowCard(page);
  const { chatBox } = card;
  await card.open('Kestrel Machine Tools');
  await card.press('The order was not found in the bookkeeping.');
  const details = new SlideOut(page, 'Exception Detail');
  await expect(details.element).toContainText('gave no row for version');
  await details.press('Close');

  await server.misbehave({ operation: 'AddToChat', error: { Message: 'No comments today.' } });
  await chatBox.type('I have entered the order.');
  await chatBox.element.press('Enter');
  await new Toast(page, 'No comments today.').element.click();
  // A comment that was refused stays in the box, so Enter can send it again without retyping.
  await expect(chatBox.element).toHaveValue('I have entered the order.');
  // The box empties while the comment is still on its way, so another can be typed. The answer to
  // the first must not wipe the second.
  await server.hold('Workflow/AddToChat', () => chatBox.element.press('Enter'));
  await expect(chatBox.element).toHaveValue('');
  await chatBox.element.pressSequentially('Try again.');
  await server.recover();
  await card.press('Send');
  await expect(chatBox.element).toHaveValue('');
  await expect
    .poll(async () => (await server.calls('Workflow/AddToChat')).map(({ request }) => request))
    .toMatchObject([{}, { Message: 'I have entered the order.' }, { Message: 'Try again.' }]);
  await expectAccessible(page);
  await takeScreenshot(page, 'workflow-exception');

  // Answered with false, the retry changes nothing and the step stays failed. The second press is
  // the one that gets through.
  await server.misbehave({ operation: 'ResolveException', falseResult: true });
  await card.press('Retry Workflow');
  await new Toast(page, 'Nothing was changed.').element.click();
  const approvals = new PanelCard(page, 'Approvals');
  await expect(approvals.element).toBeVisible();
  await card.press('Retry Workflow');
  await expect(card.element.getByText('May this be paid?')).toBeVisible();
  // The task asks for the same decision.
  await expect(approvals.element).toBeHidden();
  errors.length = 0;
});

test('no press reaches a step that its user has not seen', async ({ page, baseURL, server }) => {
  await signIn(page, baseURL!, 'lukas.brandt');
  const card = new WorkflowCard(page);
  const approve = new Button(card.element, 'Approve').element;
  const notice = new Toast(page, 'This workflow has changed meanwhile, so nothing was sent.')
    .element;
  const submits = () => server.calls('Workflow/ProcessWorkflowDocumentUI');
  // Older papers are far down in the list of all.
  await page.goto('/#/workflow');
  await new WorkflowQueue(page).chooseQueue('lukas.brandt');
  await card.open('Sawn boards, price list');
  await new TextBox(card.element, 'Where is the sawmill?').type('In the forest');
  // From here until release() a new step has just appeared under the finger. The press at the
  // button's place must do nothing, which the count of submits shows further down.
  const release = await stretchFirstMoments(page);
  await card.submit.press();
  await expect(card.place).toContainText('Read the terms');
  await pressPlaceOf(card.submit.element);
  await release();
  // A held key presses once, and not what comes next.
  await card.submit.element.focus();
  // The key goes down and is not let go, so it is still held when the next step arrives.
  await server.hold('Workflow/ProcessWorkflowDocumentUI', () => page.keyboard.down('Enter'));
  await server.recover();
  await expect(card.place).toContainText('Leave a remark');
  await expect(card.submit.element).toBeEnabled();
  // Pressing a key that is already down counts as a repeat, as from a held key. The button is
  // enabled by now, so only the repeat itself can be the reason that nothing is sent.
  await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  // One submit for the sawmill and one for the terms. Neither the early press nor the repeated key
  // added another.
  expect(await submits()).toHaveLength(2);

  const [first] = await submits();
  const { WFDocumentId } = first!.request as { WFDocumentId: string };
  // Acts as another user directly on the server, for the same workflow document, so the open page
  // does not learn of it until it tries to act.
  const letDavid = (operation: string, more: object) =>
    server.callAs('david.cho', `Workflow/${operation}`, { WFDocumentId, ...more });
  await letDavid('ProcessWorkflowDocumentUI', { Inputs: '{}' });
  await new TextBox(card.element, 'Remark').type('Fine oak');
  await card.submit.press();
  await notice.click();
  await expect(card.place).toContainText('Approve the supplier');
  await approve.click();
  // Goes back one step, from the supplier's approval to the remark, while the panel for that
  // approval is open. Confirming it must therefore send nothing.
  await letDavid('DocumentBackSteps', { StepCount: 1 });
  await new SlideOut(page, 'Approve').press('Approve');
  await notice.click();
  await expect(card.place).toContainText('Leave a remark');
  // The two from before and David's own make three; the remark that was refused adds none.
  expect(await submits()).toHaveLength(3);
  expect(await server.calls('Document/SetCurrentUserApproval')).toEqual([]);

  // Nor does the end of a workflow that has moved on.
  await new ActionMenu(page, 'Actions').run('Workflow', 'Terminate Workflow');
  // Moves the workflow on while the question about ending it is open, so the answer would concern
  // a step that is over.
  await letDavid('ProcessWorkflowDocumentUI', { Inputs: '{}' });
  await new SlideOut(page, 'Terminate Workflow').press('Terminate');
  await notice.click();
  await expect(card.place).toContainText('Approve the supplier');

  // An approval answers one question only.
  await approve.click();
  await new SlideOut(page, 'Approve').press('Approve');
  await expect(new Button(card.element, 'Recall').element).toBeEnabled();
  // Holds the data that the viewer loads after the submit. The card already shows the credit
  // question while it may still know only the supplier's approval, so submitting has to wait.
  await server.hold('BulkData/GetViewerDataWithCache', () => card.submit.press());
  await expect(card.place).toContainText('Approve the credit');
  await expect(card.submit.element).toBeDisabled();
  await server.recover();
  await expect(approve).toBeEnabled();
  // With the data there, the submit must ask for an answer: the approval of the supplier does not
  // count for the credit.
  await card.submit.press();
  await expect(card.element.getByText('This needs an answer')).toBeVisible();
});
