/*
 * Tests the splitter in a host page, then the size arithmetic on its own. The host mixes a pane
 * from the model with two from elements, and logs events from the splitter and from the last pane,
 * so the log shows which way each event took.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { isFiller, panesToResize, toPixels, toSize } from './pane-sizes';
import { OxSplitter } from './splitter';
import type { OxSplitterPaneModel } from './splitter-model';
import { OxSplitterPane } from './splitter-pane';

@Component({
  imports: [OxSplitter, OxSplitterPane],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-splitter [panes]="[{ template: first }]" (oxOnEvent)="log($event.eventId, $event.event)">
      <ox-splitter-pane [hidden]="isHidden" [collapsible]="true">late</ox-splitter-pane>
      <ox-splitter-pane [collapsible]="true" (oxOnCollapsedChange)="log('last', $event)">
        last
      </ox-splitter-pane>
    </ox-splitter>
    <ng-template #first>first</ng-template>
  `,
})
class HostComponent {
  isHidden = true;
  readonly events: unknown[] = [];

  /**
   * Both sources hand over an object with the event and the pane's model, so one method serves
   * them.
   */
  log(name: string, { event, model }: { event: unknown; model: OxSplitterPaneModel }): void {
    this.events.push([name, event, model.collapsed]);
  }
}

describe('OxSplitter', () => {
  it('shows panes of both sources, and tells of them where somebody listens', () => {
    const fixture = TestBed.createComponent(HostComponent);
    const host: HTMLElement = fixture.nativeElement;
    const panes = () =>
      Array.from(host.querySelectorAll<HTMLElement>('.ox-splitter-pane'))
        .filter(({ style }) => style.display !== 'none')
        .map(({ textContent }) => textContent.trim());
    const pressBar = (index: number) => {
      host.querySelectorAll<HTMLElement>('ox-split-bar')[index].click();
      fixture.detectChanges();
    };
    fixture.detectChanges();
    expect(panes()).toEqual(['first', 'last']);
    // The text would include that of an undisplayed pane, so this proves that the content was not
    // created yet.
    expect(host.textContent).not.toContain('late');
    fixture.componentInstance.isHidden = false;
    fixture.detectChanges();
    expect(panes()).toEqual(['first', 'late', 'last']);

    pressBar(0);
    expect(panes()).toEqual(['first', 'last']);
    pressBar(0);
    // With the middle pane hidden, the first bar stands between "first" and "last". Only "last" is
    // collapsible there, so the next press closes that one.
    fixture.componentInstance.isHidden = true;
    fixture.detectChanges();
    pressBar(0);
    expect(panes()).toEqual(['first']);
    // Nobody listens on the middle pane, so its two events reach the splitter; the third goes to
    // the listener on "last" alone.
    expect(fixture.componentInstance.events).toEqual([
      ['oxOnCollapsedChange', true, true],
      ['oxOnCollapsedChange', false, false],
      ['last', true, true],
    ]);
  });
});

describe('pane sizes', () => {
  it.each([
    ['55%', 550, '55%'],
    ['55%', 333.333, '33.33%'],
    ['200px', 240.4, '240px'],
    [undefined, 250, '25%'],
  ])('writes a size that was %s and comes to %d pixels as %s', (former, pixels, expected) => {
    expect(toSize(pixels, 1000, former)).toBe(expected);
    // A precision of -1 allows a difference below 5 pixels, enough for rounding: 240.4 becomes
    // 240px.
    expect(toPixels(expected, 1000)).toBeCloseTo(pixels, -1);
  });

  // The bar stands between the first two; a "-" is a pane without a size.
  it.each([
    ['-,55%', 'b', 'a'],
    ['55%,-', 'a', 'b'],
    ['-,-', 'a', 'b'],
    ['-,-,-', 'ab', 'c'],
    ['-,-,200px', 'a', 'b'],
    ['30%,30%,30%', 'ab', 'c'],
  ])('among %s resizes %s, and %s takes what is left', (sizes, resized, filler) => {
    const panes = sizes.split(',').map((size, index) => ({
      name: 'abc'[index],
      size: size === '-' ? undefined : size,
    }));
    // The function filters the objects it is given, so the names are still there.
    const changed = panesToResize(panes.slice(0, 2), panes) as typeof panes;
    expect(changed.map(({ name }) => name).join('')).toBe(resized);
    // Takes the step a drag would take. For "-,-,200px" only "a" gets a size, which leaves "b" as
    // the one without.
    changed.forEach((pane) => (pane.size = '20%'));
    const fillers = panes.filter((pane) => isFiller(pane, panes));
    expect(fillers.map(({ name }) => name).join('')).toBe(filler);
  });
});
