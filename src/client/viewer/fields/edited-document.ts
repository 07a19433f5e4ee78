import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, defaultIfEmpty, firstValueFrom, fromEvent, map } from 'rxjs';
import { safeAny } from '@client/data/conversions/record-lists';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import type { CustomFieldMeta } from '@client/data/records/custom-field-records';
import { DocumentPackage } from '@client/data/records/document-records';
import { DocumentSavePackage } from '@client/data/records/save-records';
import { resultOf } from '@client/data/server/answers';
import { ServerChange, ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';
import { createSaveRequest, summarizeFields } from './save-request';

/** Long enough to be read, in milliseconds. */
const refusalTime = 10_000;

/**
 * The open document with the user's edits, and how they reach the server. It works on a copy: to all
 * others the document is as the server has it.
 *
 * Each save carries the stamp with which the document was loaded, and the server refuses an old one.
 * A newer stamp is taken over only while nobody else has changed the fields.
 */
export abstract class EditedDocument {
  documentGetPackage?: DocumentPackage;
  selectedContentTypeId?: string;
  /** The definitions of all custom fields. */
  customFieldMetas: readonly CustomFieldMeta[] = [];
  /** What the next save changes beyond the custom fields. */
  documentSlimUpdate = new DocumentSavePackage();
  /** Whether there is nothing to save. */
  disableSave = true;
  private readonly documentService = inject(DocumentService);
  private readonly notices = inject(Notices);
  private readonly saving = new ServerChange();
  private readonly reloading = new ServerQuestion();
  private readonly savedPackages = new Subject<DocumentPackage>();
  /** The document after each save, as the server has it then. */
  readonly saved = this.savedPackages.asObservable();
  /** The fields as the server had them when they were loaded, and as they were sent to it last. */
  private loadedFields?: string;
  private sentFields?: string;
  private lastSave = Promise.resolve(true);

  constructor() {
    // The browser asks whether the page may be closed.
    fromEvent(window, 'beforeunload')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => this.isInEdit && event.preventDefault());
  }

  /** Runs when another document, or another state of it, is to be shown. */
  protected abstract showDocument(): void;

  /** Whether everything that was typed can be saved; tells the user if not. */
  protected abstract checkFields(): boolean;

  /** Drops the document with all edits. */
  clear(): void {
    this.documentGetPackage = undefined;
    this.disableSave = true;
    this.lastSave = Promise.resolve(true);
  }

  /** Shows a document that has come. Edits of the same version stay. */
  takePackage(documentPackage: DocumentPackage): void {
    const { documentGetPackage: edited } = this;
    const fields = this.summarize(documentPackage, documentPackage.Document.ContentTypeId);
    if (edited && this.isInEdit && edited.Version.Id === documentPackage.Version.Id) {
      if (fields === this.loadedFields || fields === this.sentFields) {
        edited.ModifiedTicks = documentPackage.ModifiedTicks;
      }
      return;
    }
    this.loadedFields = fields;
    this.sentFields = undefined;
    this.documentGetPackage = new DocumentPackage(documentPackage);
    this.selectedContentTypeId = documentPackage.Document.ContentTypeId;
    this.documentSlimUpdate = new DocumentSavePackage();
    this.disableSave = true;
    this.lastSave = Promise.resolve(true);
    this.showDocument();
  }

  /**
   * Saves the edits, and waits for a save that is running. Whether everything is with the server then;
   * if not, the user has been told why, and all stays as it was typed.
   */
  save(): Promise<boolean> {
    if (!this.disableSave) {
      this.lastSave = this.lastSave.catch(() => false).then(() => this.saveEdits());
    }
    return this.lastSave;
  }

  /** Whether there is something that the server doesn't have for sure. */
  private get isInEdit(): boolean {
    return !this.disableSave || this.saving.isBusy;
  }

  private async saveEdits(): Promise<boolean> {
    const { documentGetPackage: edited } = this;
    if (!edited || this.disableSave) {
      return true;
    }
    if (!this.checkFields()) {
      return false;
    }
    let isSaved = await this.send(edited);
    if (isSaved === false && (await this.renewStamp(edited))) {
      isSaved = await this.send(edited);
    }
    if (isSaved) {
      const saved = await this.reloadDocumentPackage(edited);
      if (saved) {
        this.savedPackages.next(saved);
      }
    } else if (isSaved === false) {
      this.notices.fail(appStrings.changesRefused, refusalTime);
    }
    return Boolean(isSaved);
  }

  /** Whether the server has accepted the edits; nothing for a failure, which has been shown. */
  private async send(edited: DocumentPackage): Promise<boolean | undefined> {
    const { selectedContentTypeId, documentSlimUpdate } = this;
    const request = createSaveRequest(edited, selectedContentTypeId, documentSlimUpdate);
    this.sentFields = this.summarize(edited, selectedContentTypeId);
    this.disableSave = true;
    const isSaved = await firstValueFrom(
      this.saving.run(this.documentService.updateManySlim([request])).pipe(
        map((answer) => safeAny(resultOf(answer)?.ResultByVerId)),
        defaultIfEmpty(undefined),
      ),
    );
    if (!isSaved && this.documentGetPackage === edited) {
      this.disableSave = false;
    }
    return isSaved;
  }

  /** Whether a newer stamp is there: the document has changed, but not what the user edits. */
  private async renewStamp(edited: DocumentPackage): Promise<boolean> {
    const stamp = String(edited.ModifiedTicks);
    await this.reloadDocumentPackage(edited);
    return String(edited.ModifiedTicks) !== stamp;
  }

  private async reloadDocumentPackage({
    Version: { Id = '' },
  }: DocumentPackage): Promise<DocumentPackage | undefined> {
    const answer = await firstValueFrom(
      this.reloading.ask(this.documentService.getByVersion(Id)).pipe(defaultIfEmpty(undefined)),
    );
    // By now the user may be at another document.
    if (!answer || this.documentGetPackage?.Version.Id !== Id) {
      return undefined;
    }
    const documentPackage = new DocumentPackage(resultOf(answer));
    this.takePackage(documentPackage);
    return documentPackage;
  }

  private summarize(document: DocumentPackage, contentTypeId: string | undefined): string {
    return summarizeFields(document, contentTypeId, this.customFieldMetas);
  }
}
