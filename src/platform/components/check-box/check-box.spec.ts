/*
 * Tests the check box inside a host page that binds it through forms, through columns of a data
 * view, and through both at once. Each test taps the real input element or changes a bound value,
 * lets the page settle, and then compares the drawn state with what the form or the column holds.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { FormsModule } from '@angular/forms';
import { NEVER } from 'rxjs';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { OxCheckBox } from './check-box';

@Component({
  imports: [FormsModule, OxCheckBox],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-check-box #plain [(ngModel)]="plainValue" (oxOnValueChange)="seen.push(plainValue)" />
    <ox-check-box #three [threeState]="true" [(ngModel)]="threeValue" />
    <ox-check-box #chosen trueValue="Y" [(ngModel)]="chosenValue" />
    <ox-check-box #bound trueValue="Y" oxbinding="task.done" />
    <ox-check-box [threeState]="true" oxbinding="task.approved" [(ngModel)]="approved" />
  `,
})
class HostComponent {
  @ViewChild('plain') plain!: OxCheckBox;
  @ViewChild('three') three!: OxCheckBox;
  @ViewChild('chosen') chosen!: OxCheckBox;
  @ViewChild('bound') bound!: OxCheckBox;
  /**
   * Starts as null, which a box with two states shows as unchecked.
   */
  plainValue: unknown = null;
  threeValue: unknown = false;
  chosenValue: unknown = 'Y';
  approved?: boolean | null;
  seen: unknown[] = [];
}

describe('OxCheckBox', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;

  beforeEach(async () => {
    // The first record is the current one at the start, so the bound box begins with 'Y' and is
    // checked.
    ({ fixture, host, view } = await showControls(HostComponent, 'task', [
      { done: 'Y', approved: null },
      { done: 'N', approved: null },
    ]));
  });

  afterEach(() => vi.useRealTimers());

  // Reads the drawn input and not the component, with the indeterminate flag first, since it hides
  // whatever `checked` says.
  function stateOf(box: OxCheckBox): boolean | 'undecided' {
    const input = box.inputCheckbox!.nativeElement;
    return input.indeterminate ? 'undecided' : input.checked;
  }

  async function tap(box: OxCheckBox): Promise<void> {
    box.inputCheckbox!.nativeElement.click();
    await settle(fixture);
  }

  it('has given the new value to its form when it raises the change', async () => {
    expect(stateOf(host.plain)).toBe(false);
    await tap(host.plain);
    await tap(host.plain);
    // The handler pushes the host's field, not the event's value. If the event came before the
    // form update, the list would be [null, true].
    expect(host.seen).toEqual([true, false]);
  });

  it('goes through three states', async () => {
    // The fourth tap shows that the cycle closes: from false through null and true back to false,
    // then null again.
    const steps = [];
    for (let step = 0; step < 4; step++) {
      await tap(host.three);
      steps.push([host.threeValue, stateOf(host.three)]);
    }
    expect(steps).toEqual([
      [null, 'undecided'],
      [true, true],
      [false, false],
      [null, 'undecided'],
    ]);
    // A value that is neither true nor false counts as undecided in a box with three states.
    host.threeValue = 'yes';
    await settle(fixture);
    expect(stateOf(host.three)).toBe('undecided');
  });

  it('gives the form its true value or the negation', async () => {
    expect(stateOf(host.chosen)).toBe(true);
    await tap(host.chosen);
    // Only a true value is configured, so unchecking gives plain false, and checking again gives
    // 'Y'.
    expect(host.chosenValue).toBe(false);
    await tap(host.chosen);
    expect(host.chosenValue).toBe('Y');
  });

  it('writes its true value to the column and shows a refused tap as undone', async () => {
    // The second record holds 'N', which must show as unchecked although it is a non-empty string.
    view.row = 1;
    await settle(fixture);
    expect(stateOf(host.bound)).toBe(false);
    await tap(host.bound);
    expect(view.get('done')).toBe('Y');
    // From here on the table refuses each change, so the tap that unchecks the box has to be taken
    // back on screen, too.
    view.table.onColumnChanging(() => false);
    await tap(host.bound);
    expect(view.get('done')).toBe('Y');
    expect(stateOf(host.bound)).toBe(true);
  });

  it('stays as it was tapped while an earlier action takes its time', async () => {
    const dataModel = TestBed.inject(OxDataViewModelService);
    // An action that never completes keeps the tap's own change waiting: the box already shows
    // unchecked while the column still holds 'Y'.
    dataModel.runUIChangeEvent({ eventType: 'earlier action' }, () => NEVER);
    await tap(host.bound);
    expect([stateOf(host.bound), view.get('done')]).toEqual([false, 'Y']);
  });

  it('writes the decision that the form takes for an undecided box', async () => {
    // The field was never assigned in the host, so this null has come from the column through the
    // control into the form.
    expect(host.approved).toBe(null);
    host.approved = true;
    await settle(fixture);
    expect(view.get('approved')).toBe(true);
  });
});
