/*
 * Triggers menu actions by id and compares what comes of them, written as short texts such as
 * 'opens Email', with two tables: one for selected rows, one for the open document. The setup puts
 * stubs in place of the toast port, router, shell, export proxy and event broadcast, and each stub
 * adds a text to one shared list. The helper starts a new list, triggers one action and joins what
 * was added, so a matching text also shows that no second effect was recorded. The last test
 * expects no effect from ids that neither table names.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { EMPTY } from 'rxjs';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxToastRequest } from '@platform/core/ports/toast-port';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import {
  ApprovalRequestsActionId as Approvals,
  RetrieveActionId as Retrieve,
  ViewerActionId as Viewer,
  WorkflowActionId as Workflow,
} from '@client/data/enums/action-enums';
import { EntityType } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { ImportExportService } from '@client/data/proxies/import-export-service';
import type { ResultRow } from '@client/data/results/result-row';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { MenuActionsService } from './menu-actions-service';

/**
 * The first word comes from the stub that recorded the effect, the rest is the toast's message
 * after run has stripped its paragraph tags and final full stop.
 */
const noItem = 'says Please select at least 1 Item';
const noDocument = 'says You must select at least 1 document';
const nothingToDelete = 'says Please select at least one Document, Package, Folder, or Inbox';

/** What actions do with two documents and a folder that are selected, and with nothing. */
const forRows: [ids: string[], selected: string, nothing: string][] = [
  [[Retrieve.View, Workflow.View, Approvals.View], 'goes to viewer/documentversion', noItem],
  [[Retrieve.Email, Workflow.Email, Approvals.Email], 'opens Email', 'opens Email'],
  [[Retrieve.ExportToCsv], 'saves as CSV', 'saves as CSV'],
  [[Retrieve.ExportToHtml], 'saves as HTML', 'saves as HTML'],
  [[Retrieve.Merge], 'opens Merge', 'says You must select 2 or more documents to be merged'],
  [
    [Retrieve.ModifySecurity, Approvals.ModifySecurity],
    'says Please select a single Folder, Inbox, Package, or Document',
    nothingToDelete,
  ],
  [[Retrieve.MoveTo], 'opens moveTo', 'says Please select at least one Document and / or Folder'],
  [[Retrieve.RemoveFolder], 'opens Remove', 'says Please select at least 1 Document in a Folder'],
  [[Retrieve.RemoveInbox], 'opens Remove', 'says Please select at least 1 Document in an Inbox'],
  [
    [Retrieve.RemoveInboxAndFolder],
    'opens Remove',
    'says Please select at least one Folder or Inbox',
  ],
  [[Retrieve.RecordCategory], 'opens Record Category', noDocument],
  [[Retrieve.SetCutOffDate], 'opens Set Cutoff Date', noItem],
  [[Retrieve.Freeze], 'opens Freeze', noItem],
  [[Retrieve.UnFreeze], 'opens UnFreeze', 'says Document(s) are not frozen'],
  [[Retrieve.RequestApproval], 'opens Request Approval', noItem],
  [
    [Retrieve.SaveCopy, Workflow.SaveCopy, Approvals.SaveCopy],
    'opens Save a Copy',
    'says You must select at least 1 document or package',
  ],
  [[Retrieve.AssignWorkflow, Workflow.AssignWorkflow], 'opens Assign Workflow', noItem],
  [[Retrieve.RestartWorkFlow, Workflow.RestartWorkFlow], 'opens Restart Workflow', noItem],
  [[Retrieve.TerminateWorkflow, Workflow.TerminateWorkflow], 'opens Terminate Workflow', noItem],
  [[Retrieve.ChangeAssignee, Workflow.ChangeAssignee], 'opens Change Assignee', noItem],
  [
    [Retrieve.BatchRestartWf, Approvals.BatchRestartWf],
    'opens Restart Workflow',
    'opens Restart Workflow',
  ],
  [
    [Retrieve.BatchChangeWf, Approvals.BatchChangeWf],
    'opens Change Workflow',
    'opens Change Workflow',
  ],
  [[Retrieve.Delete, Workflow.Delete, Approvals.Delete], 'opens Delete', nothingToDelete],
  [
    [Retrieve.ColumnChooser, Workflow.ColumnChooser, Approvals.ColumnChooser],
    'opens columnChooser',
    'opens columnChooser',
  ],
];

/** What they do with the open document, and with an open package where they know only documents. */
const forViewer: [ids: string[], document: string, openPackage?: string][] = [
  [[Viewer.AuditTrail], 'goes to auditTrail', noDocument],
  [[Viewer.Email], 'opens Email'],
  [[Viewer.Import], 'opens Import', noDocument],
  [[Viewer.MoveTo], 'opens moveTo'],
  [[Viewer.SaveCopy], 'opens Save a Copy'],
  [[Viewer.ViewImage], 'tells ViewImage'],
  [[Viewer.ViewNative], 'tells ViewNative'],
  [[Viewer.ViewSigned], 'tells ViewSigned'],
  [[Viewer.Delete], 'opens Delete', noDocument],
  [[Viewer.Approve], 'opens Approve'],
  [[Viewer.Deny], 'opens Deny'],
  [
    [Viewer.RecallApproval, Viewer.RecallDenial],
    'says There is nothing to recall: you have made no such decision on this Document',
  ],
  [[Viewer.RequestApproval], 'opens Request Approval'],
  [[Viewer.SetRequired], 'opens Set Required #'],
  [[Viewer.AlwaysHide, Viewer.AlswaysShow, Viewer.Inherit], 'tells AuditInfoAction'],
  [[Viewer.Freeze], 'opens Freeze', noDocument],
  [[Viewer.UnFreeze], 'opens UnFreeze', noDocument],
  [[Viewer.SetCutOffDate], 'opens Set Cutoff Date', noDocument],
  [[Viewer.AssignWorkflow], 'opens Assign Workflow', noDocument],
  [[Viewer.RemoveFromWorkflow], 'opens Remove', noDocument],
  [[Viewer.RestartWorkflow], 'opens Restart Workflow', noDocument],
  [[Viewer.ChangeAssignee], 'opens Change Assignee', noDocument],
  [[Viewer.TerminateWorkflow], 'opens Terminate Workflow', noDocument],
  [[Viewer.FitWidth, Viewer.FitHeight, Viewer.FitWindow], 'tells ZoomTo'],
];

describe('MenuActionsService', () => {
  // The stubs look this variable up at each call, so run can replace the list between actions. A
  // stub that held on to the array itself would go on filling an old one.
  let effects: string[];

  beforeEach(() => {
    // EMPTY completes without a value, so the export is recorded but no file content ever reaches
    // the code that called it.
    const save = (form: string) => () => {
      effects.push(`saves as ${form}`);
      return EMPTY;
    };
    const exporting = { ExportSelectedToCSV: save('CSV'), ExportSelectedToHTML: save('HTML') };
    // Only the title is kept, so two panels with the same title look alike here: RestartWorkFlow
    // and BatchRestartWf both read 'opens Restart Workflow'.
    const open = ({ title }: OxSlidingPanelModel) => effects.push(`opens ${title}`);
    const say = ({ message }: OxToastRequest) => effects.push(`says ${message}`);
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        { provide: ImportExportService, useValue: exporting },
        { provide: OX_TOAST_PORT, useValue: { show: say } },
        {
          provide: Router,
          useValue: { navigate: ([url]: string[]) => effects.push(`goes to ${url}`) },
        },
        {
          provide: OxShellService,
          useValue: {
            passingPanels: [],
            pushSlidePanel: (_panel: unknown, model: OxSlidingPanelModel) => open(model),
            // Closing the panel leaves no trace in the list, so these tests don't tell whether an
            // action closes it.
            collapseSlidingPanel: () => undefined,
          },
        },
      ],
    });
    // The payload is dropped, which is why the three Fit ids share the text 'tells ZoomTo'.
    const tell = (event: string) => void effects.push(`tells ${event}`);
    // The spy sits on the instance that the actions get from the same injector, so it must be set
    // before an action runs. No subscriber hears these events.
    vi.spyOn(TestBed.inject(VyrEventService), 'broadcast').mockImplementation(tell);
    const dataStore = TestBed.inject(DataStoreService);
    dataStore.setData(DataStoreKeys.SearchRequest, {});
    dataStore.setData(DataStoreKeys.SearchResult, { Total: 2 });
  });

  /** What an action does, without the markup of toasts and the table of a translated title. */
  function run(id: string, selection: unknown): string {
    effects = [];
    // The effects are read right after this call, so an action must have its effect synchronously
    // to be seen.
    TestBed.inject(MenuActionsService).triggerAction(id, selection);
    // A toast of '<p>Select one.</p>' becomes 'Select one', and a title of the form 'table~moveTo'
    // becomes 'moveTo'. Two effects would be joined by a comma and fail the comparison.
    return effects.join(', ').replace(/<\/?p>|\.(?=<|$)|\S+~/g, '');
  }

  it('does what was chosen for the selected rows, or says why not', () => {
    const fields = { versionId: 'version', wfDocId: 'item', DFFolderId: 'a', DFInboxId: 'b' };
    // Each pair becomes a field with a list of one value: versionId turns into Key 'versionId'
    // with Value ['version'].
    const DynamicFields = Object.entries(fields).map(([Key, value]) => ({ Key, Value: [value] }));
    // The first two rows have no Type and yet count as documents: Merge opens its question, and it
    // needs two of them. Only the first row carries fields, so the version, folder and inbox ids
    // come from it alone.
    const rows: ResultRow[] = [
      { Id: 'document', DynamicFields },
      { Id: 'second' },
      { Id: 'folder', Type: EntityType.Folder },
    ];
    // By the time of the press, the list may have other rows, and others selected.
    for (const [ids, selected, nothing] of forRows) {
      for (const id of ids) {
        // The second argument of expect names the id in a failure, since one loop covers many
        // actions.
        expect(run(id, rows), id).toBe(selected);
        expect(run(id, []), id).toBe(nothing);
      }
    }
  });

  it('does what was chosen for the open document, or says why not for a package', () => {
    const document = new ViewerDataModel();
    // The two models differ in which id is set. Only this one has a document id, which is what the
    // document-only actions ask for.
    document.DocumentPackage.Document.Id = 'document';
    const openPackage = new ViewerDataModel();
    openPackage.PackagePackage.Package.Id = 'package';
    // Where a table row has no third item, the package is expected to behave like the document:
    // Email opens for both, while Import warns for a package.
    for (const [ids, forDocument, forPackage = forDocument] of forViewer) {
      for (const id of ids) {
        expect(run(id, document), id).toBe(forDocument);
        expect(run(id, openPackage), id).toBe(forPackage);
      }
    }
  });

  it('does nothing for ids that no menu lists', () => {
    // Ids are compared by value, so an id that two menus share counts as known if either of them
    // lists it.
    const known = [...forRows, ...forViewer].flatMap(([ids]) => ids);
    const all = [Retrieve, Workflow, Approvals, Viewer].flatMap((ids) =>
      Object.values<string>(ids),
    );
    // A new action that has an effect, but no row in the tables above, ends up here and fails
    // until it is listed.
    for (const id of all.filter((each) => !known.includes(each))) {
      expect(run(id, []), id).toBe('');
    }
  });
});
