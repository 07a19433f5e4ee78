import { DestroyRef, inject } from '@angular/core';
import { Subject, defaultIfEmpty, defer, firstValueFrom, lastValueFrom, map, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxShellService } from '@platform/shell/shell-service';
import { safeAny } from '@client/data/conversions/record-lists';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import type { CustomFieldMeta } from '@client/data/records/custom-field-records';
import { DocumentPackage } from '@client/data/records/document-records';
import { DocumentSavePackage } from '@client/data/records/save-records';
import { resultOf } from '@client/data/server/answers';
import { ServerChange, ServerQuestion } from '@client/data/server/server-requests';
import { askBeforeReload } from '@client/shell/ask-before-leaving';
import { CutOffEdits } from '@client/shell/cut-off-edits';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { appStrings } from '@client/strings/app-strings';
import { createSaveRequest, summarizeFields } from './save-request';

/** A save, as the user has seen the document when ordering it. */
interface Order {
  request: DocumentSavePackage;
  /** The summary of its fields. */
  fields: string;
}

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
  /** Whether the user has said what becomes of the edits. */
  isDecided = false;
  /**
   * What was typed into fields of outside sources and isn't known to be there, by the fields' ids. None of
   * it may be written, and it stays until it is corrected.
   */
  protected openTexts = new Map<string, string>();
  protected readonly notices = inject(Notices);
  protected readonly shell = inject(OxShellService);
  private readonly cutOffEdits = inject(CutOffEdits);
  private readonly documentService = inject(DocumentService);
  private readonly saving = new ServerChange();
  private readonly reloading = new ServerQuestion();
  /** A failure after a save must not look like one of the save. Who hears of `saved` asks once more. */
  private readonly readingBack = new ServerQuestion(() => undefined);
  private readonly savedPackages = new Subject<DocumentPackage | undefined>();
  /** The document after each save, as the server has it then; nothing when it has to be read anew. */
  readonly saved = this.savedPackages.asObservable();
  /**
   * The fields as the server had them when they were loaded, and as they have been sent to it since: if
   * it has one of these, nobody else has changed them.
   */
  private ownFields: string[] = [];
  /** Whether the server has taken what was ordered last. */
  private lastSave = Promise.resolve(true);
  /** Whether anything was typed since the last order, or that one has failed. */
  private isEdited = false;
  /** The save that waits for its turn; nothing comes of it when something that was typed can't be saved. */
  private order?: Promise<Order | undefined>;
  /** Whether nothing has changed since the last save was sent: it may have succeeded without a word. */
  private isSent = false;

  constructor() {
    askBeforeReload(() => this.isInEdit);
    inject(DestroyRef).onDestroy(() => {
      this.keepUndecidedEdits();
      // Only the end of a session leaves a save waiting. By its turn, somebody else may have signed in.
      this.order = undefined;
    });
  }

  /** Whether there is nothing to save, or nothing that isn't being saved. */
  get disableSave(): boolean {
    return !this.isEdited;
  }

  set disableSave(isOff: boolean) {
    this.isEdited = !isOff;
    this.isSent = false;
  }

  /** Runs before a document is looked at, which needs the definitions of its fields. */
  protected abstract readDefinitions(): void;

  /** Runs when another document, or another state of it, is to be shown. */
  protected abstract showDocument(): void;

  /** Whether everything that was typed can be saved; tells the user if not. */
  protected abstract checkFields(): Promise<boolean>;

  /** Drops the document with all edits. */
  clear(): void {
    this.documentGetPackage = undefined;
    this.forgetEdits();
  }

  private forgetEdits(): void {
    this.disableSave = true;
    this.order = undefined;
    this.lastSave = Promise.resolve(true);
  }

  /** Shows a document that has come. Edits of the same version stay. */
  takePackage(documentPackage: DocumentPackage): void {
    this.readDefinitions();
    this.resumeEdits(documentPackage.Version.Id!);
    const { documentGetPackage: edited, ownFields } = this;
    const fields = this.summarize(documentPackage);
    const isSaved = this.isSent && !this.saving.isBusy && fields === ownFields.at(-1);
    if (!edited || !this.isInEdit || isSaved || edited.Version.Id !== documentPackage.Version.Id) {
      this.replacePackage(documentPackage);
    } else if (ownFields.includes(fields)) {
      edited.ModifiedTicks = documentPackage.ModifiedTicks;
    }
  }

  /** Shows a document in place of all that was typed. */
  private replacePackage(documentPackage: DocumentPackage): void {
    this.ownFields = [this.summarize(documentPackage)];
    this.documentGetPackage = new DocumentPackage(documentPackage);
    this.selectedContentTypeId = documentPackage.Document.ContentTypeId;
    this.documentSlimUpdate = new DocumentSavePackage();
    this.openTexts = new Map();
    this.forgetEdits();
    this.isDecided = false;
    this.showDocument();
  }

  private keepUndecidedEdits(): void {
    const { documentGetPackage, documentSlimUpdate, selectedContentTypeId } = this;
    const { openTexts, ownFields } = this;
    if (documentGetPackage && this.isInEdit && !this.isDecided) {
      this.cutOffEdits.set(addressOf(documentGetPackage.Version.Id!), {
        documentGetPackage,
        documentSlimUpdate,
        openTexts,
        ownFields,
        selectedContentTypeId,
      });
    }
  }

  private resumeEdits(versionId: string): void {
    const address = addressOf(versionId);
    const edits = this.cutOffEdits.get(address);
    if (this.cutOffEdits.delete(address)) {
      Object.assign(this, edits);
      this.disableSave = false;
      this.showDocument();
    }
  }

  /**
   * Saves the edits as they are now, and waits for a save that is running. Whether everything is with the
   * server then; if not, the user has been told why or has typed more, and all stays as it was typed.
   */
  async save(): Promise<boolean> {
    const { documentGetPackage: edited } = this;
    if (edited && !this.disableSave) {
      this.disableSave = true;
      this.order = this.prepare(edited);
      this.lastSave = this.lastSave
        .catch(() => false)
        .then((isSaved) => (this.order ? this.run(this.order, edited) : isSaved));
    }
    // Whoever has gone on typing meanwhile may not leave yet.
    return (await this.lastSave) && !this.isInEdit;
  }

  /** Waits for what was ordered before the user gives up the rest. Whether the server has taken it. */
  async finishSaves(): Promise<boolean> {
    return this.isSaving ? this.lastSave : true;
  }

  private get isSaving(): boolean {
    return !!this.order || this.saving.isBusy;
  }

  /** Whether there is something that the server doesn't have for sure. A deleted document has nothing. */
  private get isInEdit(): boolean {
    return !!this.documentGetPackage && (this.isEdited || this.isSaving);
  }

  private async prepare(edited: DocumentPackage): Promise<Order | undefined> {
    if (!(await this.checkFields())) {
      return undefined;
    }
    const { selectedContentTypeId, documentSlimUpdate } = this;
    return {
      request: createSaveRequest(edited, selectedContentTypeId, documentSlimUpdate),
      fields: this.summarize(edited, selectedContentTypeId),
    };
  }

  private async run(order: Promise<Order | undefined>, edited: DocumentPackage): Promise<boolean> {
    this.order = undefined;
    let wasSent = false;
    const change = defer(async () => {
      const prepared = await order;
      // By now the document may have been deleted.
      if (!prepared || this.documentGetPackage !== edited) {
        return undefined;
      }
      wasSent = true;
      return (await this.send(prepared, edited)) || this.sendWithNewStamp(prepared, edited);
    });
    const isSaved = await firstValueFrom(this.saving.run(change), { defaultValue: undefined });
    if (isSaved) {
      this.notices.succeed(appStrings.changesSavedSuccess);
      this.savedPackages.next(await this.reloadDocumentPackage(edited, this.readingBack));
      return true;
    }
    if (wasSent) {
      // A save that waits would fail, too, or overtake one that the user is being asked about.
      this.order = undefined;
    }
    if (isSaved === false) {
      this.askForCurrent(edited);
    }
    // The next one holds the same edits.
    if (this.documentGetPackage === edited && !this.order) {
      this.isEdited = true;
    }
    return false;
  }

  /** Lets the user see what others have made of the document, or keep the edits on the screen. */
  private askForCurrent(edited: DocumentPackage): void {
    const { changesRefused, confirmLoadCurrent, loadCurrent, saveChanges } = appStrings;
    const show = (current: DocumentPackage) => {
      if (this.documentGetPackage === edited) {
        this.replacePackage(current);
        this.savedPackages.next(undefined);
      }
    };
    askToConfirm(this.shell, {
      title: saveChanges,
      message: `${changesRefused}\n${confirmLoadCurrent}`,
      okText: loadCurrent,
      run: () => this.load(edited).pipe(tap(show)),
    });
  }

  /** Whether the server has accepted the edits. */
  private async send(
    { request, fields }: Order,
    { ModifiedTicks }: DocumentPackage,
  ): Promise<boolean> {
    Object.assign(request, { ModifiedTicks });
    this.ownFields.push(fields);
    this.isSent = !this.isEdited && !this.order;
    const answer = await lastValueFrom(this.documentService.updateManySlim([request]));
    return safeAny(resultOf(answer)?.ResultByVerId);
  }

  /** `send` once more, if the document has changed but not what the user edits. */
  private async sendWithNewStamp(
    order: Order,
    edited: DocumentPackage,
  ): Promise<boolean | undefined> {
    // The document may have come anew while the save was on its way.
    const sentStamp = String(order.request.ModifiedTicks);
    if (!(await this.reloadDocumentPackage(edited, this.reloading))) {
      return undefined;
    }
    return String(edited.ModifiedTicks) !== sentStamp && this.send(order, edited);
  }

  private async reloadDocumentPackage(
    edited: DocumentPackage,
    question: ServerQuestion,
  ): Promise<DocumentPackage | undefined> {
    const current = await firstValueFrom(
      question.ask(this.load(edited)).pipe(defaultIfEmpty(undefined)),
    );
    // By now the user may be at another document.
    if (!current || this.documentGetPackage?.Version.Id !== edited.Version.Id) {
      return undefined;
    }
    this.takePackage(current);
    return current;
  }

  /** The document as the server has it now. An answer without one is a failure, and no empty document. */
  private load({ Version: { Id = '' } }: DocumentPackage): Observable<DocumentPackage> {
    return this.documentService.getByVersion(Id).pipe(
      map((answer) => {
        const sent = resultOf(answer);
        if (!sent?.Version) {
          throw new Error(appStrings.documentNotLoaded);
        }
        return new DocumentPackage(sent);
      }),
    );
  }

  private summarize(
    document: DocumentPackage,
    contentTypeId = document.Document.ContentTypeId,
  ): string {
    return summarizeFields(document, contentTypeId, this.customFieldMetas);
  }
}

function addressOf(versionId: string): string {
  return `/viewer/documentversion?Id=${encodeURIComponent(versionId)}`;
}
