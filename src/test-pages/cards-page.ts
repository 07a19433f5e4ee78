/*
 * Puts a stack of cards on a screen beside a calendar with a bound date range, and writes the
 * stack's events to a visible log. The cards are plain descriptions made by describeCard; the
 * stack turns each into a TestStackedCard, found either by class or by a registered id. The
 * calendar and the text under it meet only in the data view named holiday, so a range picked in
 * the one shows up in the other.
 */
import { ChangeDetectionStrategy, Component, Input, ViewChild, inject } from '@angular/core';
import { OxPanelCard } from '@platform/cards/panel-card';
import type { OxPanelCardModel } from '@platform/cards/panel-card-model';
import { OxPanelCardStack } from '@platform/cards/panel-card-stack';
import type { OxStackPanelItem } from '@platform/cards/panel-card-stack-model';
import { OxPanelCardBodyDirective } from '@platform/cards/panel-card-templates';
import { OxComponentFactoryService } from '@platform/components/factories/component-factory-service';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxMultiViewCalendar } from '@platform/extras/multi-view-calendar/multi-view-calendar';
import type { OxMultiViewCalendarModel } from '@platform/extras/multi-view-calendar/multi-view-calendar';
import { OxView } from '@platform/views/view/view';

/** A card as applications stack it. */
@Component({
  selector: 'app-test-stacked-card',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxPanelCard, OxPanelCardBodyDirective, OxTextBox],
  template: `
    <ox-panel-card [model]="model">
      <ng-template oxPanelCardBodyDirective>
        <ox-text-box [labelText]="label" />
      </ng-template>
    </ox-panel-card>
  `,
})
class TestStackedCard {
  @Input() model: OxPanelCardModel = {};

  /**
   * The cast is unchecked: it relies on describeCard, which puts a string into userData.
   */
  protected get label(): string {
    return this.model.userData as string;
  }
}

/** Shows several cards in the place of one, and a calendar whose range belongs to a record. */
@Component({
  selector: 'app-test-cards-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxMultiViewCalendar, OxPanelCardStack, OxView],
  template: `
    <ox-view [model]="{ title: 'Cards', showMenuButton: true }">
      <ox-panel-card-stack
        [model]="stack"
        (oxOnStateChanged)="log($event.event.expanded ? 'open' : 'folded')"
        (oxOnCurrentIndexChanged)="log('card ' + $event.event.currentIndex)"
      />
      <p>
        <button type="button" (click)="add()">Add card</button>
        <button type="button" (click)="remove()">Remove card</button>
      </p>
      <ox-multi-view-calendar [model]="holiday" />
      <p data-testid="holiday">{{ describeHoliday() }}</p>
      <output data-testid="log">{{ entries.join(', ') }}</output>
    </ox-view>
  `,
})
export class TestCardsPage {
  @ViewChild(OxPanelCardStack) private readonly stackComponent!: OxPanelCardStack;
  protected readonly entries: string[] = [];
  /**
   * Held as one object for the life of the page, since add() reads the length of its panels again
   * later.
   */
  protected readonly stack = {
    title: 'Work Orders',
    hideEmptyPanelCardHeaders: true,
    panels: ['Details', 'Lines', 'Approvals'].map(describeCard),
  };

  /**
   * The three bindings name the data view that is added just below as holiday; renaming it in one
   * place only would part the calendar from its record.
   */
  protected readonly holiday: OxMultiViewCalendarModel = {
    labelText: 'Holiday',
    enableRangeSelection: true,
    oxBinding: 'holiday.day',
    oxBindingRangeStart: 'holiday.from',
    oxBindingRangeEnd: 'holiday.to',
  };
  private readonly holidays = inject(OxDataViewModelService).add('holiday', [
    { from: '2026-07-27', to: '2026-08-07T00:00:00' },
  ]);

  /**
   * Registers the id that describeCard gives to cards at odd positions. The constructor runs
   * before the template is rendered, so the id is known when the stack first needs it.
   */
  constructor() {
    inject(OxComponentFactoryService).add('test-stacked-card', TestStackedCard);
  }

  protected describeHoliday(): string {
    const [from, to] = ['from', 'to'].map((column) => {
      const value = this.holidays.get(column);
      // A Date is shown without its time, such as Mon Jul 27 2026; other values are printed as
      // they are.
      return value instanceof Date ? value.toDateString() : value;
    });
    return `${from} to ${to}${this.holidays.table.isRowModified(0) ? ', changed' : ''}`;
  }

  protected log(entry: string): void {
    this.entries.push(entry);
  }

  protected add(): void {
    // The length serves as the next position: with three panels the new card is More-3, and being
    // odd it is given by its id.
    this.stackComponent.addPanelItem(describeCard('More', this.stack.panels.length));
  }

  protected remove(): void {
    this.stackComponent.removePanelItemById(this.stackComponent.currentPanel?.id ?? '');
  }
}

/** Every other card is given by its id, the rest by their type. */
function describeCard(title: string, index: number): OxStackPanelItem {
  // For 'Lines' at position 1 this yields the id Lines-1, the text 'Lines of the order' and the
  // controlTypeId form; 'Details' at 0 gets the class itself.
  const model = { userData: `${title} of the order` };
  return {
    id: `${title}-${index}`,
    name: title,
    title,
    stackedComponent:
      index % 2
        ? { controlTypeId: 'test-stacked-card', controlModel: model }
        : { component: TestStackedCard, componentModel: model },
  };
}
