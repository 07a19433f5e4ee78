/*
 * Checks that the directive emits one event for a burst of changes and none once its control is
 * destroyed. The test fires `oxOnValueChange` on the text box and moves fake timers, so no real
 * time passes.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { showControls } from '../../../testing/control-page';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxAfterValueChangedDirective } from './after-value-changed';

@Component({
  imports: [OxAfterValueChangedDirective, OxTextBox],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<ox-text-box (oxAfterValueChanged)="heard.push($event)" />',
})
class HostComponent {
  @ViewChild(OxTextBox) box!: OxTextBox;
  readonly heard: OxComponentEventArgs[] = [];
}

it('tells the last of a burst of changes, unless the control has gone', async () => {
  const { fixture, host } = await showControls(HostComponent, 'orders', []);
  const heard = () => host.heard.map(({ event }) => event);
  for (const value of [1, 2, 3]) {
    host.box.oxEventHandler('oxOnValueChange', value);
    // One short of the 500 that the directive waits, so the next change starts the wait anew and
    // only 3 remains.
    vi.advanceTimersByTime(499);
  }
  expect(heard()).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(heard()).toEqual([3]);
  host.box.oxEventHandler('oxOnValueChange', 4);
  fixture.destroy();
  vi.advanceTimersByTime(500);
  expect(heard()).toEqual([3]);
  vi.useRealTimers();
});
