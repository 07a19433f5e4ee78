import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { forkJoin } from 'rxjs';
import type { OxSelectionListItem } from '@platform/components/selection-list/selection-list-model';
import { OxEvents } from '@platform/core/events';
import { emptyGuid } from '@platform/core/utils/guid';
import { ViewerEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import { safeRemove } from '@client/data/conversions/record-lists';
import type { AuditInfoDisplay } from '@client/data/enums/client-enums';
import { DataType } from '@client/data/enums/search-enums';
import { VyrEventService } from '@client/data/event-service';
import {
  CustomFieldsService,
  DatalinkLocalService,
  InboxService,
  RecordCategoryService,
  SecurityClassService,
} from '@client/data/lookups/lookup-services';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import type { ContentTypePackage } from '@client/data/records/content-type-records';
import { CustomFieldValue } from '@client/data/records/custom-field-records';
import type { CustomFieldMeta } from '@client/data/records/custom-field-records';
import type { SlimInbox } from '@client/data/records/shared-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';
import { addTo, moveTo } from './container-changes';
import type { ChosenContainer } from './container-changes';
import { ContentFieldName } from './content-field-view';
import type { ContentFieldEntry, ContentFieldView } from './content-field-view';
import { EditedFields } from './edited-fields';
import { findValue } from './field-changes';
import { getFields } from './field-entries';
import { createRows, createValueRow } from './field-rows';
import { canStayInEditor } from './field-values';
import { choiceAmong, isRowHidden, listFolders } from './standard-rows';

/**
 * The rows of the fields panel, and what the user does to them. It belongs to the open document and
 * outlives the panel, so that edits stay when the screen is arranged anew. Make it as a field: it uses
 * `inject`.
 */
export class ContentFieldViewModel extends EditedFields {
  contentTypes: readonly ContentTypePackage[] = [];
  /** The type whose fields are shown; missing when the user doesn't know it. */
  selectedContentType?: ContentTypePackage;
  /** The fields in their order. */
  fields: ContentFieldEntry[] = [];
  /** How the user wants to see who used the document when; nothing when never chosen. */
  private userPref_AuditInfo?: string;
  private readonly contentTypeService = inject(ContentTypeService);
  private readonly customFieldsService = inject(CustomFieldsService);
  private readonly datalinkLocalService = inject(DatalinkLocalService);
  private readonly inboxService = inject(InboxService);
  private readonly recordCategoryService = inject(RecordCategoryService);
  private readonly securityClassService = inject(SecurityClassService);
  private readonly loadingTypes = new ServerQuestion();

  constructor() {
    super();
    const stored = inject(UserPreferenceService).storedValue(userPreferences.auditInfo.key);
    this.userPref_AuditInfo = stored ? String(stored) : undefined;
    this.followEvents(inject(VyrEventService));
  }

  /** Builds the rows anew, as the selected content type says. */
  loadContentTypeData(): void {
    const { documentGetPackage: document, customFieldMetas: definitions, intl } = this;
    const contentType = this.contentTypes.find(({ Id }) => Id === this.selectedContentTypeId);
    this.selectedContentType = contentType;
    this.fields = this.fieldViews = [];
    if (!document || !contentType) {
      return;
    }
    this.fields = getFields(
      contentType.DisplayMask,
      definitions,
      document.Version.CustomFieldValues,
    );
    // These answer at once.
    forkJoin({
      dataLinkQueries: this.datalinkLocalService.getDataLinkQueries(),
      securityClasses: this.securityClassService.getSlimSecurityClasses(),
      recordCategories: this.recordCategoryService.getSlimRecordCategories(),
      inboxes: this.inboxService.getSlimInboxes(),
    }).subscribe((lists) => {
      this.fieldViews = createRows(this.fields, {
        ...lists,
        document,
        contentType,
        definitions,
        auditInfo: this.userPref_AuditInfo,
        localeId: intl.localeId,
        formatDateTime: (date) => intl.formatDate(date, 'g'),
      });
    });
    this.showTyped();
    this.offerDefinitions();
    new Set(this.fieldViews.map(({ listName }) => listName)).forEach((name) =>
      this.fillCustomList(name),
    );
  }

  /** Shows the fields of another content type, which the document gets with the next save. */
  selectContentType(type: ContentTypePackage | undefined): void {
    if (type && type.Id !== this.selectedContentTypeId) {
      this.selectedContentTypeId = type.Id;
      this.disableSave = false;
      this.loadContentTypeData();
    }
  }

  /** Fetches the entries of a custom list for the rows that are chosen from it. */
  fillCustomList(name: string | undefined): void {
    if (name) {
      this.questions.getCustomList(name).subscribe((entries) => {
        const rows = this.fieldViews.filter(({ listName }) => entries.length && listName === name);
        rows.forEach((row) => (row.entities = entries));
      });
    }
  }

  // Fields beyond those of the content type

  addField(): void {
    const { documentGetPackage: document } = this;
    this.questions.createId().subscribe((id) => {
      if (id && document === this.documentGetPackage) {
        const TypeCode = DataType.String;
        const value = new CustomFieldValue({ Id: id, CustomFieldMetaId: emptyGuid, TypeCode });
        this.values.push(value);
        this.fieldViews.push(createValueRow(value, this.intl.localeId));
        this.offerDefinitions();
        this.disableSave = false;
      }
    });
  }

  removeField(id: string): void {
    safeRemove(this.values, id);
    this.fieldViews = this.fieldViews.filter((row) => row.id !== id);
    this.offerDefinitions();
    this.disableSave = false;
  }

  /**
   * Says which field a new value belongs to; nothing takes the choice back. What was typed before is
   * checked and written again.
   */
  customFieldsMetaSelection(definition: CustomFieldMeta | undefined, row: ContentFieldView): void {
    const { Id = emptyGuid, Name, Type = DataType.String, ListName } = definition ?? {};
    const field = { CustomFieldMetaId: Id, CustomFieldName: Name, TypeCode: Type, ListName };
    const typed = canStayInEditor(row.value, Type) ? row.value : '';
    const record = findValue(row, this.values)!;
    Object.assign(record, new CustomFieldValue({ Id: record.Id, ...field }));
    Object.assign(row, { label: Name ?? appStrings.value, type: Type, listName: ListName });
    row.value = typed;
    row.validationErrorMsg = undefined;
    // Also an empty text: without any value, the row would be gone when the rows are built anew.
    this.takeTyped(typed, row);
    this.offerDefinitions();
    this.fillCustomList(ListName);
  }

  /** Leaves out what the document has already: it would keep the former value. */
  private offerDefinitions(): void {
    const definitionIds = this.fieldViews.map((row) =>
      row.fieldName === ContentFieldName.CustomFieldById
        ? row.id
        : findValue(row, this.values)?.CustomFieldMetaId,
    );
    this.fieldViews.forEach((row, index) => {
      if (row.fieldName === ContentFieldName.CustomeFieldNew) {
        const others = new Set(definitionIds.toSpliced(index, 1));
        row.definitions = this.customFieldMetas.filter(({ Id }) => !others.has(Id));
      }
    });
  }

  // Folders and inboxes

  /** Moves the document into an inbox or folder, out of all others. */
  onMoveTo(chosen: ChosenContainer): void {
    if (this.changeContainers(chosen, moveTo)) {
      // The field that shows it may be out of sight.
      this.notices.show(appStrings.saveToMove);
    }
  }

  /** Adds a folder to those that the document is in. */
  onFolderSelected(chosen: ChosenContainer): void {
    this.changeContainers(chosen, addTo);
  }

  /** Takes the document out of a folder, which has left the list already. */
  onFolderDeleted({ id }: OxSelectionListItem): void {
    const { documentGetPackage: document } = this;
    document!.Folders = document!.Folders.filter((folder) => folder.Id !== id);
    this.showContainers();
  }

  /** Whether that changes anything. */
  private changeContainers(chosen: ChosenContainer, change: typeof moveTo): boolean {
    const { documentGetPackage: document, documentSlimUpdate: update } = this;
    const isChanged = !!document && change(chosen, document, update);
    if (isChanged) {
      this.showContainers();
    }
    return isChanged;
  }

  private showContainers(): void {
    const { Folders, Inbox } = this.documentGetPackage!;
    for (const row of this.fieldViews) {
      if (row.fieldName === ContentFieldName.Inbox) {
        Object.assign(row, choiceAmong(row.entities as SlimInbox[], Inbox.Id, Inbox.Name));
      } else if (row.folderSelectionModel) {
        Object.assign(row.folderSelectionModel, listFolders(Folders));
      }
    }
    this.disableSave = false;
  }

  // The rows that tell who used the document when

  handleAudioInfoActions(auditInfo: AuditInfoDisplay): void {
    this.userPref_AuditInfo = auditInfo;
    for (const { key, type, hidden } of this.fields) {
      const row = this.fieldViews.find(
        ({ fieldName }) => type === 'Field' && fieldName === key.toLowerCase(),
      );
      if (row) {
        row.hidden = isRowHidden(row.fieldName, hidden, auditInfo);
      }
    }
  }

  // Of the edited document

  protected override readDefinitions(): void {
    this.customFieldsService
      .getCustomFieldMetas()
      .subscribe((definitions) => (this.customFieldMetas = definitions ?? []));
  }

  protected override showDocument(): void {
    this.loadingTypes.ask(this.contentTypeService.getContentTypes()).subscribe((types) => {
      this.contentTypes = types ?? [];
      this.loadContentTypeData();
    });
  }

  private followEvents(events: VyrEventService): void {
    const { AuditInfoAction, FolderSelected, MoveToSelected, SaveMeta } = ViewerEvents;
    const follow = <T>(name: string, handle: (payload: T) => unknown) =>
      events.on<T>(name).pipe(takeUntilDestroyed()).subscribe(handle);
    follow<AuditInfoDisplay>(AuditInfoAction, (display) => this.handleAudioInfoActions(display));
    follow<ChosenContainer>(FolderSelected, (chosen) => this.onFolderSelected(chosen));
    follow<ChosenContainer>(MoveToSelected, (chosen) => this.onMoveTo(chosen));
    follow(SaveMeta, () => void this.save());
    // The language, and the way it writes dates and numbers, may come after the document.
    follow(OxEvents.OxLocaleLoaded, () => this.loadContentTypeData());
    follow(OxEvents.OxLocaleChanging, () => this.loadContentTypeData());
  }
}
