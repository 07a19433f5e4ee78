import { inject } from '@angular/core';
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
    this.defaultsQuestion.ask(this.contentTypes.getContentTypeById(Id!)).subscribe((type) => {
      this.defaults = {
        ContentTypeId: Id,
        SecurityClassId: type?.DefaultSecurityClassId,
        WorkflowId: type?.DefaultWorkflowId,
        InboxId: type?.DefaultInboxId,
      };
    });
  }

  private loadList(name: keyof MetaData, items: Observable<Items | null | undefined>): void {
    const field = this.fields.find((candidate) => candidate.name === name)!;
    items.subscribe((list) => (field.list = list ?? []));
  }
}
