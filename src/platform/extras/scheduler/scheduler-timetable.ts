import { inject } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { gridStrings } from '@platform/grid/model/grid-strings';
import { OxTimetable } from '@platform/extras/kit/timetable/timetable';
import type {
  OxTimetableEntry,
  OxTimetableOwner,
  OxTimetableSettings,
} from '@platform/extras/kit/timetable/timetable';
import { readTime, timesOfEvents } from './scheduler-events';
import type { OxSchedulerTime } from './scheduler-events';
import type { OxSchedulerEvent, OxSchedulerResource } from './scheduler-model';
import { hoursOf } from './scheduler-views';
import type { OxSchedulerView } from './scheduler-views';
import type { OxScheduler } from './scheduler';

/** The only row of a timeline without resources. */
const allEventsId = 'all';

/** Shows the events of a scheduler on a timetable, and hands on what users do there. */
export class OxSchedulerTimetable {
  /** Names the period that is shown. */
  title = '';
  /** When the events of that period take place, by the keys that the timetable knows. */
  readonly times = new Map<string, OxSchedulerTime>();
  period = { start: new Date(), end: new Date() };
  private timetable?: OxTimetable;
  private isDrawingDue = false;
  private readonly intl = inject(OxInternationalizationService);

  constructor(private readonly scheduler: OxScheduler) {}

  /** Draws the timetable anew, and once however many settings have changed. */
  drawSoon(): void {
    if (this.isDrawingDue || !this.scheduler.ngAfterViewInitCompleted) {
      return;
    }
    this.isDrawingDue = true;
    queueMicrotask(() => {
      this.isDrawingDue = false;
      this.destroy();
      const { selectedView } = this.scheduler;
      if (selectedView && !this.scheduler.ngDestroyCompleted) {
        this.draw(selectedView);
      }
    });
  }

  destroy(): void {
    this.timetable?.destroy();
    this.timetable = undefined;
  }

  refresh(): void {
    this.timetable?.refresh();
  }

  showView(view: OxSchedulerView): void {
    this.timetable?.showView(view.name, hoursOf(view, this.scheduler.model));
  }

  showDate(date: Date): void {
    if (this.timetable && this.timetable.date.toDateString() !== date.toDateString()) {
      this.timetable.showDate(date);
    }
  }

  showNext(): void {
    this.timetable?.showNext();
  }

  showPrevious(): void {
    this.timetable?.showPrevious();
  }

  /** Gives an event the focus back that it lost by being drawn anew. */
  focusEvent({ id }: OxSchedulerEvent): void {
    this.timetable?.focusEntry(String(id));
  }

  /** Whether the view leaves a day of its period out. */
  isDayHidden(day: Date): boolean {
    const isWorkWeek = this.scheduler.selectedView?.name === 'workWeek';
    return isWorkWeek && this.freeDays.includes(day.getDay());
  }

  /** The days that a work week lacks. */
  private get freeDays(): number[] {
    const { workWeekStart: first = 1, workWeekEnd: last = 5 } = this.scheduler.model;
    const distance = (last - first + 7) % 7;
    return [0, 1, 2, 3, 4, 5, 6].filter((day) => (day - first + 7) % 7 > distance);
  }

  private draw(view: OxSchedulerView): void {
    const { scheduler, intl } = this;
    const { model, texts, timetableElement } = scheduler;
    const resource = this.groupingResource;
    const settings: OxTimetableSettings = {
      view: view.name,
      date: readTime(model.selectedDate) ?? new Date(),
      locale: intl.localeId,
      firstDay: intl.firstDay(),
      freeDays: this.freeDays,
      dayCount: Math.max(model.numberOfDays || 1, 1),
      hours: hoursOf(view, model),
      scrollTime: model.scrollTimeStart || '00:00',
      isEditable: scheduler.isEditable,
      resources: resource?.data.map((record) => ({
        id: String(record[resource.valueField]),
        title: String(record[resource.textField] ?? ''),
      })) ?? [{ id: allEventsId, title: texts.allEvents }],
      isGrouped: !!resource,
      texts: { allDay: texts.allDay, delete: texts.delete, noEntries: gridStrings.noRecords },
    };
    scheduler.oxComponentShared.zone.runOutsideAngular(() => {
      this.timetable = new OxTimetable(timetableElement.nativeElement, settings, this.owner);
    });
  }

  private readonly owner: OxTimetableOwner = {
    entriesBetween: (start, end) => {
      this.period = { start, end };
      this.times.clear();
      return timesOfEvents(this.scheduler.events, start, end).map((time) => {
        const key = this.createKey(time.event);
        this.times.set(key, time);
        return this.createEntry(key, time);
      });
    },
    onPeriodShown: (title, date) => {
      // The first period is told while the page is being drawn.
      queueMicrotask(() =>
        this.enterZone(() => {
          this.title = title;
          this.scheduler.selectedDate = date;
        }),
      );
    },
    onEntryChosen: (key) => this.enterZone(() => this.scheduler.onEventDblClick(this.timeOf(key))),
    onPlaceChosen: ({ resourceId, ...slot }) =>
      this.enterZone(() => {
        this.scheduler.oxEventHandler('oxOnSlotDblClick', slot);
        this.scheduler.editing.create({ ...slot, ...this.resourceValue(resourceId) });
      }),
    onEntryRemoved: (key) => this.enterZone(() => this.scheduler.editing.remove(this.timeOf(key))),
    onEntryMoved: (key, { resourceId, ...span }) =>
      this.enterZone(() => {
        const changes = { ...span, ...this.resourceValue(resourceId) };
        this.scheduler.editing.move(this.timeOf(key), changes, 'oxOnDragEnd');
      }),
    onEntryResized: (key, span) =>
      this.enterZone(() =>
        this.scheduler.editing.move(this.timeOf(key), { ...span }, 'oxOnResizeEnd'),
      ),
  };

  private enterZone(action: () => void): void {
    if (!this.scheduler.ngDestroyCompleted) {
      this.scheduler.oxComponentShared.zone.run(action);
    }
  }

  private timeOf(key: string): OxSchedulerTime {
    return this.times.get(key)!;
  }

  /** The id of an event, with a number for those that share it: the other ones of a series. */
  private createKey({ id }: OxSchedulerEvent): string {
    let key = String(id);
    for (let place = 2; this.times.has(key); place++) {
      key = `${id}/${place}`;
    }
    return key;
  }

  private createEntry(key: string, { event, start, end }: OxSchedulerTime): OxTimetableEntry {
    const resource = this.groupingResource;
    return {
      key,
      start,
      end,
      isAllDay: !!event.isAllDay,
      title: event.title ?? '',
      resourceIds: resource ? [event[resource.field] ?? []].flat().map(String) : [allEventsId],
      classes: Object.keys(this.scheduler.getEventClass({ event })),
      color: this.colorOf(event),
    };
  }

  // Resources

  /** The resource that has a row or column for each of its records. */
  private get groupingResource(): OxSchedulerResource | undefined {
    const { resources, group } = this.scheduler.model;
    return resources?.find(({ name }) => name && group?.resources.includes(name));
  }

  /** The field by which an event belongs to a row or column. */
  private resourceValue(id: string | undefined): Partial<OxSchedulerEvent> {
    const { field, valueField, data } = this.groupingResource ?? {};
    const record = data?.find((one) => String(one[valueField!]) === id);
    return record ? { [field!]: record[valueField!] } : {};
  }

  private colorOf(event: OxSchedulerEvent): string | undefined {
    for (const { field, valueField, colorField, data } of this.scheduler.model.resources ?? []) {
      const [value] = [event[field]].flat();
      const record = colorField && data.find((one) => one[valueField] === value);
      if (record) {
        return record[colorField] as string;
      }
    }
    return undefined;
  }
}
