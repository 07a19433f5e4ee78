import type { CapturedFile } from '../capture-records';

/** The pictures of a capture, and the one on display. */
export class CaptureCameraViewModel {
  /** The place of the picture on display, or -1. */
  currentDisplayIdx = -1;

  /** The owner holds the pictures, in the order taken. */
  constructor(private readonly owner: { files: CapturedFile[] }) {}

  get images(): CapturedFile[] {
    return this.owner.files;
  }

  get displayImage(): CapturedFile | undefined {
    return this.images[this.currentDisplayIdx];
  }

  /** Puts a picture at a place, unless one of that name is listed; returns whether it was new. */
  put(picture: CapturedFile, index: number): boolean {
    const isNew = this.images.every(({ fileName }) => fileName !== picture.fileName);
    if (isNew) {
      this.images[index] = picture;
    }
    return isNew;
  }

  /** Puts the picture at a place on display, if there is one. */
  display(index: number): void {
    if (this.images[index]) {
      this.currentDisplayIdx = index;
    }
  }

  remove(pictures: ReadonlySet<CapturedFile>): void {
    this.owner.files = this.images.filter((picture) => !pictures.has(picture));
    this.currentDisplayIdx = -1;
    this.display(0);
  }
}
