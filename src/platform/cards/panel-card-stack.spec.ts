/*
 * Runs a card stack inside a host component and checks which contents exist, which one is in sight
 * and which events are reported. Cards are made from a small component registered under the id
 * `card`, whose text carries the card's id so that it can be recognised in the page. Time is
 * faked, so refresh must follow each change to draw it and to run what was put off. Most tests
 * call start, act through press or the stack's own methods, and compare contents().
 */
import { ChangeDetectionStrategy, Component, Input, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxComponentFactoryService } from '@platform/components/factories/component-factory-service';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxPanelCard } from './panel-card';
import type { OxPanelCardModel } from './panel-card-model';
import { OxPanelCardStack } from './panel-card-stack';
import type { OxPanelCardStackModel, OxStackPanelItem } from './panel-card-stack-model';
import { OxPanelCardBodyDirective } from './panel-card-templates';

/**
 * Stands in each stacked card; contents() relies on the word "content" before the id.
 */
@Component({
  imports: [OxPanelCard, OxPanelCardBodyDirective],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-panel-card [model]="model">
      <ng-template oxPanelCardBodyDirective>content {{ model.id }}</ng-template>
    </ox-panel-card>
  `,
})
class CardComponent {
  @Input() model: OxPanelCardModel = {};
}

@Component({
  imports: [OxPanelCardStack],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (isShown) {
      <ox-panel-card-stack
        [model]="model"
        (oxOnStateChanged)="events.push($event.event)"
        (oxOnCurrentIndexChanged)="events.push($event.event)"
      />
    }
  `,
})
class HostComponent {
  /**
   * Set by the first drawing, and undefined while the stack is hidden.
   */
  @ViewChild(OxPanelCardStack) stack!: OxPanelCardStack;
  isShown = true;
  model: OxPanelCardStackModel = { hideEmptyPanelCardHeaders: true };
  /**
   * Both outputs write to this one list, so it also shows the order in which they fire.
   */
  readonly events: object[] = [];
}

describe('OxPanelCardStack', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let element: HTMLElement;

  beforeEach(() => {
    // Comes before the components are created, so that timers they set are fake ones too.
    vi.useFakeTimers();
    TestBed.inject(OxComponentFactoryService).add('card', CardComponent);
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    element = fixture.nativeElement;
  });

  afterEach(() => vi.useRealTimers());

  // Id, name and title differ on purpose in what they serve: contents show "a", focus requests use
  // "page a", and the tab reads "Card a".
  function createCards(...ids: string[]): OxStackPanelItem[] {
    return ids.map((id) => ({
      id,
      name: `page ${id}`,
      title: `Card ${id}`,
      stackedComponent: { controlTypeId: 'card', controlModel: { id } },
    }));
  }

  /** Draws the page, and what follows on the next turns. */
  function refresh(): void {
    // What one turn puts off by up to a millisecond runs at its end and is drawn by the next.
    // Three turns let such steps follow each other.
    for (let turn = 0; turn < 3; turn++) {
      fixture.changeDetectorRef.markForCheck();
      fixture.detectChanges();
      vi.advanceTimersByTime(1);
    }
  }

  function start(...ids: string[]): void {
    host.model.panels = createCards(...ids);
    refresh();
  }

  function press(selector: string, index = 0): void {
    // Puts at least 200 milliseconds of fake time between one click and the next.
    vi.advanceTimersByTime(200);
    element.querySelectorAll<HTMLElement>(selector)[index].click();
    refresh();
  }

  /** The contents that exist; the one in sight is marked. */
  function contents(): string[] {
    // A visible body with the text "content a" becomes "*a", a hidden one "a". A body that does
    // not exist is missing from the list, which is how tests tell hidden from removed.
    return Array.from(element.querySelectorAll<HTMLElement>('.ox-card-body'), (body) =>
      `${body.hidden ? '' : '*'}${body.textContent!.trim()}`.replace('content ', ''),
    );
  }

  function selectedTab(): string | undefined {
    return element.querySelector('[aria-selected="true"]')?.textContent?.trim();
  }

  // The index is reported before the unfolding. Choosing the second tab only hides the first
  // content, but folding removes both, and unfolding brings back just the current one.
  it('opens its first card, and keeps those that were shown until it is folded', () => {
    start('a', 'b', 'c');
    expect(host.events).toEqual([{ currentIndex: 0, previousIndex: -1 }, { expanded: true }]);
    expect(contents()).toEqual(['*a']);
    press('[role=tab]', 1);
    expect(contents()).toEqual(['a', '*b']);
    // Emptied in place, because the template keeps adding to this same array.
    host.events.length = 0;
    press('.ox-panel-card-toggle');
    expect(contents()).toEqual([]);
    press('.ox-panel-card-toggle');
    expect(contents()).toEqual(['*b']);
    expect(host.events).toEqual([{ expanded: false }, { expanded: true }]);
  });

  // The first round chooses the tab that is already current, which must unfold the stack as well.
  // In the second, "a" is gone because folding removed it.
  it('unfolds with the card whose tab is chosen, the current one included', () => {
    start('a', 'b');
    for (const [index, content] of [
      [0, '*a'],
      [1, '*b'],
    ] as const) {
      press('.ox-panel-card-toggle');
      press('[role=tab]', index);
      expect(contents()).toEqual([content]);
    }
  });

  // Each case ends at index 1 for a different reason. Without the last card, "c", the one before
  // it moves up as current; without "b" in the middle, "c" slides into its place; without "a", the
  // current "c" moves from 2 to 1; and removing "c" behind "b" changes nothing.
  it.each([
    ['the last card', 'c', 'c', ['*b'], 1],
    ['a card in the middle', 'b', 'b', ['*c'], 1],
    ['a card before the current one', 'c', 'a', ['*c'], 1],
    ['a card behind the current one', 'b', 'c', ['*b'], 1],
  ])('shows the right card once %s is removed', (_case, current, removed, shown, index) => {
    start('a', 'b', 'c');
    host.stack.setActivePanel(current);
    refresh();
    host.stack.removePanelItemById(removed);
    refresh();
    // Cards shown earlier may still exist out of sight, so only the marked one is compared.
    expect(contents().filter((content) => content.startsWith('*'))).toEqual(shown);
    expect(selectedTab()).toBe(`Card ${shown[0].slice(1)}`);
    expect(host.stack.currentIndex).toBe(index);
  });

  // Removing the last card also takes away the toggle. A new card brings it back, but its content
  // is not created until the user unfolds the stack.
  it('stays folded without cards, and can be unfolded with the next one', () => {
    start('a');
    host.stack.removePanelItemById('a');
    refresh();
    expect(element.querySelector('.ox-panel-card-toggle')).toBeNull();
    host.stack.addPanelItem(createCards('b')[0]);
    refresh();
    expect(contents()).toEqual([]);
    press('.ox-panel-card-toggle');
    expect(contents()).toEqual(['*b']);
  });

  // The first tab is hidden, so the stack opens "b". The request for "c" is followed and leaves
  // "b" in the page out of sight; the one for the hidden "a" must change nothing.
  it('finds a card behind hidden tabs, and leaves hidden ones alone', () => {
    const cards = createCards('a', 'b', 'c');
    cards[0].isItemHidden = () => true;
    host.model.panels = cards;
    refresh();
    expect(contents()).toEqual(['*b']);
    // The `id` of the request is matched with a card's name, not with its own id.
    const request = (id: string) => {
      TestBed.inject(OxEventService).broadcast(OxEvents.OxSetFocus, { id });
      refresh();
    };
    request('page c');
    request('page a');
    expect(contents()).toEqual(['b', '*c']);
  });

  it('hides the header of a card only while that is empty', () => {
    const cards = createCards('a', 'b');
    const model: OxPanelCardModel = { id: 'b', actionData: [{ id: 'print' }] };
    // Gives the component by type instead of by id, with a model that the test keeps hold of.
    cards[1].stackedComponent = { component: CardComponent, componentModel: model };
    host.model.panels = cards;
    refresh();
    press('[role=tab]', 1);
    // The element's id holds the card's place in the stack, "0" or "1", not the id "a" or "b".
    const isHidden = (id: string) =>
      element.querySelector(`#ox-stacked-panel-item-${id} .ox-panel-card-header-hidden`) !== null;
    expect([isHidden('0'), isHidden('1')]).toEqual([true, false]);
    // The stack writes to the very model it was given, not to a copy.
    expect(model.expanded).toBe(true);
  });

  // The model outlives the stack. On leaving, the stack marks all contents as not existing but
  // keeps the current index, so the new one opens only "b".
  it('shows its cards again after it was hidden', () => {
    start('a', 'b');
    press('[role=tab]', 1);
    host.isShown = false;
    refresh();
    expect(host.model.panels!.map(({ opened }) => opened)).toEqual([false, false]);
    host.isShown = true;
    refresh();
    expect(contents()).toEqual(['*b']);
  });

  // The titles have 0, 11, 14 and 23 characters. No title gives no extra class, 11 characters need
  // no size class, 14 get the middle one and 23 the large one.
  it.each([
    ['', 'ox-panel-card-stack'],
    ['Work Orders', 'ox-panel-card-stack ox-has-title'],
    ['Work Orders 26', 'ox-panel-card-stack ox-has-title stack-title-md'],
    ['Outstanding Work Orders', 'ox-panel-card-stack ox-has-title stack-title-lg'],
  ])('leaves room for the title "%s"', (title, classes) => {
    host.model.title = title;
    start('a');
    const { className } = element.querySelector('.ox-panel-card-stack')!;
    // Compares the whole class text, so an additional class fails as well as a missing one.
    expect(className).toBe(`ox-component-top-element ${classes}`);
  });
});
