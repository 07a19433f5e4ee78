/*
 * Checks the rules that tie the properties of a sheet together, by running them on a real data
 * view. `open` puts one row of property values into a view named "Sheet" and gives it the rules of
 * a descriptor; `effects` then finds that view by its name and reports what the rules do to the
 * given columns. A test therefore has to open a sheet before it asks for effects. The limits of
 * the scheduler are checked apart from this, since a hook and not a rule keeps them.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxObjectManager } from '@platform/core/objects/object-manager';
import { rowRuleActionData } from '@platform/data/binding/binding-event';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxControlAction } from '@platform/data/rules/row-rule-actions';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxBaseProperties } from '../base-properties';
import type { OxPropertyChange } from '../property-descriptor';
import { OxGridModelProperties } from './grid-model-properties';
import { OxPanelCardGanttProperties } from './panel-card-gantt-properties';
import { OxPanelCardGridProperties } from './panel-card-grid-properties';
import { OxPanelCardProperties } from './panel-card-properties';
import { OxSchedulerProperties } from './scheduler-properties';
import { OxTextAreaProperties } from './text-area-properties';

describe('the rules of property sheets', () => {
  let model: OxDataViewModelService;

  beforeEach(() => {
    // The manager is replaced before the model is injected, so that a test doesn't start with the
    // objects of the one before.
    OxObjectManager.current = new OxObjectManager();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    model = TestBed.inject(OxDataViewModelService);
    // The rules of the cards depend on these flags, and some tests change them after the sheet is
    // open.
    model.variables.set('sysPluginParams', { isPageLevel: true, isConfiguratorAPI: false });
  });

  // `stacked` is false unless the values say otherwise, because they are spread after it.
  function open(descriptor: OxBaseProperties, values: Record<string, unknown>): OxDataView {
    const sheet = model.add('Sheet', [{ stacked: false, ...values }]);
    sheet.rules.set(...descriptor.rowRules);
    return sheet;
  }

  /** What holds for the columns of the sheet, such as "width Invisible". */
  function effects(...columns: string[]): string {
    // Rules whose condition doesn't hold and actions that do something else than control a column
    // are dropped. What remains is joined by commas in the order of the columns asked for, and is
    // empty if nothing applies.
    return columns
      .flatMap((column) => model.view('Sheet')!.getDataRowRuleEvents('Sheet', column))
      .map((event) => ({ column: event.column, ...rowRuleActionData(event) }))
      .filter(({ action, result }) => result && action instanceof OxControlAction)
      .map(({ column, action }) => {
        return `${column} ${OxRowRuleStatusAction[(action as OxControlAction).action!]}`;
      })
      .join();
  }

  it('hide the width of text areas', () => {
    open(new OxTextAreaProperties(), { width: 4 });
    expect(effects('width', 'cols')).toBe('width Invisible');
  });

  // The width is mended both on opening, from -3 to 0, and on a later change, from -1 to 0. The
  // lock goes as soon as `scrollable` is no longer "none".
  it('lock the row height of grids that show all rows, and mend their width', () => {
    const sheet = open(new OxGridModelProperties(), { scrollable: 'none', width: -3 });
    expect(effects('rowHeight')).toBe('rowHeight Disabled');
    expect(sheet.get('width')).toBe(0);
    sheet.set('scrollable', 'virtual');
    expect(effects('rowHeight')).toBe('');
    sheet.set('width', -1);
    expect(sheet.get('width')).toBe(0);
  });

  it('offer only the setups that are possible for a card', () => {
    const setups = ['actionCardStack', 'actionGuidedSetup'];
    const sheet = open(new OxPanelCardProperties(), {});
    expect(effects(...setups)).toBe('');
    sheet.set('stacked', true);
    expect(effects(...setups)).toBe('actionCardStack Invisible');
    sheet.set('stacked', false);
    // Both flags change at once, so the result doesn't tell which of them hides which setup.
    model.variables.set('sysPluginParams', { isPageLevel: false, isConfiguratorAPI: true });
    expect(effects(...setups)).toBe('actionCardStack Invisible,actionGuidedSetup Invisible');
  });

  it.each([OxPanelCardGridProperties, OxPanelCardGanttProperties])(
    'keep the kind of a %o',
    (Card) => {
      open(new Card(), { autoFillContainer: true });
      model.variables.set('sysPluginParams.isConfiguratorAPI', true);
      // `actionGuidedSetup` is asked for but missing from the result, which shows that it stays
      // visible here.
      expect(
        effects('sourceTypeId', 'widgetType', 'fullScreenButtonVisible', 'actionGuidedSetup'),
      ).toBe('sourceTypeId Invisible,widgetType Disabled,fullScreenButtonVisible Invisible');
    },
  );

  it('ask for the hours of work where only these are shown', () => {
    const sheet = open(new OxSchedulerProperties(), { showWorkHours: false });
    const bindings = ['workDayStartBinding', 'workDayEndBinding'];
    expect(effects(...bindings)).toBe('workDayStartBinding Invisible,workDayEndBinding Invisible');
    sheet.set('showWorkHours', true);
    expect(effects(...bindings)).toBe('');
  });
});

it('a scheduler shows between 1 and 24 hours', () => {
  const scheduler = new OxSchedulerProperties();
  // The hook answers true to refuse. It gets just a column and a value, so it must decide without
  // the table and the row.
  const isRefused = (value: unknown, column = 'numberOfHours') =>
    scheduler.propertyChanging({ column, value } as OxPropertyChange);
  // Both limits belong to the range: 1 and 24 pass, 0 and 25 don't. Null passes too, so the
  // property can be cleared.
  expect([0, 1, 24, 25, null].map((hours) => isRefused(hours))).toEqual([
    true,
    false,
    false,
    true,
    false,
  ]);
  // The range holds for `numberOfHours` alone; the same 0 is accepted for the days.
  expect(isRefused(0, 'numberOfDays')).toBe(false);
});
