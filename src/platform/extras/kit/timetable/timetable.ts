// It must come first, or nothing is drawn.
import 'svelte/internal/init-operations';
import {
  DayGrid,
  Interaction,
  List,
  ResourceTimeGrid,
  ResourceTimeline,
  TimeGrid,
  createCalendar,
  destroyCalendar,
} from '@event-calendar/core';
import type { Calendar } from '@event-calendar/core';
import { eachDayOfInterval, format } from 'date-fns';

export type OxTimetableView =
  'day' | 'multiDay' | 'week' | 'workWeek' | 'month' | 'timeline' | 'timelineWeek' | 'agenda';

/** A time on the timetable. An end at midnight is no part of a time that lasts whole days. */
export interface OxTimetableSpan {
  start: Date;
  end: Date;
  isAllDay: boolean;
  /** The row or column that it stands in, where there are such. */
  resourceId?: string;
}

export interface OxTimetableEntry extends Omit<OxTimetableSpan, 'resourceId'> {
  /** Tells the entry from all others. */
  key: string;
  title: string;
  resourceIds: string[];
  classes: string[];
  color?: string;
}

export interface OxTimetableResource {
  id: string;
  title: string;
}

export interface OxTimetableTexts {
  allDay: string;
  delete: string;
  noEntries: string;
}

export interface OxTimetableSettings {
  view: OxTimetableView;
  date: Date;
  locale: string;
  /** The first day of a week, 0 for Sunday. */
  firstDay: number;
  /** The days that a work week lacks. */
  freeDays: number[];
  /** How many days the view of several days shows. */
  dayCount: number;
  /** The hours shown, as "HH:mm". */
  hours: OxTimetableHours;
  /** The time that is in sight first, as "HH:mm". */
  scrollTime: string;
  /** Whether the user moves and removes entries. */
  isEditable: boolean;
  /** The rows of the timelines. */
  resources: OxTimetableResource[];
  /** Whether the views of hours have a column for each of these, too. */
  isGrouped: boolean;
  texts: OxTimetableTexts;
}

export interface OxTimetableHours {
  from: string;
  to: string;
}

/** What the timetable asks of its owner and tells it. It calls from outside Angular's zone. */
export interface OxTimetableOwner {
  /** The entries between two dates. */
  entriesBetween(start: Date, end: Date): OxTimetableEntry[];
  onPeriodShown(title: string, date: Date): void;
  /** An entry was pressed twice, or chosen by key. */
  onEntryChosen(key: string): void;
  /** An empty place was pressed twice. */
  onPlaceChosen(place: OxTimetableSpan): void;
  onEntryRemoved(key: string): void;
  onEntryMoved(key: string, span: OxTimetableSpan): void;
  onEntryResized(key: string, span: OxTimetableSpan): void;
}

/** The views by the names that the library has for them; those of hours also with columns. */
const views: Record<OxTimetableView, string> = {
  day: 'timeGridDay',
  multiDay: 'timeGridDay',
  week: 'timeGridWeek',
  workWeek: 'timeGridWeek',
  month: 'dayGridMonth',
  timeline: 'resourceTimelineDay',
  timelineWeek: 'resourceTimelineWeek',
  agenda: 'listWeek',
};

/** In pixels, for half an hour. */
const slotSize = 50;
/** How long a finger rests on an entry before it drags it, in milliseconds. */
const holdTime = 300;

/** Draws entries by day, week and month, and lets users move them by mouse and finger. */
export class OxTimetable {
  private readonly calendar: Calendar;

  constructor(
    private readonly element: HTMLElement,
    private readonly settings: OxTimetableSettings,
    private readonly owner: OxTimetableOwner,
  ) {
    const { texts, hours, isEditable } = settings;
    this.calendar = createCalendar(
      element,
      [DayGrid, Interaction, List, ResourceTimeGrid, ResourceTimeline, TimeGrid],
      {
        view: settings.view,
        views: this.createViews(),
        date: settings.date,
        locale: settings.locale,
        firstDay: settings.firstDay as 0,
        headerToolbar: { start: '', center: '', end: '' },
        height: '100%',
        slotHeight: slotSize,
        slotWidth: slotSize,
        slotMinTime: hours.from,
        slotMaxTime: hours.to,
        scrollTime: settings.scrollTime,
        dayMaxEvents: true,
        nowIndicator: true,
        allDayContent: texts.allDay,
        noEventsContent: texts.noEntries,
        moreLinkContent: ({ num }) => `+${num}`,
        resources: settings.resources,
        lazyFetching: false,
        eventSources: [{ events: ({ start, end }, show) => show(this.read(start, end)) }],
        eventContent: (info) => ({ domNodes: this.createContent(info) }),
        // Without a listener for clicks, keys don't reach the entries.
        eventDidMount: ({ el }) => (el.tabIndex = 0),
        // Two views may name the same dates differently.
        viewDidMount: ({ view }) => {
          this.letKeysScroll();
          owner.onPeriodShown(view.title, this.date);
        },
        datesSet: ({ view }) => owner.onPeriodShown(view.title, this.date),
        editable: isEditable,
        eventLongPressDelay: holdTime,
        eventDrop: ({ event, newResource }) =>
          owner.onEntryMoved(keyOf(event), { ...spanOf(event), resourceId: newResource?.id }),
        eventResize: ({ event }) => owner.onEntryResized(keyOf(event), spanOf(event)),
      },
    );
    this.showDate(settings.date);
    element.addEventListener('dblclick', this.answerDoubleClick);
    element.addEventListener('keydown', this.answerKey);
    element.addEventListener('click', this.answerClick);
  }

  destroy(): void {
    this.element.removeEventListener('dblclick', this.answerDoubleClick);
    this.element.removeEventListener('keydown', this.answerKey);
    this.element.removeEventListener('click', this.answerClick);
    void destroyCalendar(this.calendar);
  }

  get date(): Date {
    return this.calendar?.getOption('date') as Date;
  }

  /** Shows the period of a day. Where it is longer than the view, it begins with that day. */
  showDate(date: Date): void {
    this.calendar.gotoDate(date);
  }

  showView(view: OxTimetableView, hours: OxTimetableHours): void {
    this.calendar.setOption('slotMinTime', hours.from);
    this.calendar.setOption('slotMaxTime', hours.to);
    this.calendar.setOption('view', view);
    this.showDate(this.date);
  }

  showNext(): void {
    this.calendar.next();
    this.showDate(this.date);
  }

  showPrevious(): void {
    this.calendar.prev();
    this.showDate(this.date);
  }

  /** Asks for the entries anew. */
  refresh(): void {
    this.calendar.refetchEvents();
  }

  /** Gives an entry the focus, unless something else has it. */
  focusEntry(key: string): void {
    if (document.activeElement === document.body) {
      const content = this.element.querySelector(`[data-key="${CSS.escape(key)}"]`);
      (content?.closest<HTMLElement>('.ec-event') ?? this.scrollArea)?.focus();
    }
  }

  private get scrollArea(): HTMLElement | null {
    return this.element.querySelector<HTMLElement>('.ec-main');
  }

  private letKeysScroll(): void {
    const { scrollArea } = this;
    if (scrollArea) {
      scrollArea.tabIndex = 0;
    }
  }

  private createViews(): Record<string, Calendar.ViewOptions> {
    const { dayCount, freeDays, isGrouped } = this.settings;
    const own: Partial<Record<OxTimetableView, Calendar.ViewOptions>> = {
      multiDay: { duration: { days: dayCount } },
      workWeek: {
        hiddenDays: freeDays as 0[],
        titleFormat: (start, end) => this.nameWorkWeek(start, end),
      },
    };
    return Object.fromEntries(
      Object.entries(views).map(([view, type]) => [
        view,
        {
          type: isGrouped ? type.replace(/^timeGrid/, 'resourceTimeGrid') : type,
          ...own[view as OxTimetableView],
        },
      ]),
    );
  }

  /** Names a week by the days that it shows. */
  private nameWorkWeek(start: Date, end: Date): string {
    const { freeDays, locale } = this.settings;
    const days = eachDayOfInterval({ start, end }).filter(
      (day) => !freeDays.includes(day.getDay()),
    );
    const dates = new Intl.DateTimeFormat(locale, {
      year: 'numeric',
      month: 'short',
      day: 'numeric',
    });
    return dates.formatRange(days[0], days[days.length - 1]);
  }

  private read(start: Date, end: Date): Calendar.EventInput[] {
    return this.owner.entriesBetween(start, end).map((entry) => ({
      id: entry.key,
      // Texts are taken as they are; dates would be moved by what the clocks differ from today.
      start: localText(entry.start),
      end: localText(entry.end),
      allDay: entry.isAllDay,
      title: entry.title,
      resourceIds: entry.resourceIds,
      classNames: entry.classes,
      styles:
        entry.color && CSS.supports('color', entry.color)
          ? [`--ox-event-color: ${entry.color}`]
          : [],
    }));
  }

  private createContent({ event, timeText, view }: Calendar.EventContentInfo): Node[] {
    const { texts, isEditable } = this.settings;
    const time = document.createElement('time');
    time.className = 'ec-event-time';
    time.textContent = event.allDay ? texts.allDay : timeText;
    const title = document.createElement('span');
    title.className = 'ec-event-title';
    title.textContent = title.title = String(event.title);
    title.dataset['key'] = keyOf(event);
    const nodes: Node[] = event.allDay && view.type !== 'agenda' ? [title] : [time, title];
    if (isEditable && event.display === 'auto') {
      const button = document.createElement('button');
      button.type = 'button';
      button.className = 'ox-timetable-delete mdi mdi-close';
      // The key for it works on the entry itself.
      button.tabIndex = -1;
      button.title = texts.delete;
      button.ariaLabel = `${texts.delete} ${title.title}`;
      nodes.push(button);
    }
    return nodes;
  }

  private readonly answerDoubleClick = (event: MouseEvent): void => {
    const key = findKey(event.target);
    if (key !== undefined) {
      this.owner.onEntryChosen(key);
      return;
    }
    const place = this.calendar.dateFromPoint(event.clientX, event.clientY);
    if (place) {
      const { date: start, allDay: isAllDay, resource } = place;
      const end = new Date(start);
      if (isAllDay) {
        end.setDate(end.getDate() + 1);
      } else {
        end.setMinutes(end.getMinutes() + 30);
      }
      this.owner.onPlaceChosen({ start, end, isAllDay, resourceId: resource?.id });
    }
  };

  private readonly answerKey = (event: KeyboardEvent): void => {
    const key = findKey(event.target);
    if (key === undefined || (event.target as Element).localName === 'button') {
      return;
    }
    if (event.key === 'Enter') {
      event.preventDefault();
      this.owner.onEntryChosen(key);
    } else if (event.key === 'Delete' && this.settings.isEditable) {
      this.owner.onEntryRemoved(key);
    }
  };

  private readonly answerClick = (event: MouseEvent): void => {
    const key = findKey(event.target);
    if (key !== undefined && (event.target as Element).closest('.ox-timetable-delete')) {
      this.owner.onEntryRemoved(key);
    }
  };
}

function keyOf({ id }: Calendar.Event): string {
  return String(id);
}

function spanOf({ start, end, allDay }: Calendar.Event): OxTimetableSpan {
  return { start, end, isAllDay: allDay };
}

function localText(date: Date): string {
  return format(date, "yyyy-MM-dd'T'HH:mm:ss");
}

/** The key of the entry that an element belongs to. */
function findKey(target: EventTarget | null): string | undefined {
  const entry = (target as Element).closest('.ec-event');
  return entry?.querySelector<HTMLElement>('[data-key]')?.dataset['key'];
}
