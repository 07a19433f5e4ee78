/*
 * Checks how stored preferences pass through a PreferenceForm and the real rows of five tabs, and
 * what comes out to be saved. Most tests go through save, which loads a fresh form and writes it
 * back at once, without any user input. The test for changes drives one form through a sequence of
 * steps instead, where each expectation depends on the calls before it.
 */
import { TestBed } from '@angular/core/testing';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { StoredPreference } from '@client/data/constants/preference-forms';
import { PreferenceForm } from './preference-form';
import { PreferenceLists } from './preference-lists';
import type { PreferenceRow } from './preference-table';
import { rowsOf } from './preference-table';
import { createEnvironmentTab } from './tabs/environment-tab';
import { createLayoutTab } from './tabs/layout-tab';
import { createSearchTab } from './tabs/search-tab';
import { createViewerTab } from './tabs/viewer-tab';
import { createWorkflowTab } from './tabs/workflow-tab';

describe('PreferenceForm', () => {
  let rows: PreferenceRow[];

  beforeEach(() => {
    // The empty object only satisfies injection; calling a toast method on it would throw.
    TestBed.configureTestingModule({ providers: [{ provide: OX_TOAST_PORT, useValue: {} }] });
    const lists = TestBed.inject(PreferenceLists);
    rows = rowsOf([
      createEnvironmentTab(lists, 'forms'),
      createLayoutTab(),
      createSearchTab(lists),
      createViewerTab(lists),
      createWorkflowTab(),
    ]);
  });

  // The result holds the stored keys as well as those of the rows, so a test can look up a
  // preference that it never stored.
  function save(stored: [string, StoredPreference][], areDefaults = false) {
    const form = new PreferenceForm();
    form.load(new Map(stored), rows, areDefaults);
    return new Map(form.toEntries(rows).map(({ Key, Value }) => [Key, Value]));
  }

  // Numbers outside the limits move to the nearest one: for '1000', 10 becomes 25 and 900 becomes
  // 500. Choices that aren't on offer fall back, as 'author' does to 'title'. The last key belongs
  // to no row, so its text comes back untouched.
  it.each<[key: string, stored: StoredPreference, saved: StoredPreference]>([
    ['1000', '10', '25'],
    ['1000', '900', '500'],
    ['1000', undefined, '500'],
    ['50', undefined, '25'],
    ['2', undefined, 2],
    ['defaultLandingPage', 'forms', 'forms'],
    ['defaultLandingPage', 'reports', 'home'],
    ['searchDefault', 'a-deleted-search', 'none'],
    ['searchOrderBy', 'DFWfId', 'DFWfId'],
    ['searchOrderBy', 'author', 'title'],
    ['itemsAndLocationsPreferences', '{}', '{"recentDocumentsTimeSpan":5}'],
    ['lineItemsLimit', '0', '1'],
    ['Band', '', ''],
    ['barcodeType', '"*"', '"*"'],
    ['OcrLanguageCode', 'fr-CA', 'fr-CA'],
    ['subOpt', 'submitNext:Retrieve', 'submitNext:Retrieve'],
    ['zoomlevel', undefined, undefined],
    ['somebodyElses', '/Date(1)/', '/Date(1)/'],
  ])('keeps "%s" of %j as %j', (key, stored, saved) => {
    // The comparison is strict, so the number 2 expected for key '2' would not match the text '2'.
    expect(save([[key, stored]]).get(key)).toBe(saved);
  });

  it('hides tabs that are not named, except the search', () => {
    const tabs = save([['uiLayoutTabs', '{"home":"show","approvalRequests":"show"}']]);
    // The stored approvalRequests is gone from the result, and search is shown although it wasn't
    // named. Parsing first makes the order of the members irrelevant.
    expect(JSON.parse(String(tabs.get('uiLayoutTabs')))).toEqual({
      home: 'show',
      search: 'show',
      capture: 'hide',
      workflow: 'hide',
      reports: 'hide',
      forms: 'hide',
      packages: 'hide',
      admin: 'hide',
    });
  });

  it('gives only what has changed to be saved, unless the user has no own preferences', () => {
    const form = new PreferenceForm();
    // A function, so that each expectation compares the form's state at that moment.
    const keys = () => form.toChangedEntries(rows).map(({ Key }) => Key);
    const stored = new Map([['1000', '10']]);
    const maxRows = rows.find(({ preference }) => preference?.key === '1000')!;
    form.load(stored, rows);
    // Goes by the control's id, not the preference's key. It sets both the shown and the saved
    // value, so it doesn't count as a change.
    form.correct('usrpref-ocrLanguage', 'fr-CA');
    // Though '10' is stored and would be written as '25', nothing counts as changed: the saved
    // side is written from the loaded values in the same way, so both sides give '25'.
    expect(keys()).toEqual([]);
    form.change(maxRows, 40);
    expect(keys()).toEqual(['1000']);
    form.takeAsSaved();
    expect(keys()).toEqual([]);
    // Loading as defaults drops the saved values, so there is nothing to compare with and all
    // entries are given.
    form.load(stored, rows, true);
    expect(keys()).toEqual(form.toEntries(rows).map(({ Key }) => Key));
  });

  it('begins the defaults of a company with fixed values for workflows', () => {
    const defaults = save([['wfAddAction', 'addActViewQueue']], true);
    // The stored action gives way to the row's fixed value. The next key was not stored at all and
    // still comes out, as the text 'true'.
    expect(defaults.get('wfAddAction')).toBe('addActNone');
    expect(defaults.get('checkAssigneeBeforeWFSubmit')).toBe('true');
  });
});
