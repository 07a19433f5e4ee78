/*
 * Runs the strip inside a small host that mixes data tabs with one `ox-tab-strip-tab` element and
 * keeps what the strip's events report. The tests press, drop and change tabs, refresh the view,
 * and then compare the drawn titles, the flags on the tab objects and the recorded events.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { of } from 'rxjs';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { pressKey } from '../../../testing/keys-and-inputs';
import { OxTabStrip } from './tab-strip';
import type { OxTabStripItem } from './tab-strip-model';
import { OxTabStripTab } from './tab-strip-tab';

@Component({
  imports: [OxTabStrip, OxTabStripTab],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-tab-strip
      [data]="data"
      [dragDisabled]="false"
      (oxOnTabSelect)="selected.push($event.event.index + $event.event.title)"
      (oxOnItemMoved)="moved = $event.event"
    >
      <ox-tab-strip-tab title="Last"><p>last content</p></ox-tab-strip-tab>
    </ox-tab-strip>
  `,
})
class HostComponent {
  @ViewChild(OxTabStrip) strip!: OxTabStrip;
  /**
   * The hidden tab makes places differ: b is at 2 in this list, but at 1 among the drawn tabs.
   */
  data: OxTabStripItem[] = [{ title: 'a' }, { title: 'gone', hidden: true }, { title: 'b' }];
  readonly selected: string[] = [];
  moved: any;
}

describe('OxTabStrip', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    refresh();
  });

  function refresh(): void {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  }

  // Asks the page anew at each call, because tabs change their order and their attributes between
  // checks.
  const tabs = (): HTMLElement[] =>
    Array.from(fixture.nativeElement.querySelectorAll('[role=tab]'));
  const titles = () => tabs().map((tab) => tab.textContent!.trim());
  // Undefined when no tab is selected, as the place is then -1.
  const selectedTitle = () =>
    titles()[tabs().findIndex((tab) => tab.getAttribute('aria-selected') === 'true')];

  function click(title: string): void {
    tabs()[titles().indexOf(title)].click();
    refresh();
  }

  it('shows one tab at a time and counts only those that are drawn', () => {
    expect(titles()).toEqual(['a', 'b', 'Last']);
    expect(selectedTitle()).toBe('a');
    click('Last');
    expect(fixture.nativeElement.textContent).toContain('last content');
    click('b');
    expect(fixture.nativeElement.textContent).not.toContain('last content');
    expect(host.selected).toEqual(['2Last', '1b']);
    // The owner selects by writing the flag; the strip then has to clear the flag of b itself.
    host.data[0].selected = true;
    refresh();
    expect(selectedTitle()).toBe('a');
    expect(host.data[2].selected).toBe(false);
  });

  it('selects the next tab by key', () => {
    // Elements take the focus only while they are in the document.
    document.body.append(fixture.nativeElement);
    tabs()[0].focus();
    // Each key starts from the tab that the one before it selected, so the first two rows go round
    // both ends.
    for (const [key, title] of [
      ['ArrowLeft', 'Last'],
      ['ArrowRight', 'a'],
      ['End', 'Last'],
      ['Home', 'a'],
    ]) {
      pressKey(key);
      expect(selectedTitle()).toBe(title);
      expect(document.activeElement!.textContent!.trim()).toBe(title);
    }
  });

  it('goes to the page of a tab, or back to the earlier tab when that is refused', async () => {
    const dataModel = TestBed.inject(OxDataViewModelService);
    dataModel.add('sysPages', [{ pageId: 'b', oxBinding: 'orders.id' }]);
    dataModel.add('orders', [{ id: 1 }]);
    // The callback reads this at each call, so one handler refuses the first press and allows the
    // second.
    let isAllowed = false;
    dataModel.onViewChanging(() => of(isAllowed));
    click('b');
    expect(selectedTitle()).toBe('a');
    expect(host.selected).toEqual([]);
    isAllowed = true;
    await new Promise((resolve) => setTimeout(resolve, 60));
    click('b');
    expect(selectedTitle()).toBe('b');
    expect(host.selected).toEqual(['1b']);
    expect(dataModel.currentBinding?.view).toBe('orders');
  });

  it('moves tabs and takes the moves back', () => {
    const [first, , third] = host.data;
    // Without `changedTouches` in the event, the strip takes the target from `oxDropData`. The
    // object id says which strip the dragged tab came from, by default this one.
    const drop = (item: OxTabStripItem, target: OxTabStripItem, objectId = host.strip.objectId) =>
      host.strip['onDropItem']({
        eventId: 'oxOnDropItem',
        model: { oxDropData: { item: target, objectId: host.strip.objectId } },
        event: { dragData: { item, objectId } },
      });
    drop(third, first, 'another strip');
    expect(host.moved).toBeUndefined();
    drop(third, first);
    refresh();
    expect(titles()).toEqual(['b', 'a', 'Last']);
    // Places count drawn tabs only: b moves from 1 to 0, although it is third in the data.
    expect(host.moved).toMatchObject({ sourceIndex: 1, targetIndex: 0 });
    expect(host.strip.displayActions).toBe(true);
    host.strip.reinstateOrder(true);
    refresh();
    expect(titles()).toEqual(['a', 'b', 'Last']);
    expect(third.originalTabIndex).toBeUndefined();
  });
});
