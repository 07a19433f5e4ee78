import { Injector, inject } from '@angular/core';
import type { Type } from '@angular/core';
import { isEmptyGuid } from '@platform/core/utils/guid';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import type { OxShellService } from '@platform/shell/shell-service';
import type {
  LayoutAppearance,
  StoredPanelState,
  ViewerPanelKey,
} from '@client/data/constants/user-preferences';
import { RelateOnOption } from '@client/data/enums/document-enums';
import { WorkflowState } from '@client/data/enums/workflow-enums';
import type { ContentTypePackage } from '@client/data/records/content-type-records';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { openColumnChooser } from '@client/shell/column-chooser/open-column-chooser';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { summarizeStatuses, toCertimoStatus } from '../certimo/certimo-status';
import type { CertimoStatus } from '../certimo/certimo-status';
import type { OpenDocument } from '../open-document';

/** What decides which cards stand beside a document. */
export interface PanelContext {
  data: ViewerDataModel;
  appearance: LayoutAppearance;
  /** The document's content type, once it is known. */
  contentType?: ContentTypePackage;
  /** The ids of the user and of the roles that the user is in. */
  approverIds: readonly unknown[];
  isCertimoEnabled: boolean;
}

/** A card that can stand beside the pages. */
export interface ViewerPanel {
  /** The preference that keeps the card's place and whether it is open. */
  key: ViewerPanelKey;
  title: AppStringKey;
  defaults: StoredPanelState;
  /** Whether the card has something to show. */
  isShown?(context: PanelContext): boolean;
  /** Loads what stands in the card when it is opened first. Without it there is no such card. */
  load?(): Promise<Type<unknown>>;
  /** What the header says about the document: a shield, and a warning colour if it is invalid. */
  statusOf?(data: ViewerDataModel): CertimoStatus;
  /** What the header of the open card offers. May use `inject`. */
  createActions?(document: OpenDocument, shell: OxShellService): OxActionItem[];
  /** The inputs of that component. They are set anew with each package that comes. */
  inputsOf?(document: OpenDocument): Record<string, unknown>;
}

function closedAt(pos: number): StoredPanelState {
  return { pos, val: 'closed', isBottom: false };
}

/** All of them, in the order that decides when two have the same place. */
export const viewerPanels: readonly ViewerPanel[] = [
  {
    key: 'app_acc',
    title: 'approvals',
    defaults: closedAt(0),
    isShown: ({ appearance, approverIds, data }) =>
      appearance.approvalAccordion === 'show' &&
      data.getEntity().Approvals.some(({ UserId }) => approverIds.includes(UserId)) &&
      !isApprovedByTask(data),
    load: async () => (await import('@client/workflow/my-approval/approval-panel')).ApprovalPanel,
    inputsOf: viewerPackageOf,
  },
  { key: 'cfg_acc', title: 'lineItems', defaults: { pos: 1, val: 'closed', isBottom: true } },
  {
    key: 'field_acc',
    title: 'contentFields',
    defaults: { pos: 2, val: 'open', isBottom: false },
    isShown: ({ appearance }) => appearance.fieldsAccordion === 'show',
    load: async () => (await import('../fields/content-field')).ContentField,
    inputsOf: ({ fields }) => ({ contentFieldsVM: fields }),
  },
  { key: 'formfield_acc', title: 'formFields', defaults: { pos: 4, val: 'open', isBottom: false } },
  { key: 'pkgslots_acc', title: 'slots', defaults: { pos: 3, val: 'open', isBottom: true } },
  {
    key: 'hist_acc',
    title: 'history',
    defaults: closedAt(5),
    isShown: ({ appearance, data: { DocumentPackage } }) =>
      appearance.historyAccordion === 'show' &&
      (DocumentPackage.Approvals.length > 0 ||
        (!!DocumentPackage.WorkflowId && !isEmptyGuid(DocumentPackage.WorkflowId))),
    load: async () => (await import('@client/workflow/history/history')).History,
    createActions: createHistoryActions,
    inputsOf: decidedPackageOf,
  },
  {
    key: 'rd_acc',
    title: 'relatedDocuments',
    defaults: closedAt(6),
    isShown: ({ appearance, contentType }) =>
      appearance.relatedDocumentsAccordion === 'show' && !!contentType && hasRelations(contentType),
    load: async () => (await import('../related-documents/related-documents')).RelatedDocuments,
    createActions: (document, shell) => [
      {
        id: 'act_create',
        caption: appStrings.selectColumns,
        icon: 'mdi mdi-book-open',
        showInToolBar: true,
        onAction: () =>
          openColumnChooser(shell, 'selectColumns', {
            relDocColumnChooser: true,
            relDocContentId: document.package!.DocumentPackage.Document.ContentTypeId!,
          }),
      },
    ],
    inputsOf: (document) => ({
      ...documentPackageOf(document),
      contentTypeId: document.package!.DocumentPackage.Document.ContentTypeId ?? '',
    }),
  },
  { key: 'vers_acc', title: 'versions', defaults: { pos: 7, val: 'closed', isBottom: true } },
  {
    key: 'wf_acc',
    title: 'workflow',
    defaults: closedAt(8),
    isShown: ({ appearance, data }) =>
      appearance.workflowAccordion === 'show' && !!data.getWFDocument().State,
    load: async () => (await import('@client/workflow/panel/workflow-panel')).WorkflowPanel,
    inputsOf: decidedPackageOf,
  },
  {
    key: 'esig_acc',
    title: 'eSigEnvelopes',
    defaults: closedAt(9),
    isShown: ({ appearance, data }) =>
      appearance.eSigPackagesAccordion === 'show' && data.getSigPackages().length > 0,
    load: async () => (await import('@client/workflow/signatures/e-signature')).ESignature,
    inputsOf: viewerPackageOf,
  },
  {
    key: 'ct_acc',
    title: 'certimo',
    defaults: closedAt(10),
    isShown: ({ appearance, isCertimoEnabled }) =>
      appearance.certimoAccordion === 'show' && isCertimoEnabled,
    statusOf: ({ DocumentPackage }) =>
      summarizeStatuses(
        DocumentPackage.ContentItems.map(({ CertimoStatus }) => toCertimoStatus(CertimoStatus)),
      ),
    load: async () => (await import('../certimo/certimo')).Certimo,
    inputsOf: documentPackageOf,
  },
  { key: 'fs_acc', title: 'formSet', defaults: closedAt(11) },
];

function createHistoryActions(document: OpenDocument, shell: OxShellService): OxActionItem[] {
  const injector = inject(Injector);
  return [
    {
      id: 'act_download',
      caption: appStrings.download,
      icon: 'mdi mdi-download',
      sequence: 1,
      showInToolBar: true,
      onAction: async () => {
        const { HistoryExport } = await import('@client/workflow/history/history-export');
        injector.get(HistoryExport).exportToExcel(document.package!);
      },
    },
    {
      id: 'act_create',
      caption: appStrings.historyAccordionSetting,
      icon: 'mdi mdi-settings',
      sequence: 2,
      showInToolBar: true,
      onAction: async () => {
        const { openSortHistory } = await import('@client/workflow/history/sort-history');
        openSortHistory(shell);
      },
    },
  ];
}

function viewerPackageOf({ package: data }: OpenDocument): Record<string, unknown> {
  return { bulkViewerDataPackage: data! };
}

/** For a card that also follows what is decided before the document comes anew. */
function decidedPackageOf(document: OpenDocument): Record<string, unknown> {
  return { ...viewerPackageOf(document), approvals: document.package!.getEntity().Approvals };
}

function documentPackageOf({ package: data }: OpenDocument): Record<string, unknown> {
  return { documentPackage: data!.DocumentPackage };
}

/** Whether a task of the workflow asks for the approval, in place of the card. */
function isApprovedByTask(data: ViewerDataModel): boolean {
  const { TaskUIData, WFDocument } = data.getWorkflowData();
  return (
    WFDocument.State !== WorkflowState.Complete &&
    TaskUIData.some(({ UIKey }) => UIKey?.includes('UserApprovalTask'))
  );
}

function hasRelations({ RelatedCustomFields, RelateOn }: ContentTypePackage): boolean {
  return RelatedCustomFields.length > 0 || RelateOn === RelateOnOption.Custom;
}
