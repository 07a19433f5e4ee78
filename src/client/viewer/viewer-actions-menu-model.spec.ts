/*
 * Checks which entries of the viewer's action menu are hidden and which carry a mark, for small
 * hand-made documents. A helper builds the menu model with stubbed preferences, runs initialize
 * once and reduces the finished items to two lists of ids. Those lists keep the order of the
 * menu's items, so the expectations check order as well as content.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import { ViewerActionId as Action } from '@client/data/enums/action-enums';
import { ViewerType } from '@client/data/enums/document-enums';
import { WorkflowState } from '@client/data/enums/workflow-enums';
import type { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { ViewerActionsMenuModel } from './viewer-actions-menu-model';

/** The menu's items for a document, with these preferences. */
function itemsFor(
  DocumentPackage: object,
  {
    isMobile = false,
    isNative = false,
    approve = false,
    stored = {} as Record<string, string>,
  } = {},
) {
  // The stub runs each preference's own read on the raw stored string, so parsing and defaults are
  // the real ones; a key that isn't stored gives undefined.
  const preferences = {
    storedValue: (key: string) => stored[key],
    read: ({ key, read }: typeof userPreferences.desiredView) => read(stored[key]),
  } as unknown as UserPreferenceService;
  const menu = new ViewerActionsMenuModel(
    { triggerAction: () => undefined },
    preferences,
    isMobile,
  );
  menu.initialize({
    viewModel: menu,
    bulkViewerDataPackage: new ViewerDataModel({ DocumentPackage }),
    hideForNativeOption: isNative,
    hideApprovalOptions: { approve, deny: false },
  });
  const { items } = menu.menuModel;
  return {
    hidden: items.filter(({ hidden }) => hidden).map(({ id }) => id),
    marked: items.filter(({ icon }) => icon).map(({ id }) => id),
  };
}

/**
 * WorkflowState.Undefined is an enum member and not a missing state, so this document counts as
 * being in a workflow and keeps the four workflow steps.
 */
const inWorkflow = { WFDocument: { Id: 'wf', State: WorkflowState.Undefined } };

describe('ViewerActionsMenuModel', () => {
  it('offers only what suits the document', () => {
    expect(itemsFor({ WFDocumentDataPackage: inWorkflow }).hidden).toEqual([
      Action.ViewSigned,
      Action.RecallApproval,
      Action.RecallDenial,
    ]);
    const signed = { SigPackages: [{}, { ContentItems: [{}] }] };
    const state = { isMobile: true, isNative: true, approve: true };
    expect(itemsFor(signed, state).hidden).toEqual([
      Action.DocZoomLevel,
      Action.RecordManagement,
      Action.Approve,
      Action.RecallDenial,
      Action.ChangeAssignee,
      Action.RestartWorkflow,
      Action.RemoveFromWorkflow,
      Action.TerminateWorkflow,
    ]);
  });

  it('marks the choices in force', () => {
    const { auditInfo, desiredView } = userPreferences;
    const marksOf = (view: ViewerType) => {
      const stored = { [desiredView.key]: `["${view}"]`, [auditInfo.key]: 'alwaysShow' };
      return itemsFor({}, { approve: true, stored }).marked;
    };
    // With nothing stored no view is marked, whatever view the preference reads as by default.
    expect(itemsFor({}).marked).toEqual([]);
    expect(marksOf(ViewerType.Image)).toEqual([
      Action.ViewImage,
      Action.RecallApproval,
      Action.AlswaysShow,
    ]);
    // ImagePreview has no entry of its own in the model's view table, so the mark falls to
    // ViewNative, first in menu order.
    expect(marksOf(ViewerType.ImagePreview)[0]).toBe(Action.ViewNative);
  });
});
