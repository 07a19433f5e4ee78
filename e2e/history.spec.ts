/*
 * Follows the history card of one document from a failed load to the saved spreadsheet. A denial
 * made on the way must show at once, change places when the sort order is saved, and turn up in
 * the workbook. The steps build on one another, so their order matters. To check the download,
 * readSheet opens the workbook as a zip archive and reads its XML by patterns.
 */
import { strFromU8, unzipSync } from 'fflate';
import { expect, expectAccessible, savedFile, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { ComboBox } from './handles/lists.ts';
import { ActionMenu, Toolbar } from './handles/menus.ts';
import { PanelCard, SlideOut, TabStrip } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

/** The texts of a sheet, row by row. */
function readSheet(content: Uint8Array, number: number): string[][] {
  const files = unzipSync(content);
  // Cells hold indexes into this list: a cell with 3 stands for texts[3]. Empty texts match too
  // and keep their place, so that later indexes stay right. Entities aren't decoded.
  const texts = strFromU8(files['xl/sharedStrings.xml']).match(/(?<=<t\b[^>]*>)[^<]*(?=<\/t>)/g)!;
  const rows = strFromU8(files[`xl/worksheets/sheet${number}.xml`]).match(/<row.*?<\/row>/g) ?? [];
  return rows.map((row) =>
    Array.from(row.matchAll(/<v>(\d+)<\/v>/g), ([, index]) => texts[Number(index)]),
  );
}

test('the history tells who decided what, both ways, and is saved as a spreadsheet', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Supply contract, Elmwood Clinics');
  const title = await page.title();
  const history = new PanelCard(page, 'History');
  const toolbar = new Toolbar(page, history);
  const tabs = new TabStrip(history.element);
  const content = history.element.getByRole('tabpanel');
  const decisions = content.getByRole('listitem');
  // Set before the card is opened, since opening it loads the comments.
  await server.misbehave({ operation: 'GetFormattedChat', error: { Message: 'Not now.' } });
  await history.toggle();
  await expect(content).toContainText('Not now.');
  await new Button(content, 'Try again').press();
  await expect(content).toContainText('See page 2');
  // This check means something only after the comments have been seen; a panel that is still empty
  // would pass it.
  await expect(content).not.toContainText('has begun');
  await takeScreenshot(page, 'history-comments');
  await tabs.choose('System');
  await expect(content).toContainText('has begun');
  expect(await page.title()).toBe(title);

  // A decision shows at once.
  await tabs.choose('Approvals');
  const actions = new ActionMenu(page, 'Actions');
  await actions.run('Approvals', 'Deny');
  const denial = new SlideOut(page, 'Deny');
  await new TextBox(denial.element, '(An optional explanation may be entered below.)').type(
    'Clause #3 & 4',
  );
  await denial.press('Deny');
  // A list of patterns demands just as many items, in that order, so the new denial must stand
  // above the older approval.
  await expect(decisions).toHaveText([/anna.keller.*Clause #3 & 4.*Denied/, /olivia.*Approved/]);
  await expectAccessible(page);

  await toolbar.choose('History Accordion Setting');
  const settings = new SlideOut(page, 'History Accordion Setting');
  const order = new ComboBox(settings.element, 'Sorting Order By Date And Time');
  await expect(order.element).toHaveValue('Oldest To Newest');
  await takeScreenshot(page, 'history-order');
  // Nothing is chosen: the box already offers the order that isn't in use, and Save applies it.
  await settings.press('Save');
  await expect(settings.element).toBeHidden();
  await expect(decisions).toHaveText([/olivia/, /anna/]);
  await takeScreenshot(page, 'history-approvals');

  const file = await savedFile(page, () => toolbar.choose('Download'));
  expect(file.name).toBe('Supply_contract,_Elmwood_Clinics_History.xlsx');
  const workbook = file.content;
  expect(readSheet(workbook, 1)).toContainEqual(['Downloaded By', 'anna.keller']);
  expect(readSheet(workbook, 2).map(([, user]) => user)).toEqual([
    'User',
    'priya.nair',
    'lukas.brandt',
    'grace.okafor',
  ]);
  expect(readSheet(workbook, 3)[1].slice(1)).toEqual(['System', 'Contract Review has begun.']);
  // The ampersand typed in the comment is expected in its escaped form, because readSheet returns
  // the text as it stands in the XML.
  expect(readSheet(workbook, 5).map((row) => row.slice(1).join())).toEqual([
    'User,Status,Comment',
    expect.stringMatching(/^olivia.hart,Approved/),
    'anna.keller,Denied,Clause #3 &amp; 4',
  ]);
  // A comment has a picture that isn't there.
  errors.length = 0;
});
