/*
 * Draws a radio group bound to the kind column of a data view and checks both directions: a click
 * writes the item's code to the record, and the record's value decides which radio is checked. The
 * helpers read the state from the inputs on the page, not from the component.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import type { OxDataView } from '@platform/data/views/data-view';
import { settle, showControls } from '../../../testing/control-page';
import { OxRadioButton } from './radio-button';

@Component({
  imports: [OxRadioButton],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `<ox-radio-button #group oxbinding="task.kind" [data]="kinds" valueField="code" />`,
})
class HostComponent {
  @ViewChild('group') group!: OxRadioButton;
  kinds = [
    { code: 1, label: 'One' },
    { code: 2, label: 'Two' },
    { code: 3, label: 'Three', disabled: true },
  ];
}

describe('OxRadioButton', () => {
  let fixture: ComponentFixture<HostComponent>;
  let view: OxDataView;

  beforeEach(async () => {
    // The second record holds the text "1", which is not the number 1 of the first item's code.
    ({ fixture, view } = await showControls(HostComponent, 'task', [{ kind: 1 }, { kind: '1' }]));
  });

  afterEach(() => vi.useRealTimers());

  function radios(): HTMLInputElement[] {
    return Array.from(fixture.nativeElement.querySelectorAll('input'));
  }

  function chosen(): number {
    return radios().findIndex((radio) => radio.checked);
  }

  it('writes the chosen value, and shows the former one when it is refused', async () => {
    expect(chosen()).toBe(0);
    radios()[1]!.click();
    await settle(fixture);
    expect(view.get('kind')).toBe(2);

    view.table.onColumnChanging(() => false);
    // The browser checks the clicked radio by itself, so after a refusal the group has to put the
    // mark back on the second one.
    radios()[0]!.click();
    await settle(fixture);
    expect(view.get('kind')).toBe(2);
    expect(chosen()).toBe(1);
  });

  it('checks only what is the very same value, and disables what cannot be chosen', async () => {
    view.row = 1;
    await settle(fixture);
    expect(chosen()).toBe(-1);
    expect(radios().map((radio) => radio.disabled)).toEqual([false, false, true]);
    fixture.componentInstance.group.readonly = true;
    fixture.detectChanges();
    expect(radios().every((radio) => radio.disabled)).toBe(true);
  });
});
