/*
 * Takes pictures with a phone's camera and uploads them as one document, first through the file
 * chooser of a browser and then through the camera plugin of a container. Both tests make an
 * upload fail and repeat it, to prove that no picture is lost or sent out of order. fakeCamera
 * keeps the plugin's files in the page's memory, so the second test can also see when they are
 * removed.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { enterContainer } from './handles/device.ts';
import { Button, RadioButtons, Switch, TextBox, expectError } from './handles/fields.ts';
import { ComboBox } from './handles/lists.ts';
import { Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import type { SampleServer } from './sample-server.ts';
import { signIn } from './sign-in.ts';

test.skip(() => !isPhone(), 'only phones and tablets offer a camera');

/** The names of the last upload's pictures, in their order. */
async function sentPictures(server: SampleServer) {
  // Takes the latest upload, as a failed attempt may have been recorded before it. There has to be
  // at least one.
  const parts = (await server.calls('GeneralUpload/FileImport')).at(-1)!.request;
  // The parts of the form include other fields, so those named "file[]" are picked out.
  return (parts as { name: string; fileName?: string }[])
    .filter(({ name }) => name === 'file[]')
    .map(({ fileName }) => fileName);
}

test('pictures of a browser wait for the server, and open as one document', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await page.goto('/#/capture');
  const buffer = await page.screenshot({ type: 'jpeg' });
  /** Presses the button that opens the camera, and photographs a page. */
  const photograph = async (button: string, number: number) => {
    const chooser = await new Button(page, button).openFileChooser();
    // Each picture has the same file name, as the test wants to see whether the page tells them
    // apart.
    await chooser.setFiles({ name: 'image.jpg', mimeType: 'image/jpeg', buffer });
    // Each new picture becomes the current one: after the second, the counter says 2/2.
    await expect(page.getByText(`${number}/${number}`)).toBeVisible();
  };
  await new RadioButtons(page, 'Capture From').choose('Camera');
  await new Switch(page, 'Auto View').set(true);
  await photograph('Next', 1);
  await photograph('Add', 2);
  await photograph('Add', 3);
  await expectAccessible(page);
  await takeScreenshot(page, 'camera');

  await page.goBack();
  await expect(page.getByRole('alertdialog')).toContainText('Do you want to drop them?');
  // Staying has to keep all three pictures, which the upload below relies on.
  await new Button(page, 'No').press();

  await server.misbehave({ operation: 'FileImport', status: 503 });
  await new Button(page, 'Upload All').press();
  const failure = page.getByRole('alert').filter({ hasText: 'Document upload failed.' });
  await expect(failure).toContainText('“Upload All” tries again');
  await takeScreenshot(page, 'camera-failed');
  await page.setViewportSize({ width: 844, height: 390 });
  await expectAccessible(page);
  await takeScreenshot(page, 'camera-turned');
  await new Button(page, 'Upload All').press();
  await expect(page.getByText('Completed')).toBeVisible();
  // Each is named after its time.
  const pictures = await sentPictures(server);
  expect(new Set(pictures).size).toBe(3);
  // toSorted returns a copy. Sorting in place would change the very list it is compared with, and
  // the check would pass for any order.
  expect(pictures).toEqual(pictures.toSorted());
  await expect(new DocumentPages(page).picture(1)).toBeVisible();
  await takeScreenshot(page, 'camera-viewed');
  errors.length = 0;
});

/**
 * Gives the page the camera and the files of a container. The camera brings a picture for each name; it
 * is closed where there is none, and "broken" has no file. Returns the addresses of the files left.
 */
async function fakeCamera(page: Page, names: string[]): Promise<() => Promise<string[]>> {
  await enterContainer(page);
  // The function is sent to the browser as text, so the names are passed as an argument. Each
  // document that loads starts with the full list of names and no files.
  await page.addInitScript((pictures) => {
    // Taken before Angular's zone wraps it, as the container calls back outside of it.
    const { setTimeout } = window;
    const files = new Map<string, Blob>();
    const createPicture = (width: number) => {
      const canvas = document.createElement('canvas');
      Object.assign(canvas, { width, height: 100 });
      return new Promise<Blob>((resolve) => canvas.toBlob((blob) => resolve(blob!), 'image/jpeg'));
    };
    const getPicture = async (found: (address: string) => void, fail: (text: string) => void) => {
      // Each call uses up one name. An empty name, and the undefined after the last one, both
      // count as a closed camera.
      const name = pictures.shift();
      const address = `file:///cache/${name}?1700`;
      // "broken" gets an address but no file, so the camera succeeds and reading the picture fails
      // afterwards.
      if (name && name !== 'broken') {
        // The width grows with the number of files, from 100 for the first to 200 for the second,
        // so the pictures differ. A repeated name has the same address, and its file replaces the
        // earlier one.
        files.set(address, await createPicture(100 * (1 + files.size)));
      }
      setTimeout(() => (name ? found(address) : fail('No Image Selected')));
    };
    const resolveFile = (address: string, found: (file: object) => void, fail: () => void) =>
      files.has(address)
        ? found({
            file: (done: (file: Blob) => void) => done(files.get(address)!),
            remove: (done: () => void) => {
              files.delete(address);
              done();
            },
          })
        : fail();
    // A script that runs before the page's own can set these, and the page then finds them as it
    // would in a container.
    Object.assign(window, {
      resolveLocalFileSystemURL: resolveFile,
      filesLeft: () => [...files.keys()],
    });
    Object.assign(navigator, { camera: { getPicture } });
  }, names);
  // Passed as text, since TypeScript doesn't know the function that the script has added to the
  // window.
  return () => page.evaluate('filesLeft()');
}

test('a user photographs a contract, names and classifies it, and finds it', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  // The empty name closes the camera at once. The next series brings 1, 2, 2, 3 and 4 until
  // "broken" ends it; the repeated 2.jpg is dropped, which leaves four pictures. 5.jpg is then
  // added as the fifth.
  const names = ['', '1.jpg', '2.jpg', '2.jpg', '3.jpg', '4.jpg', 'broken', '5.jpg', 'broken'];
  const filesLeft = await fakeCamera(page, names);
  await page.goto('/');
  await signIn(page, baseURL!);
  await page.goto('/#/capture');
  await new RadioButtons(page, 'Capture From').choose('Camera');
  await new Switch(page, 'Add MetaData').set(true);
  // Closed at once, the camera leads back.
  await new Button(page, 'Next').press();
  await expect(page.getByRole('radio', { name: 'Camera' })).toBeChecked();
  await new Button(page, 'Next').press();
  await expect(new Toast(page, 'Duplicate names').element).toBeVisible();
  // An error ends the series as the closed camera does.
  const unreadable = new Toast(page, 'The picture could not be read').element;
  await unreadable.click();
  await expect(page.getByText('1/4')).toBeVisible();
  await new Button(page, 'Add').press();
  await expect(page.getByText('5/5')).toBeVisible();
  await new Button(page, 'Retake').press();
  await expect(unreadable).toBeVisible();
  // A new attempt that brings no picture leaves the one it should have replaced.
  await expect(page.getByText('Title: 5.jpg')).toBeVisible();
  await takeScreenshot(page, 'camera-container');

  await new Button(page, 'Proceed').press();
  await expect(new ComboBox(page, 'Content Type').element).toHaveValue('Default');
  await new Button(page, 'Upload').press();
  await expectError(new TextBox(page, 'Title'), 'Please enter a Title');
  await expectAccessible(page);
  await takeScreenshot(page, 'metadata-missing');
  await new TextBox(page, 'Title').type('Lease of the harbour warehouse');
  await new ComboBox(page, 'Content Type').choose('Contract');
  // The request itself goes through and the answer says false, which has to count as a failure as
  // much as an error status does.
  await server.misbehave({ operation: 'FileImport', falseResult: true });
  await new Button(page, 'Upload').press();
  await expect(
    page.getByRole('alert').filter({ hasText: 'Document upload failed.' }),
  ).toBeVisible();
  await takeScreenshot(page, 'metadata-failed');
  // The camera's files stay until the server has named the document.
  expect(await filesLeft()).toHaveLength(5);
  await new Button(page, 'Upload').press();
  await expect(new RadioButtons(page, 'Capture Mode').element).toBeVisible();
  // The names come without the path and the "?1700" of their addresses, in the order of the
  // pictures, and 2.jpg comes once.
  expect(await sentPictures(server)).toEqual(['1.jpg', '2.jpg', '3.jpg', '4.jpg', '5.jpg']);
  // Once the upload has succeeded, the page has to clear the files out of the camera's cache.
  expect(await filesLeft()).toEqual([]);

  const search = new SearchPanel(page);
  await search.open();
  await search.search('harbour');
  await expect(new ResultRows(page).row('Lease of the harbour warehouse')).toBeVisible();
  await takeScreenshot(page, 'metadata-found');
  errors.length = 0;
});
