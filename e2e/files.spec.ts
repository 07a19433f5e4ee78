/*
 * Checks how the file behind a document reaches the user: drawn as a PDF, shown as plain text, or
 * offered for download. Which view opens depends on a preference stored on the server after the
 * sign-in, so `openDocument` reloads the page before it searches. Two tests answer the download
 * request with small PDFs from the end of the file, which contain just the feature to be drawn.
 * Drawing takes time, so sizes and colours that change are polled.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, savedFile, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { pinch } from './handles/finger.ts';
import { Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import type { SampleServer } from './sample-server.ts';
import { signIn } from './sign-in.ts';

/** Views in the order in which a user prefers them: the file itself, its pages, its signed copy. */
const nativeFirst = ['0', '1', '6'];
/**
 * The same codes with the signed copy ahead of the file itself.
 */
const signedFirst = ['6', '1', '0'];

/**
 * Needs a signed-in user. Going to another fragment doesn't load the page again, so the reload is
 * what starts the app afresh and lets a preference set since the sign-in take effect.
 */
async function openDocument(page: Page, title: string): Promise<void> {
  await page.goto('/#/retrieve');
  await page.reload();
  const panel = new SearchPanel(page);
  // The box takes the focus once the panel is ready, so this keeps the search from being typed too
  // early.
  await expect(panel.searchBox.element).toBeFocused();
  await panel.search(title);
  const results = new ResultRows(page);
  await results.open(results.row(title));
  await expect(page.locator('app-document-viewer')).toBeVisible();
}

/** Signs in a user who prefers these views. */
async function signInWithViews(page: Page, server: SampleServer, views: string[]): Promise<void> {
  await page.goto('/');
  await signIn(page, server.address);
  await server.setPreference('desiredView', views);
}

test('a PDF is read in place', async ({ page, server, errors }) => {
  // Collects every kind of console message from the start, for the check on tokens at the end.
  const said: string[] = [];
  page.on('console', (message) => said.push(message.text()));
  // Safari 17.0 lacks it.
  await page.addInitScript('delete AbortSignal.any');
  await signInWithViews(page, server, nativeFirst);
  await openDocument(page, 'Safety handbook');
  const pdf = page.getByRole('region', { name: 'Safety handbook for the workshop.pdf' });
  await expect(pdf).toContainText('Panel saw: before you start');
  await takeScreenshot(page, 'pdf');
  await expectAccessible(page);
  if (isPhone()) {
    const widthOf = async () => (await pdf.locator('.page').first().boundingBox())!.width;
    const width = await widthOf();
    await pinch(pdf, 2);
    // Precision -1 allows a difference of less than 5 pixels: a page 400 wide has to end up
    // between 795 and 805.
    await expect.poll(widthOf).toBeCloseTo(width * 2, -1);
  }
  await pdf.evaluate((element) => element.scrollTo(0, element.scrollHeight));
  await expect(pdf).toContainText('Page 25 of 25');

  // What keeps the library busy with one file, as a huge picture does, holds up no other.
  await page.workers()[0]!.evaluate('void setTimeout(() => { for (;;); })');
  // The endless loop was put into a timer so that `evaluate` could return; run directly, it would
  // have blocked the worker before the answer.
  await page.goBack();
  const results = new ResultRows(page);
  await results.open(results.row('Safety handbook'));
  await expect(pdf).toContainText('Panel saw: before you start');
  // One worker means that the hung one has been ended, not left running beside its successor.
  await expect.poll(() => page.workers()).toHaveLength(1);

  await server.misbehave({ operation: 'GetNativeDownload', error: { Message: 'Out of reach.' } });
  await page.reload();
  await expect(page.getByRole('alert')).toHaveText('Out of reach.');
  await takeScreenshot(page, 'file-failed');
  errors.length = 0;
  // Tokens may be logged only when masked: qv-token=*** passes, while qv-token=abc fails.
  expect(said.join()).not.toMatch(/qv-token=(?!\*\*\*)/);
});

test('a scan in an old format is drawn', async ({ page, server }) => {
  await page.route('**/GetFile.ashx?functionName=GetNativeDownload*', (route) =>
    route.fulfill({ contentType: 'application/pdf', body: scan }),
  );
  await signInWithViews(page, server, nativeFirst);
  await openDocument(page, 'Safety handbook');
  const countColours = () =>
    page.locator('.pdfViewer canvas').evaluate((canvas: HTMLCanvasElement) => {
      // A pixel has four bytes, so reading the buffer as 32-bit numbers gives one number for each
      // pixel, and the set counts the different colours. An evenly blank canvas gives 1, the drawn
      // stripes more.
      const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
      return new Set(new Uint32Array(data.buffer)).size;
    });
  await expect.poll(countColours).toBeGreaterThan(1);
});

test('a PDF shows its signature and notes, and one without a readable page says so', async ({
  page,
  server,
}) => {
  // The route reads this variable at each request, so a new value changes what the next load
  // receives.
  let body = signed;
  await page.route('**/GetFile.ashx?functionName=GetNativeDownload*', (route) =>
    route.fulfill({ contentType: 'application/pdf', body }),
  );
  await signInWithViews(page, server, nativeFirst);
  await openDocument(page, 'Safety handbook');
  const signature = page.locator('.pdfViewer .stampAnnotation canvas');
  await expect(signature).toBeVisible();
  const { width, height } = (await signature.boundingBox())!;
  // The stamp's rectangle runs from 50 to 250 across and from 100 to 200 up, so 200 by 100 gives
  // 2. Precision 1 allows less than 0.05 either way.
  expect(width / height).toBeCloseTo(2, 1);
  // The file has a link to another site, which must not be offered on the page.
  await expect(page.locator('.pdfViewer a')).toBeHidden();
  await page.locator('.pdfViewer .textAnnotation').click();
  await expect(page.getByText('Ask Ben first')).toBeVisible();
  await takeScreenshot(page, 'pdf-signature');

  // The list of pages now points at object 4, a content stream, so the file still opens as a PDF
  // but its only page can't be read.
  body = signed.replace('/Kids[3 0 R]', '/Kids[4 0 R]');
  await page.reload();
  await expect(page.getByRole('alert')).toHaveText('No Preview');
  body = signed;
  // Refresh has to fetch the file again, not repeat the failure it remembers.
  await new Button(page, 'Refresh').press();
  await expect(signature).toBeVisible();
});

test('nothing runs in a text, and what browsers cannot show is saved', async ({
  page,
  server,
  errors,
}) => {
  await page.goto('/');
  await signIn(page, server.address);
  await openDocument(page, 'Front page of the old shop');
  const text = page.frameLocator('app-file-view iframe').locator('body');
  // The tag can be read as text, so the markup was not interpreted and its script did not run.
  await expect(text).toContainText('<script>document.title');
  await takeScreenshot(page, 'text-file');

  await openDocument(page, 'House rules');
  const button = new Button(page, 'Click here to download');
  // Makes the first press fail with a message. The button must remain usable, as the second press
  // has to deliver the file under its own name.
  await server.misbehave({ operation: 'GetNativeDownload', status: 500 });
  await button.press();
  await expect(new Toast(page, 'Unable to download').element).toBeVisible();
  expect((await savedFile(page, () => button.press())).name).toBe('House rules.docx');
  errors.length = 0;
});

test('a signed copy can be zoomed and turned', async ({ page, server }) => {
  await signInWithViews(page, server, signedFirst);
  await openDocument(page, 'Lease of the showroom');
  // The unsigned one is a Word file.
  const copy = page.getByRole('region', { name: /\.pdf$/ });
  await expect(copy).toContainText('between Stadtwerk Offices');
  const toolbar = page.getByRole('toolbar');
  await expect(toolbar).toContainText('1 / 3');
  const sizeOf = async () => (await copy.locator('.page').first().boundingBox())!;
  const { width, height } = await sizeOf();
  // The page must start upright, or being wider than high after the turn would prove nothing.
  expect(height).toBeGreaterThan(width);
  await new Button(toolbar, 'Zoom In').press();
  await new Button(toolbar, 'Zoom In').press();
  await expect(toolbar).toContainText('110%');
  // Compared with the width before zooming, since the toolbar could say 110% while the page stayed
  // as it was. A ratio of 1 would fail.
  await expect.poll(async () => (await sizeOf()).width / width).toBeCloseTo(1.1, 1);
  await new Button(toolbar, 'Rotate Right').press();
  await expect.poll(async () => (await sizeOf()).width > (await sizeOf()).height).toBe(true);
  await takeScreenshot(page, 'signed-copy');
});

/** Its signature stays upright when the page is turned, so that the library draws it apart from the page. */
const signed = `%PDF-1.5
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 400]/Annots[5 0 R 6 0 R 8 0 R]/Contents 4 0 R>>endobj
4 0 obj<</Length 0>>stream
endstream endobj
5 0 obj<</Type/Annot/Subtype/Stamp/F 20/Rect[50 100 250 200]/AP<</N 7 0 R>>>>endobj
6 0 obj<</Type/Annot/Subtype/Link/Rect[50 300 250 350]/A<</S/URI/URI(https://other.example/)>>>>endobj
7 0 obj<</Type/XObject/Subtype/Form/BBox[0 0 200 100]/Length 58>>stream
0 0 1 RG 4 w 10 20 m 60 90 l 90 20 l 130 80 l 190 30 l S
endstream endobj
8 0 obj<</Type/Annot/Subtype/Text/Rect[270 370 290 390]/Contents(Ask Ben first)>>endobj
trailer<</Root 1 0 R>>
%%EOF`;

/** Two stripes in JBIG2, for which the library has a decoder of its own. */
const scan = `%PDF-1.5
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Count 1/Kids[3 0 R]>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 400]/Resources<</XObject<</Scan 5 0 R>>>>/Contents 4 0 R>>endobj
4 0 obj<</Length 35>>stream
q 200 0 0 200 50 100 cm /Scan Do Q
endstream endobj
5 0 obj<</Type/XObject/Subtype/Image/Width 16/Height 16/ColorSpace/DeviceGray/BitsPerComponent 1/Filter[/ASCIIHexDecode/JBIG2Decode]/Length 138>>stream
00000000300001000000130000001000000010000000000000000000000000000001260001000000
1b0000001000000010000000000000000000013317fffffff0010010>
endstream endobj
trailer<</Root 1 0 R>>
%%EOF`;
