import { OxPictureSource, noPictureText } from './camera-options';
import type { OxCameraOptions } from './camera-options';
import { cameraStrings } from './camera-strings';

/** Phones draw no larger canvas. */
const mostPixels = 4096 * 4096;

/**
 * Lets the user take or choose a picture in a browser. What comes is what the container's camera would
 * bring: the address of an upright JPEG, with a name of its own at the end.
 */
export async function pickPicture(options: OxCameraOptions): Promise<string> {
  // Without a press just before, the browser does nothing and tells nobody.
  if (navigator.userActivation?.isActive === false) {
    throw new Error(cameraStrings.pressFirst);
  }
  const file = await chooseFile(options.sourceType === OxPictureSource.Camera);
  const picture = await toJpeg(file, options);
  return `${URL.createObjectURL(picture)}#/${Date.now()}.jpg`;
}

async function chooseFile(withCamera: boolean): Promise<File> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  input.hidden = true;
  if (withCamera) {
    input.setAttribute('capture', 'environment');
  }
  // Some phones forget an input that isn't in the page.
  document.body.append(input);
  try {
    return await new Promise((resolve, reject) => {
      input.addEventListener('change', () => resolve(input.files![0]));
      input.addEventListener('cancel', () => reject(new Error(noPictureText)));
      input.click();
    });
  } finally {
    input.remove();
  }
}

/** Draws a picture anew, which also turns it the way the camera was held. */
async function toJpeg(file: File, { quality, targetWidth }: OxCameraOptions): Promise<Blob> {
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    await image.decode();
    const { naturalWidth, naturalHeight } = image;
    const scale = Math.min(
      1,
      (targetWidth || Infinity) / naturalWidth,
      Math.sqrt(mostPixels / (naturalWidth * naturalHeight)),
    );
    const canvas = document.createElement('canvas');
    canvas.width = Math.floor(naturalWidth * scale);
    canvas.height = Math.floor(naturalHeight * scale);
    const context = canvas.getContext('2d')!;
    // What is transparent would become black.
    context.fillStyle = '#fff';
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    return await new Promise((resolve, reject) =>
      canvas.toBlob(
        (blob) => (blob ? resolve(blob) : reject(new Error())),
        'image/jpeg',
        quality && quality / 100,
      ),
    );
  } catch {
    throw new Error(cameraStrings.unreadable);
  } finally {
    URL.revokeObjectURL(image.src);
  }
}
