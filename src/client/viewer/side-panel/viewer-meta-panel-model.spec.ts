/*
 * Checks which cards the side panel shows for a document, in which order, and what is saved of
 * them. Each test fills the store with a user, roles, settings and content types through `setUp`,
 * then hands documents to the real model and reads the titles of its panels. Only the saving and
 * the cards' components are replaced, so the rules for choosing and placing cards run as they are.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { RelateOnOption } from '@client/data/enums/document-enums';
import { WorkflowState } from '@client/data/enums/workflow-enums';
import { KeyValueList } from '@client/data/key-value-list';
import { UserService } from '@client/data/proxies/user-service';
import { ContentTypePackage } from '@client/data/records/content-type-records';
import type { DocumentPackage } from '@client/data/records/document-records';
import { User } from '@client/data/records/session-records';
import { SettingEntry, SlimRole } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { OpenDocument } from '../open-document';
import { ViewerMetaPanelModel } from './viewer-meta-panel-model';
import { viewerPanels } from './viewer-panels';
import type { ViewerPanel } from './viewer-panels';

@Component({ template: '' })
class Card {}

/**
 * The cards that the user's layout lets through. A document must still give a reason for some of
 * them, such as approvals or envelopes.
 */
const allShown = {
  approvalAccordion: 'show',
  fieldsAccordion: 'show',
  historyAccordion: 'show',
  relatedDocumentsAccordion: 'show',
  workflowAccordion: 'show',
  eSigPackagesAccordion: 'show',
  certimoAccordion: 'show',
};
const byTask = [{ UIKey: 'UserApprovalTask' }];

/** The screen's model, with a component for each card, and the user's preferences. */
function setUp(preferences: Record<string, object> = {}) {
  // A preference given by a test replaces the one of the same key as a whole: a layout that names
  // one card leaves the others out.
  const stored = Object.entries({ uiLayoutAppearance: allShown, ...preferences });
  const store = TestBed.inject(DataStoreService);
  const settings = stored.map(([Key, value]) => ({ Key, Value: JSON.stringify(value) }));
  store.setData(DataStoreKeys.UserSettings, KeyValueList.create(settings));
  store.setData(DataStoreKeys.CurrentUser, new User({ Id: 'ana' }));
  // Ana belongs to the clerks but not to the heads, so an approval by the clerks is hers to give
  // and one by the heads is not.
  store.setData(DataStoreKeys.Roles, [
    new SlimRole({ Id: 'clerks', IsMember: true }),
    new SlimRole({ Id: 'heads', IsMember: false }),
  ]);
  store.setData(DataStoreKeys.CompanySettings, [
    new SettingEntry({ Id: '1', Name: 'EnableCertimo', Value: 'True' }),
  ]);
  store.setData(DataStoreKeys.ContentTypes, [
    new ContentTypePackage({ Id: 'plain', RelateOn: RelateOnOption.AnyRelatedField }),
    new ContentTypePackage({ Id: 'related', RelateOn: RelateOnOption.Custom }),
  ]);
  // Answers at once and keeps its calls, from which the last test reads what was saved. The store
  // is filled before the model is made.
  const save = vi.spyOn(TestBed.inject(UserService), 'setPreferences').mockReturnValue(of(true));
  const model = TestBed.inject(ViewerMetaPanelModel);
  return {
    model,
    save,
    /** The titles of a document's cards. */
    show(document: object = {}) {
      const DocumentPackage = document as DocumentPackage;
      model.initializePanel(new ViewerDataModel({ DocumentPackage }));
      return model.panels.map(({ title }) => title);
    },
  };
}

describe('ViewerMetaPanelModel', () => {
  beforeEach(() => {
    // The table of panels belongs to its module and outlives a test, so its loaders are set anew
    // before each one. The empty card needs no inputs.
    for (const panel of viewerPanels as ViewerPanel[]) {
      panel.load = async () => Card;
      panel.inputsOf = undefined;
    }
    TestBed.configureTestingModule({
      providers: [ViewerMetaPanelModel, { provide: OpenDocument, useValue: {} }],
    });
  });

  // Each row names the expected cards without the two that come with every document here; those
  // are checked apart. The two rows with a task differ only in the state of the workflow: while it
  // waits at the task the approvals card is left out, and once it is complete the card is back.
  it.each<[string, object, string[]]>([
    ['no more than its fields', {}, []],
    ['an approval of a role', { Approvals: [{ UserId: 'clerks' }] }, ['approvals', 'history']],
    ['an approval of others', { Approvals: [{ UserId: 'heads' }] }, ['history']],
    [
      'an approval that a task asks for',
      {
        Approvals: [{ UserId: 'ana' }],
        WFDocumentDataPackage: {
          WFDocument: { State: WorkflowState.AtUIAction },
          TaskUIData: byTask,
        },
      },
      ['history', 'workflow'],
    ],
    [
      'an approval in a finished workflow',
      {
        Approvals: [{ UserId: 'ana' }],
        WFDocumentDataPackage: {
          WFDocument: { State: WorkflowState.Complete },
          TaskUIData: byTask,
        },
      },
      ['approvals', 'history', 'workflow'],
    ],
    ['relations', { Document: { ContentTypeId: 'related' } }, ['relatedDocuments']],
    ['unrelated documents', { Document: { ContentTypeId: 'plain' } }, []],
    ['envelopes', { SigPackages: [{ Id: 'envelope' }] }, ['eSigEnvelopes']],
  ])('shows the cards of a document with %s', (_name, document, expected) => {
    const shown = setUp().show(document);
    // Filtering keeps the order, so this also checks how the remaining cards follow each other.
    expect(shown.filter((title) => !['contentFields', 'certimo'].includes(title))).toEqual(
      expected,
    );
    expect(shown).toEqual(expect.arrayContaining(['contentFields', 'certimo']));
  });

  it('shows nothing that the user has hidden', () => {
    const { show } = setUp({ uiLayoutAppearance: { fieldsAccordion: 'show' } });
    expect(show({ SigPackages: [{}], Approvals: [{ UserId: 'ana' }] })).toEqual(['contentFields']);
  });

  it('shows one card for each place, and none beyond the last', () => {
    // Places run from 0 to 11. The envelopes ask for place 2, which the fields have already, and
    // 12 lies beyond the end, so only the fields are left.
    const { show } = setUp({ esig_acc: { pos: 2 }, ct_acc: { pos: 12 } });
    expect(show({ SigPackages: [{}] })).toEqual(['contentFields']);
  });

  it('folds a card whose content got lost, and asks for it again at the next press', async () => {
    const { model, show } = setUp();
    show();
    const [panel] = model.panels;
    // Without its component the panel has to call `load` when it opens. That fails the first time
    // and succeeds the second.
    panel.component = undefined;
    panel.load = vi.fn().mockRejectedValueOnce(new Error('lost')).mockResolvedValue(Card);
    await expect(model.onPanelExpand(panel, true)).rejects.toThrow('lost');
    // Were it still open after the failure, the user would have to fold an empty card before
    // trying again.
    expect(panel.state.val).toBe('closed');
    await model.onPanelExpand(panel, true);
    expect([panel.state.val, panel.component]).toEqual(['open', Card]);
  });

  it('shares the places of the shown cards among them, and saves all', () => {
    const { model, save, show } = setUp({ hist_acc: { pos: 3, val: 'open', isBottom: true } });
    const document = { WorkflowId: 'workflow' };
    // The id of a workflow is enough for the history, but not for the workflow card.
    expect(show(document)).toEqual(['contentFields', 'history', 'certimo']);
    // Folding alone saves nothing. Its result goes along with the next move, and must be there
    // without waiting, as the promise isn't awaited.
    model.onPanelExpand(model.panels[0], false);
    expect(save).not.toHaveBeenCalled();

    // The indexes count the shown cards, not the places. Those shown hold places 2, 3 and 10;
    // after the last has moved to the front they share out the same three in their new order.
    model.movePanel(2, 0);
    expect(show(document)).toEqual(['certimo', 'contentFields', 'history']);
    const [saved] = save.mock.lastCall!;
    // Hidden cards are saved too, with the places they had: the envelopes keep 9, though this
    // document has none.
    expect(saved).toHaveLength(12);
    const states = saved.map(({ Key, Value }) => [Key, JSON.parse(Value as string)]);
    expect(Object.fromEntries(states)).toMatchObject({
      app_acc: { pos: 0, val: 'closed', isBottom: false },
      ct_acc: { pos: 2 },
      field_acc: { pos: 3, val: 'closed' },
      hist_acc: { pos: 10, val: 'open', isBottom: true },
      esig_acc: { pos: 9 },
    });
  });
});
