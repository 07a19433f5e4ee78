import { DestroyRef, inject } from '@angular/core';
import { AsyncSubject, defaultIfEmpty, filter, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { InboxService, SecurityClassService } from '@client/data/lookups/lookup-services';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { DocumentUploadArgs } from '@client/data/records/upload-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import type { AppStringKey } from '@client/strings/app-strings';
import type { ContentTypeItem } from '../capture-records';

/** What users tell of a document. */
export type MetaData = Partial<
  Pick<
    DocumentUploadArgs,
    'Title' | 'Keywords' | 'ContentTypeId' | 'SecurityClassId' | 'WorkflowId' | 'InboxId'
  >
>;

type Items = readonly ContentTypeItem[];

export interface MetaDataField {
  readonly name: keyof MetaData;
  readonly label: AppStringKey;
  /** Tells who has left a mandatory field empty. */
  readonly validationMsg?: AppStringKey;
  /** What there is to choose from; a field without a list takes a text. */
  list?: Items;
}

/** What the forms of all documents of a capture share. Make it as a field: it uses `inject`. */
export class CaptureMetaDataViewModel {
  readonly fields: readonly MetaDataField[] = [
    { name: 'Title', label: 'title', validationMsg: 'enterATitle' },
    { name: 'Keywords', label: 'keywords' },
    { name: 'ContentTypeId', label: 'contentType', validationMsg: 'selectContentType', list: [] },
    { name: 'SecurityClassId', label: 'securityClass', list: [] },
    { name: 'WorkflowId', label: 'workflow', list: [] },
    { name: 'InboxId', label: 'inbox', list: [] },
  ];
  /** What stands in a field until the user changes it. */
  defaults: MetaData = {};
  private readonly contentTypes = inject(ContentTypeService);
  private readonly defaultsQuestion = new ServerQuestion();
  private readonly destroyRef = inject(DestroyRef);
  /** Whether the company's defaults are here, as soon as that is known. */
  private loaded: Observable<boolean> = of(true);

  constructor() {
    const contentTypes = new ServerQuestion().ask(this.contentTypes.getContentTypes());
    this.loadList('ContentTypeId', contentTypes);
    this.loadList('SecurityClassId', inject(SecurityClassService).getSlimSecurityClasses());
    this.loadList('WorkflowId', inject(WorkflowService).getSlimWorkflows());
    this.loadList('InboxId', inject(InboxService).getSlimInboxes());
  }

  /** Preselects a content type and what the company has chosen for its documents. */
  loadContentTypeData({ Id }: ContentTypeItem): void {
    this.defaults = { ContentTypeId: Id };
    this.loaded = this.loadDefaults(Id!);
  }

  /** Emits once nothing more is awaited. Defaults that could not be had are asked for once more. */
  whenComplete(): Observable<unknown> {
    return this.loaded.pipe(
      // The question ends with its step, too.
      filter(() => !this.destroyRef.destroyed),
      switchMap((isLoaded) =>
        isLoaded ? of(true) : (this.loaded = this.loadDefaults(this.defaults.ContentTypeId!)),
      ),
    );
  }

  private loadDefaults(id: string): Observable<boolean> {
    const loaded = new AsyncSubject<boolean>();
    this.defaultsQuestion
      .ask(this.contentTypes.getContentTypeById(id))
      .pipe(
        map((type) => {
          this.defaults = {
            ContentTypeId: id,
            SecurityClassId: type?.DefaultSecurityClassId,
            WorkflowId: type?.DefaultWorkflowId,
            InboxId: type?.DefaultInboxId,
          };
          return true;
        }),
        defaultIfEmpty(false),
      )
      .subscribe(loaded);
    return loaded;
  }

  private loadList(name: keyof MetaData, items: Observable<Items | null | undefined>): void {
    const field = this.fields.find((candidate) => candidate.name === name)!;
    items.subscribe((list) => (field.list = list ?? []));
  }
}
