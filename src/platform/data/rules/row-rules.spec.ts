/*
 * Checks how row rules act on controls, rows, values, pages and other rules, mostly by recording
 * the events they broadcast. Before each test a fresh model gets an Orders view with two rows, the
 * first open and current, and a subscription turns each rule action event into a short text. A
 * test then sets rules, changes a row, column, variable or outside condition, and compares the
 * texts gathered since it last looked. Where events are not enough, the tests read the state of
 * the view, the styling of a grid row or the fields of list items instead.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { OxRowRuleClass, OxRowRuleEventType } from '@platform/core/enums/data-enums';
import { OxLogService } from '@platform/core/log/log-service';
import { OxBindingComponentService } from '../binding/binding-component-service';
import type { OxBoundItem } from '../binding/binding-component-service';
import { OxBindingEventType, rowRuleActionData } from '../binding/binding-event';
import type { OxBindingEvent } from '../binding/binding-event';
import { OxBindingEventService } from '../binding/binding-event-service';
import { OxCriteriaBuilder } from '../criteria/criteria-items';
import { OxDataViewModelService } from '../data-view-model-service';
import type { OxDataView } from '../views/data-view';
import type { OxRowRule } from './row-rule';
import { OxControlAction } from './row-rule-actions';
import { OxRowRuleFactory as rules } from './row-rule-factory';
import { OxRowRuleStatusAction } from './row-rule-types';

/** What an event says, such as "name Disabled true". */
function describeEvent(event: OxBindingEvent): string {
  const data = rowRuleActionData(event);
  // Only control actions carry a status; other actions leave this undefined and are described as
  // 'row'.
  const action = data?.action instanceof OxControlAction ? data.action.action : undefined;
  // Compared with undefined and not tested for truth, because Bold is 0. The numeric enum maps the
  // number back to its name, so 7 gives 'Disabled'.
  const name = action === undefined ? 'row' : OxRowRuleStatusAction[action];
  return `${event.column ?? event.view} ${name} ${data?.result}`;
}

describe('row rules', () => {
  let model: OxDataViewModelService;
  let view: OxDataView;
  let events: string[];
  let condition: BehaviorSubject<boolean>;
  // Empties the list as it returns it, so each expectation sees only the events since the previous
  // call. A bare call throws away what the setup caused.
  const said = () => events.splice(0);
  // A function, so that each rule gets an action object of its own.
  const disable = () => rules.disableAction(['name']);

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    model = TestBed.inject(OxDataViewModelService);
    view = model.add('Orders', [
      { name: 'a', open: true },
      { name: 'b', open: false },
    ]);
    events = [];
    condition = new BehaviorSubject(true);
    // Subscribed before any rule is set, so the events of the first evaluation are recorded too.
    // The filter lets only action events through.
    OxBindingEventService.subscribeToViewEvents(
      [OxBindingEventType.RowRule],
      undefined,
      (event) => event.rowRuleEventType === OxRowRuleEventType.Action,
    ).subscribe((event) => events.push(describeEvent(event)));
  });

  it('tells controls what holds for the current row, and again when that changes', () => {
    view.rules.set(rules.rule('open', [rules.readOnlyAction(['name'])]));
    expect(said()).toEqual(['name ReadOnly true']);
    view.row = 1;
    expect(said()).toEqual(['name ReadOnly false']);
    // The rule reads only the column open and does not ask for onAnyFieldChange, so a change of
    // name causes no event.
    view.set('name', 'x');
    expect(said()).toEqual([]);
    view.set('open', true);
    expect(said()).toEqual(['name ReadOnly true']);
    // The column is found whatever its case: 'NAME' gives the events of name.
    expect(view.getDataRowRuleEvents('Orders', 'NAME').map(describeEvent)).toEqual([
      'name ReadOnly true',
    ]);
    view.rules.clear();
    expect(said()).toEqual(['name ReadOnly false']);
  });

  it('compares the columns of a view whose name holds a point', () => {
    const prices = model.add('[Price.List]', [{ price: 2, limit: 2 }], {
      filter: 'price = {limit}',
    });
    prices.rules.set(rules.rule('price <= {limit}', [rules.readOnlyAction(['limit'])]));
    expect([prices.count, said()]).toEqual([1, ['limit ReadOnly true']]);
    // The filter goes first because the next step sets price to 3, which no longer equals the
    // limit of 2. The rule then compares 3 <= 2 and ends.
    prices.filter.clear();
    prices.set('price', 3);
    expect(said()).toEqual(['limit ReadOnly false']);
  });

  it('lets the last rule that holds win over its rivals', () => {
    const { Error, Warning } = OxRowRuleStatusAction;
    // In the open row the first two rules hold and the later one wins, so only Warning is told.
    // With that rule off, the first is the last that holds and Error comes back; the third does
    // not hold and must not cancel it.
    view.rules.set(
      rules.rule(true, [rules.controlAction(Error, ['name'])]),
      rules.rule('open', [rules.controlAction(Warning, ['name'])], { id: 'warning' }),
      rules.rule('not open', [rules.controlAction(Error, ['name'])]),
    );
    expect(said()).toEqual(['name Warning true']);
    view.rules.disableRule('warning', true);
    expect(said()).toEqual(['name Error true']);
  });

  it('brings back what another holding rule does when one is withdrawn', () => {
    view.rules.set(
      rules.rule('open = true', [rules.disableAction(['name'])], { id: 'one' }),
      rules.rule("name = 'a'", [rules.disableAction(['name']), rules.hideAction(['name'])]),
    );
    said();
    // Ends rule one only. The second rule still holds, and both of its actions are told again,
    // including the hiding that rule one never touched.
    view.set('open', false);
    expect(said()).toEqual(['name Disabled true', 'name Invisible true']);
  });

  // The table is built before beforeEach has run, so the entries are functions that look up view,
  // condition and model only when called. With false each one ends rule one, with true it restores
  // it; switching off therefore takes the negated value.
  it.each([
    ['a column', (isOpen: boolean) => view.set('open', isOpen)],
    ['an outside condition', (isOpen: boolean) => condition.next(isOpen)],
    ['a variable', (isOpen: boolean) => model.variables.set('isOpen', isOpen)],
    ['being switched off', (isOpen: boolean) => view.rules.disableRule('one', !isOpen)],
  ])('leaves a control locked while another rule does so, when one ends by %s', (_, end) => {
    const { eq, isTrue } = OxCriteriaBuilder;
    model.variables.set('isOpen', true);
    // Holds only while the column, the variable and the outside condition are all true, so
    // changing a single one is enough to end it.
    const one = rules.rule([isTrue('open'), eq('{$isOpen}', true)], [disable()], {
      id: 'one',
      conditions: [rules.condition(() => condition, Boolean)],
    });
    // Three kinds of rival: one that depends on the row, one that always holds, and one that
    // belongs to another view and names the column with its view.
    const others: [OxDataView, OxRowRule][] = [
      [view, rules.rule("name = 'a'", [disable()])],
      [view, rules.rule(true, [disable()])],
      [model.add('Other', [{}]), rules.rule(true, [rules.disableAction(['Orders.name'])])],
    ];
    for (const [otherView, other] of others) {
      view.rules.set(one);
      otherView.rules.add(other);
      said();
      // Rule one ends while the other still locks the column, so the control must hear true. Only
      // removing the other as well gives false.
      end(false);
      expect(said()).toEqual(['name Disabled true']);
      otherView.rules.remove(other);
      expect(said()).toEqual(['name Disabled false']);
      // Restores the shared state for the next round. This matters most for switching off, since
      // the disabled flag lives on the rule object, which is set again.
      end(true);
    }
  });

  it('writes a value again where a rule ended that wrote another one, and only there', () => {
    view.rules.set(
      rules.rule('open', [rules.valueAction('open', ['name'])], { id: 'one' }),
      rules.rule(true, [rules.valueAction('usual', ['name']), rules.valueAction('', ['note'])]),
    );
    view.set('note', 'typed');
    // Rule one had written name but not note, so the remaining rule writes 'usual' into name again
    // and leaves the typed note alone.
    view.set('open', false);
    expect([view.get('name'), view.get('note')]).toEqual(['usual', 'typed']);
    view.set('name', 'typed');
    // The column changes from false to null but rule one was already not holding. No rule ends, so
    // the typed name is kept.
    view.set('open', null);
    expect(view.get('name')).toBe('typed');
  });

  it('withdraws what removed and replaced rules did, unless another rule does the same', () => {
    const [one, other] = ['one', 'other'].map((id) =>
      rules.rule('open', [rules.disableAction(['name'])], { id }),
    );
    view.rules.set(one, other);
    said();
    view.rules.remove('one');
    expect(said()).toEqual(['name Disabled true']);
    // The old lock is withdrawn before the new rule acts, hence false for Disabled first and then
    // true for Invisible.
    view.rules.set(rules.rule('open', [rules.hideAction(['name'])]));
    expect(said()).toEqual(['name Disabled false', 'name Invisible true']);
  });

  it('keeps columns enabled in a disabled row when every rule excepts them', () => {
    view.rules.set(
      rules.rule('open', [rules.disableRowAction(['name', 'code'])]),
      rules.rule(true, [rules.disableRowAction(['code'])]),
    );
    // Both rules hold in the open row, and the exceptions are intersected: name and code against
    // code leaves code.
    expect(view.getDataRowRuleState()).toMatchObject({
      disabledRow: true,
      disabledExceptColumns: ['code'],
    });
  });

  it('styles each grid row by its own result, outside conditions included', () => {
    const isLocked = new BehaviorSubject(true);
    const { ReadOnly } = OxRowRuleStatusAction;
    view.rules.set(
      rules.rule(
        'not open = true',
        [rules.readOnlyAction(['name']), rules.stateRowAction(OxRowRuleClass.Warning)],
        { conditions: [rules.condition(() => isLocked, Boolean)] },
      ),
    );
    // Passes the row explicitly, so row 1 can be styled while row 0 stays current. The map gives
    // the CSS class for each status, here 'locked' for read-only.
    const styleOf = (index: number) =>
      view.executeRowRulesForGridRow(view.dataRow(index)!, { [ReadOnly]: 'locked' });
    expect(styleOf(0).rowFieldClasses).toEqual({});
    expect(styleOf(1).rowFieldClasses).toEqual({ name: { classObj: { locked: true } } });
    expect(styleOf(1).rowEvents.map(describeEvent)).toEqual([
      'name ReadOnly true',
      'Orders row true',
    ]);
    expect(styleOf(1).rowAction?.action).toBe(OxRowRuleClass.Warning);
    // The row still meets the criteria, but the outside condition must hold as well, so no events
    // are left.
    isLocked.next(false);
    expect(styleOf(1).rowEvents).toEqual([]);
  });

  it('never applies a rule whose condition cannot be read, and logs why', () => {
    vi.spyOn(console, 'log').mockImplementation(() => undefined);
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    // The result is unused; asking for the service makes Angular create it before the unreadable
    // rule is set.
    TestBed.inject(OxLogService);
    view.rules.set(rules.rule('open = = 1', [rules.hideAction(['name'])], { id: 'broken' }));
    // A rule that cannot be read counts as not holding, so the column is told false and stays
    // visible.
    expect(said()).toEqual(['name Invisible false']);
    expect(view.isColumnHiddenByRules(view.dataRow()!, 'name')).toBe(false);
    expect(warn).toHaveBeenCalledExactlyOnceWith(
      expect.stringMatching(/^Error in row rule {2}id:\[broken\] expression:/),
    );
  });

  it('evaluates again when a variable changes, also through the record that holds it', () => {
    const { eq } = OxCriteriaBuilder;
    view.rules.set(rules.rule([eq('{$user.role}', 'admin')], [rules.disableAction(['name'])]));
    expect(said()).toEqual(['name Disabled false']);
    // The rule names user.role while the variable that changes is user, so replacing the record
    // must trigger it. The comparison ignores case: 'Admin' meets 'admin'.
    model.variables.set('user', { role: 'Admin' });
    expect(said()).toEqual(['name Disabled true']);
  });

  it('writes values while a rule holds, and hides pages by either result', () => {
    const pages = model.add('sysPages', [{ pageId: 'p1', hide: false }]);
    const other = model.add('Other', [{ text: '' }]);
    view.rules.set(
      rules.rule('open', [
        rules.viewValueAction('Orders.name', ['Other.text']),
        rules.hidePageRuleAction('p1'),
      ]),
    );
    expect([other.get('text'), pages.get('hide')]).toEqual(['a', true]);
    view.row = 1;
    // The value action does nothing when the rule ends, so text keeps 'a' and does not become 'b'.
    // The page action follows both results, so the page is shown again.
    expect([other.get('text'), pages.get('hide')]).toEqual(['a', false]);
  });

  it('hides a page, and keeps a rule switched off, until no rule asks for it', () => {
    const pages = model.add('sysPages', [{ pageId: 'p1', hide: false }]);
    const run = vi.fn();
    const actions = () => [rules.hidePageRuleAction('p1'), rules.disableRuleAction('off')];
    view.rules.set(
      rules.rule("name = 'a'", actions()),
      rules.rule('open', actions()),
      rules.rule(true, [rules.userAction(run)], { id: 'off', disabled: true }),
    );
    const other = model.add('Other', [{}]);
    other.rules.set(rules.rule(true, [rules.hidePageRuleAction('p1')]));
    // Ends the second rule only; the first still asks for both effects, so the page stays hidden
    // and the callback has not run.
    view.set('open', false);
    expect([pages.get('hide'), run.mock.calls.length]).toEqual([true, 0]);
    // Now no rule keeps 'off' switched off, so it is enabled and its callback runs once. The page
    // stays hidden because the rule of the other view still asks for it, until that view is
    // removed.
    view.set('name', 'x');
    expect([pages.get('hide'), run.mock.calls.length]).toEqual([true, 1]);
    model.remove(other);
    expect(pages.get('hide')).toBe(false);
  });

  it('frees the controls of a view that goes, and of other views that it locked', () => {
    model.add('Other', [{ text: '' }]);
    view.rules.set(
      rules.rule('open', [rules.disableAction(['name', 'Other.text']), rules.disableRowAction([])]),
    );
    said();
    model.remove(view);
    // The lock on the other view is released too, although that view remains in the model.
    expect(said()).toEqual(['name Disabled false', 'text Disabled false', 'Orders row false']);
    expect(view.getDataRowRuleState().disabledRow).toBe(false);
  });

  it('acts on another view also when that comes later, or anew', () => {
    view.rules.set(rules.rule('open', [rules.disableAction(['Other.text'])]));
    // The second round adds a view of the same name once more, and the rule must reach that new
    // view as well.
    for (const text of ['first', 'second']) {
      const other = model.add('Other', [{ text }]);
      expect(other.getDataRowRuleEvents('Other', 'text').map(describeEvent)).toEqual([
        'text Disabled true',
      ]);
    }
  });

  it('ends when the rules of two views act on each other', () => {
    const other = model.add('Other', [{ open: true }]);
    view.rules.set(rules.rule('open', [rules.disableAction(['Other.open'])]));
    other.rules.set(rules.rule('open', [rules.hideAction(['Orders.name'])]));
    // Reaching this line already shows that the mutual evaluation comes to an end; the result of
    // the other view's rule must still be there.
    expect(view.getDataRowRuleEvents('Orders', 'name').map(describeEvent)).toEqual([
      'name Invisible true',
    ]);
  });

  describe('on list items', () => {
    const visible = (...items: OxBoundItem[]) =>
      TestBed.inject(OxBindingComponentService).getVisibleItems(items);

    it('combines what the item, the data and the rules say', () => {
      const item: OxBoundItem = { oxBinding: 'Orders.name', disabled: false, sequence: 3 };
      // No view called Gone exists here. A key field stays active all the same, while an ordinary
      // item becomes inactive, yet both are still listed.
      const key: OxBoundItem = { oxBinding: 'Gone.name', isKeyField: true };
      const orphan: OxBoundItem = { oxBinding: 'Gone.name' };
      expect(visible(item, key, orphan, { hidden: true })).toEqual([item, key, orphan]);
      expect([item, key, orphan].map(({ inactive }) => inactive)).toEqual([false, false, true]);
      view.rules.set(
        rules.rule('open', [rules.readOnlyAction(['name']), rules.hideAction(['name'])]),
      );
      expect(visible(item)).toEqual([]);
      // The call also writes its findings into the items, even into one it leaves out: readonly
      // comes from the rule and index from sequence.
      expect([item.readonly, item.index]).toEqual([true, 3]);
      // Set by hand and not by a rule, so it must survive when the rule ends; only readonly is
      // taken back.
      item.disabled = true;
      view.row = 1;
      expect(visible(item)).toEqual([item]);
      expect([item.readonly, item.disabled]).toEqual([false, true]);
    });

    it('frees an item whose rule was removed while nobody showed it', () => {
      const item: OxBoundItem = { oxBinding: 'Orders.name' };
      // An id given as undefined does not replace the automatic one, which is why the rule can be
      // removed by its id below.
      view.rules.set(rules.rule(true, [disable(), rules.hideAction(['name'])], { id: undefined }));
      expect(visible(item)).toEqual([]);
      view.rules.remove(view.rules.get()[0].id!);
      // The array is filled from left to right, so visible updates the item before its disabled
      // field is read.
      expect([visible(item), item.disabled]).toEqual([[item], false]);
    });
  });
});
