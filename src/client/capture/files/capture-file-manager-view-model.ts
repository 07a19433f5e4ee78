import { safeFileName } from '@client/data/conversions/file-names';
import { Utilities } from '@client/data/conversions/utilities';
import type { CapturedFile } from '../capture-records';

/** Files that a user has chosen for an upload, and which of them are selected. */
export class CaptureFileManagerViewModel {
  /** The owner holds the files, in the order in which they were chosen. */
  constructor(private readonly owner: { files: CapturedFile[] } = { files: [] }) {}

  get files(): CapturedFile[] {
    return this.owner.files;
  }

  get selectedFiles(): CapturedFile[] {
    return this.files.filter((file) => file.isSelected);
  }

  get isSelectAll(): boolean {
    return this.files.every((file) => file.isSelected);
  }

  /** Adds files as selected, but none whose name is listed already; returns whether all were new. */
  add(files: Iterable<File>): boolean {
    let areNew = true;
    for (const file of files) {
      const time = Utilities.getFormattedTime();
      const fileName = Utilities.appendToFilename(safeFileName(file.name), time);
      if (this.files.some((listed) => listed.fileName === fileName)) {
        areNew = false;
      } else {
        const size = megabytesOf(file);
        this.files.push({ fileName, size, fileType: file.type, file, isSelected: true });
      }
    }
    return areNew;
  }

  remove(files: ReadonlySet<CapturedFile>): void {
    this.owner.files = this.files.filter((file) => !files.has(file));
  }

  selectAll(isSelected: boolean): void {
    this.files.forEach((file) => (file.isSelected = isSelected));
  }
}

/** The size to two decimals. */
function megabytesOf({ size }: File): number {
  // The smallest step lifts what arithmetic has left just below a half.
  return Math.round((size / 1024 / 1024 + Number.EPSILON) * 100) / 100;
}
