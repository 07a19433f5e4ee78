/*
 * Generates appointments, keeps them as rows of a data view, and binds a scheduler to that view.
 * The scheduler's events come back to the page, which finds the row by its Id and adds, replaces
 * or deletes it. The query decides the number of rows, the grouping and the hours in sight, and is
 * read once at creation.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { addDays, addHours, startOfWeek } from 'date-fns';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type {
  OxSchedulerEvent,
  OxSchedulerModel,
} from '@platform/extras/scheduler/scheduler-model';
import { OxScheduler } from '@platform/extras/scheduler/scheduler';

const titles = ['Delivery', 'Budget with the long list of all open orders', 'Interview', 'Audit'];

const rooms = [
  { id: 1, name: 'Library', color: 'seagreen' },
  { id: 2, name: 'Workshop', color: 'chocolate' },
];

/** Appointments from the present week on, three a day. */
function createAppointments(count: number): OxDataRow[] {
  // Weeks start on Monday here, so on a Sunday the appointments begin six days earlier.
  const monday = startOfWeek(new Date(), { weekStartsOn: 1 });
  return Array.from({ length: count }, (_, place) => {
    // Places 0, 1 and 2 fall on Monday at 9, 11 and 13 o'clock, place 3 on Tuesday at 9. Weekends
    // aren't skipped.
    const start = addHours(addDays(monday, Math.floor(place / 3)), 9 + 2 * (place % 3));
    const Title = titles[place % titles.length];
    const roomId = rooms[place % rooms.length].id;
    // One appointment is late, the second one with the Id 2, so the rule for late rows has a
    // single match at the start.
    return { Id: place + 1, Title, start, end: addHours(start, 1), roomId, Late: place === 1 };
  });
}

/**
 * Shows the rows of a view in a scheduler, and writes there what users change. At "scheduler?by=room"
 * each room has a row or column of its own. Other addresses have "rows=10000", or "hours=4" in sight.
 */
@Component({
  selector: 'app-test-scheduler-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxScheduler],
  template: `
    <div class="scheduler"><ox-scheduler [model]="appointments" /></div>
    <output>{{ told }}</output>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
      padding: 8px;
    }

    .scheduler {
      flex: 1;
      height: 100%;
      min-height: 0;
    }
  `,
})
export class TestSchedulerPage {
  protected told = '';
  /**
   * Must stand before the view and the scheduler's model, whose initial values read it.
   */
  private readonly params = inject(ActivatedRoute).snapshot.queryParams;
  private readonly view = inject(OxDataViewModelService).add(
    'Appointments',
    createAppointments(Number(this.params['rows'] ?? 15)),
  );
  /**
   * Any non-empty "by" groups by room, whatever its text. Without it the group is undefined, and
   * without "hours" the number of hours is 0.
   */
  protected readonly appointments: OxSchedulerModel = {
    oxBinding: 'Appointments',
    columnBindings: { idColumn: 'Id', titleColumn: 'Title' },
    editable: true,
    enableExportPdf: true,
    resources: [
      {
        name: 'Rooms',
        data: rooms,
        field: 'roomId',
        valueField: 'id',
        textField: 'name',
        colorField: 'color',
      },
    ],
    group: this.params['by'] && { resources: ['Rooms'] },
    numberOfHours: Number(this.params['hours'] ?? 0),
    oxOnDragEnd: (args) => this.write(args),
    oxOnResizeEnd: (args) => this.write(args),
    oxOnSave: (args) => this.write(args),
    oxOnRemove: ({ event: { id } }: OxComponentEventArgs) => {
      // Events know the Id and the view works with positions, so the row is looked up at the time
      // of removal.
      this.view.deleteRow(this.view.findRowIndex((row) => row['Id'] === id));
    },
  };

  constructor() {
    const { Warning } = OxRowRuleStatusAction;
    // Ties a warning on the Title column to rows whose Late column is true.
    this.view.rules.set(rules.rule('Late = true', [rules.controlAction(Warning, ['Title'], true)]));
  }

  private write({ event, eventId }: OxComponentEventArgs): void {
    // The event's id and title are renamed to the columns of the view. Taking isNew out keeps it
    // from being stored as a column; start, end and the rest go on under their own names.
    const { id: Id, title: Title, isNew, ...fields } = event as OxSchedulerEvent;
    // The time is told in UTC down to the minute, so it can differ from the local hour in the
    // scheduler. The start must be present, or this line throws before anything is stored.
    this.told = `${eventId} ${Title} ${fields.start!.toISOString().slice(0, 16)}`;
    const index = this.view.findRowIndex((row) => row['Id'] === Id);
    if (isNew) {
      this.view.addRow({ Id, Title, ...fields });
    } else {
      // The old row comes first, so columns that the event doesn't carry, such as Late, keep their
      // values.
      this.view.replaceRow(index, { ...this.view.dataRow(index), Id, Title, ...fields });
    }
  }
}
