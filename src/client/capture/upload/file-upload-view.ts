import { UploadStatusFlags } from '@client/data/enums/capture-enums';
import type { CreateAsOption } from '@client/data/enums/capture-enums';
import { appStrings } from '@client/strings/app-strings';
import { hasStatus } from '../capture-records';
import type { CapturedFile } from '../capture-records';
import { documentOf, writeDetails } from '../document-details';
import type {
  CaptureMetaDataViewModel,
  MetaData,
  MetaDataField,
} from './capture-meta-data-view-model';

/** A document to be: its files, and what the user tells of it. */
export class FileUploadView {
  /** What it shares with the other documents of the form that shows it now. */
  form!: CaptureMetaDataViewModel;
  /** The version that the server has made of it. */
  versionId?: string;
  private readonly changes: MetaData;
  private isChecked = false;

  /** The former one is that of the same document, whose files may have been others. */
  constructor(
    readonly files: readonly CapturedFile[],
    former?: FileUploadView,
  ) {
    this.changes = { ...former?.changes };
  }

  get isUploaded(): boolean {
    return hasStatus(this.files[0], UploadStatusFlags.Uploaded);
  }

  /** Why it didn't go up; empty unless the last attempt failed. */
  get failure(): string {
    return this.files[0].status?.message ?? '';
  }

  valueOf(name: keyof MetaData): string | undefined {
    return name in this.changes ? this.changes[name] : this.form.defaults[name];
  }

  change(name: keyof MetaData, value: string | undefined): void {
    this.changes[name] = value;
  }

  /** Lets the field show again what holds for all documents. */
  takeDefault(name: keyof MetaData): void {
    delete this.changes[name];
  }

  /** Whether every mandatory field is filled; from then on, those that are not say so. */
  check(): boolean {
    this.isChecked = true;
    return this.form.fields.every((field) => !this.errorOf(field));
  }

  errorOf({ name, validationMsg }: MetaDataField): string {
    const isMissing = this.isChecked && !this.valueOf(name)?.trim();
    return isMissing && validationMsg ? appStrings[validationMsg] : '';
  }

  /** The document as the server is told of it, with the given value in fields that nobody has filled. */
  writeDetails(createAs: CreateAsOption, emptyValue?: string): string {
    const values = this.form.fields.map(({ name }) => [
      name,
      name in this.changes ? this.changes[name] : (this.form.defaults[name] ?? emptyValue),
    ]);
    const details = {
      ...Object.fromEntries(values),
      Id: documentOf(this.files).id,
      FileSize: 0.23,
      SortTicks: now(),
    };
    return writeDetails(details, createAs);
  }
}

/** The time in tenths of microseconds since the year 1, which a number can't hold. */
function now(): string {
  return String(BigInt(Date.now()) * 10_000n + 621_355_968_000_000_000n);
}
