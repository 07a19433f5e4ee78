/*
 * Checks where a text ends up that was typed into a bound control but not yet taken when the view,
 * the record or the control changes. Before a test runs, five controls on the record with id 1
 * receive a text and no blur. The test then makes its change, lets the page settle and compares
 * the rows of the view, often also the shown texts before and after leaving the controls. A text
 * must reach the record it was typed for or none at all, and never the record with id 2.
 */
import { ChangeDetectionStrategy, Component, QueryList, ViewChildren } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OxValueComponent } from '@platform/components/base/value-component';
import { OxMultiSelect } from '@platform/components/multi-select/multi-select';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../testing/control-page';
import { inputOf } from '../../testing/keys-and-inputs';
import { OxComboBox } from './combo-box/combo-box';
import { OxDatePicker } from './date-picker/date-picker';
import { OxNumericBox } from './numeric-box/numeric-box';

@Component({
  imports: [OxComboBox, OxDatePicker, OxMultiSelect, OxNumericBox, OxTextBox],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-text-box #control oxbinding="orders.note" />
    <ox-numeric-box #control oxbinding="orders.count" />
    <ox-combo-box #control oxbinding="orders.state" [data]="['Open', 'Closed']" />
    <ox-date-picker #control oxbinding="orders.day" />
    <ox-multi-select #control oxbinding="orders.tags" [data]="['Red', 'Blue']" />
  `,
})
class HostComponent {
  @ViewChildren('control') controls!: QueryList<OxValueComponent>;
}

describe('a text that is being typed when the view changes', () => {
  // In the order of the controls in the template, since `beforeEach` pairs them by index. The
  // fourth text is the fifth of March, which `day` gives as month 2 because months count from 0.
  const typed = ['Rush', '12', 'Closed', '3/5/2026', 'Red'];
  const nothing = typed.map(() => '');
  const day = new Date(2026, 2, 5);
  const entered = { note: 'Rush', count: 12, state: 'Closed', day, tags: 'Red' };
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    ({ fixture, host, view } = await showControls(HostComponent, 'orders', [{ id: 1 }, { id: 2 }]));
    host.controls.forEach((control, index) => {
      const input = inputOf(control);
      input.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
      input.value = typed[index];
      // No blur follows, so the texts are still being typed when a test begins.
      input.dispatchEvent(new InputEvent('input', { inputType: 'insertText', bubbles: true }));
    });
    fixture.detectChanges();
  });

  afterEach(() => vi.useRealTimers());

  const shownTexts = () => host.controls.map((control) => inputOf(control).value);

  // Events sent by script don't bring each other about, so both ways of noticing that the focus
  // has gone are served: `blur`, which doesn't bubble, and `focusout`, which does.
  async function leaveControls(): Promise<void> {
    await settle(fixture);
    for (const control of host.controls) {
      const input = inputOf(control);
      input.dispatchEvent(new FocusEvent('blur'));
      input.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
    }
    await settle(fixture);
  }

  it.each(['free', 'locked'])('goes where it belongs when the next record is %s', async (state) => {
    // The rule is set in both cases; for "free" it names no column, for "locked" all five of
    // `entered`.
    const columns = state === 'locked' ? Object.keys(entered) : [];
    const { rule, readOnlyAction } = OxRowRuleFactory;
    view.rules.set(rule('id = 2', [readOnlyAction(columns)]));
    view.setRow(1);
    await settle(fixture);
    expect(shownTexts()).toEqual(nothing);
    await leaveControls();
    // The emptied inputs were left on the second record, which must still hold nothing but its id.
    expect(view.data).toEqual([{ id: 1, ...entered }, { id: 2 }]);
  });

  // The functions read `fixture` when they run, as it isn't set yet while this table is built. The
  // first turns "orders.note" into "orders.note2".
  it.each<[string, (control: OxValueComponent) => void]>([
    ['are bound to other columns', ({ model }) => (model.oxBinding += '2')],
    ['have gone', () => fixture.destroy()],
  ])('goes where it belongs also when the controls %s', async (_case, change) => {
    // Stands for an action that is still running. It answers after the controls have changed, so
    // the texts must arrive without the controls they came from.
    const earlier = new Subject<boolean>();
    const dataModel = TestBed.inject(OxDataViewModelService);
    dataModel.runUIChangeEvent({ eventType: 'earlier action' }, () => earlier);
    host.controls.forEach(change);
    await settle(fixture);
    earlier.next(true);
    await settle(fixture);
    expect(view.data).toEqual([{ id: 1, ...entered }, { id: 2 }]);
  });

  it.each([
    ['deleted', () => view.deleteRow(0)],
    ['gone with a reload', () => view.load([{ id: 2 }])],
  ])('goes nowhere when that record is %s', async (_case, change) => {
    change();
    await settle(fixture);
    expect(shownTexts()).toEqual(nothing);
    await leaveControls();
    expect(view.data).toEqual([{ id: 2 }]);
  });

  it('is dropped by a rule that locks its record, but not by a pause', async () => {
    const lists = () => document.querySelectorAll('.ox-combobox-popup, .ox-date-popup').length;
    const [, , , picker] = host.controls as unknown as OxDatePicker[];
    // The pause: disabling and enabling the controls again must leave all five texts in place.
    host.controls.forEach((control) => (control.disabled = true));
    await settle(fixture);
    host.controls.forEach((control) => (control.disabled = false));
    await settle(fixture);
    expect(shownTexts()).toEqual(typed);
    // Opens a popup so that the rule below has one to close as well as texts to drop.
    picker.datePickerToggle(true);
    expect(lists()).toBe(1);

    const { rule, disableRowAction } = OxRowRuleFactory;
    view.rules.set(rule('id = 1', [disableRowAction()]));
    await settle(fixture);
    expect([lists(), ...shownTexts()]).toEqual([0, ...nothing]);
    await leaveControls();
    expect(view.data).toEqual([{ id: 1 }, { id: 2 }]);
  });

  it('gives way to the stored value in a locked record also when it was refused', async () => {
    const [, , , picker] = host.controls as unknown as OxDatePicker[];
    // This date is refused: leaving the control keeps it in the input and writes nothing to the
    // column. Locking the column must then bring back the stored value, which is empty.
    inputOf(picker).value = '3/5/1850';
    await leaveControls();
    expect([inputOf(picker).value, view.get('day')]).toEqual(['3/5/1850', undefined]);
    const { rule, readOnlyAction } = OxRowRuleFactory;
    view.rules.set(rule('id = 1', [readOnlyAction(['day'])]));
    await settle(fixture);
    expect(inputOf(picker).value).toBe('');
  });

  it('stays when the same record was only replaced', async () => {
    // The id stays 1, so the typed texts still belong to this row and join its new `code`.
    view.replaceRow(0, { id: 1, code: 'A' });
    await settle(fixture);
    expect(shownTexts()).toEqual(typed);
    await leaveControls();
    expect(view.data).toEqual([{ id: 1, code: 'A', ...entered }, { id: 2 }]);
  });
});
