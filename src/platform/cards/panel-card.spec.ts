/*
 * Checks the panel card through a host component that binds a model and projects a body and an
 * extension, and checks the filling height with plain numbers. Each card test gets a fresh host,
 * may change its model, and draws it with refresh. Later changes need another refresh before the
 * page is read.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEventService } from '@platform/core/event-service';
import { fullViewEvent } from '@platform/views/view/full-view';
import { OxPanelCard } from './panel-card';
import { getFillingHeight } from './panel-card-fill';
import type { OxCardSurroundings } from './panel-card-fill';
import type { OxPanelCardModel } from './panel-card-model';
import { OxPanelCardBodyDirective, OxPanelCardExtension } from './panel-card-templates';

@Component({
  imports: [OxPanelCard, OxPanelCardBodyDirective, OxPanelCardExtension],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (isShown) {
      <ox-panel-card [model]="model" (oxOnStateChange)="states.push($event.model.expanded)">
        <ng-template oxPanelCardBodyDirective>the body</ng-template>
        <ox-panel-card-extension>the rest</ox-panel-card-extension>
      </ox-panel-card>
    }
  `,
})
class HostComponent {
  @ViewChild(OxPanelCard) card!: OxPanelCard;
  isShown = true;
  model: OxPanelCardModel = { id: 'card', title: 'Lines' };
  /**
   * Holds the state as it was at each event, read from the model that the event carries.
   */
  readonly states: (boolean | undefined)[] = [];
}

describe('OxPanelCard', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let element: HTMLElement;

  beforeEach(() => {
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    element = fixture.nativeElement;
  });

  function refresh(): void {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  }

  function clickHeader(): void {
    element.querySelector<HTMLElement>('.ox-panel-card-toggle')?.click();
    refresh();
  }

  it('tells everybody when it is folded or unfolded', () => {
    const told: unknown[] = [];
    TestBed.inject(OxGenericActivityService).registerHandler(
      OxActivityPhase.onActivity,
      (args) => told.push(args),
      undefined,
      OxGenericActivityId.PanelCardStateChange,
    );
    refresh();
    clickHeader();
    clickHeader();
    expect(host.states).toEqual([true, false]);
    expect(told).toEqual([
      { target: 'card', expanded: true },
      { target: 'card', expanded: false },
    ]);
    // Neither the header nor a direct call of expand may change a card whose folding is disabled,
    // so the two events from before stay the only ones.
    host.card.disableExpandCollapse = true;
    refresh();
    clickHeader();
    host.card.expand(true);
    expect(host.states).toHaveLength(2);
  });

  it('creates a lazy body only while it is open', () => {
    // Without this the folded card would have its body drawn from the start, as keepItemContent is
    // true by default.
    host.model.lazyLoadContent = true;
    refresh();
    expect(element.textContent).not.toContain('the body');
    clickHeader();
    expect(element.textContent).toContain('the body');
  });

  it('shows its extension when the user asks for more', () => {
    host.model.expanded = true;
    refresh();
    const button = element.querySelector<HTMLElement>('footer button')!;
    expect(button.textContent!.trim()).toBe('Show More');
    expect(element.textContent).not.toContain('the rest');
    button.click();
    refresh();
    // The element found before the click is read again, so the button has to change its text in
    // place instead of being replaced.
    expect(button.textContent!.trim()).toBe('Show Less');
    expect(element.textContent).toContain('the rest');
  });

  it('covers the view and puts everything back, also when it goes away', () => {
    const covered: boolean[] = [];
    // Every event carries the same model, so its fullView is turned into a boolean at once.
    TestBed.inject(OxEventService)
      .on<OxPanelCardModel>(fullViewEvent)
      .subscribe((card) => covered.push(!!card.fullView));
    host.model.enableFullView = true;
    // Set to true beforehand, so that putting it back can be told from simply switching folding on
    // again.
    host.model.disableExpandCollapse = true;
    refresh();
    const [tool] = host.model.actionData!;
    const use = () => tool.onAction!({}, tool);
    use();
    expect(tool.caption).toBe('Restore');
    use();
    expect(tool.caption).toBe('Expand To View');
    expect(host.model.disableExpandCollapse).toBe(true);
    use();
    // The card goes while it covers the view, which has to give the last false in covered.
    host.isShown = false;
    refresh();
    expect(covered).toEqual([true, false, true, false]);
    host.isShown = true;
    refresh();
    // Both cards used the same model, which still has to hold one tool.
    expect(host.model.actionData).toHaveLength(1);
  });
});

describe('getFillingHeight', () => {
  const page: OxCardSurroundings = {
    header: { y: 100, height: 50 },
    footerHeight: 20,
    pageHeight: 800,
    bottomInset: 10,
    nestedCount: 1,
  };

  it.each([
    ['the page', {}, 615],
    ['the page, inside other cards', { nestedCount: 3 }, 590],
    ['a slide-out panel', { panel: { y: 60, height: 700 } }, 578],
    ['a container with a height of its own', { containerHeight: 300 }, 230],
  ])('fills %s', (_place, surroundings, height) => {
    // Each row replaces only the parts of page that it names. With containerHeight, 230 is what
    // the container's 300 leave after the header's 50 and the footer's 20.
    expect(getFillingHeight({ ...page, ...surroundings })).toBe(height);
  });
});
