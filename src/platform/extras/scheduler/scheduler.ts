/*
 * Turns the rows of a bound data view into events and hands them to a timetable that draws them,
 * while helpers for editing, export and the toolbar work on the same scheduler object. A change in
 * the view leads to `readEvents`, which builds the whole list anew and passes it to `showEvents`.
 * A change of the model goes through `onModelValueChange`, which decides between reading rows,
 * moving to a date, switching the view and redrawing. A double click takes the way back, from an
 * event to its row. As the event objects are replaced at each reading, `findRow` ties them to
 * rows, not their identity.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy, OnInit } from '@angular/core';
import { debounceTime } from 'rxjs';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import { BoundColumn } from '@platform/components/base/bound-column';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxToolTip } from '@platform/components/tooltip/tooltip';
import type { OxToolTipModel } from '@platform/components/tooltip/tooltip';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxRowRuleEventType } from '@platform/core/enums/data-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { convertToDate } from '@platform/core/utils/conversions';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxButtonGroup } from '@platform/inputs/button-group/button-group';
import { classesByRules } from './event-classes';
import { OxSchedulerEditing } from './scheduler-editing';
import { findRow, getNextId, readEvent, readTime } from './scheduler-events';
import type { OxSchedulerTime } from './scheduler-events';
import { OxSchedulerExport } from './scheduler-export';
import { createEventForm, startEndValidator } from './scheduler-form';
import type { OxSchedulerForm } from './scheduler-form';
import type {
  OxSchedulerColumns,
  OxSchedulerEvent,
  OxSchedulerGroup,
  OxSchedulerModel,
  OxSchedulerResource,
} from './scheduler-model';
import { schedulerStrings } from './scheduler-strings';
import { OxSchedulerTimetable } from './scheduler-timetable';
import { OxSchedulerToolbar } from './scheduler-toolbar';
import { createViews, hasHours, heightOf, showsWorkHours } from './scheduler-views';
import type { OxSchedulerView } from './scheduler-views';

const {
  ViewAdded,
  ViewLoaded,
  RowAdded,
  RowDeleted,
  RowReplaced,
  ValueChanged,
  Rollback,
  RowRule,
} = OxBindingEventType;
/**
 * The only events that are passed on to the base class; see `bindingEventsHandler`.
 */
const loadingEvents = [ViewAdded, ViewLoaded];
/**
 * After any of these all rows are read again, not just the changed one.
 */
const contentEvents = [RowAdded, RowDeleted, RowReplaced, ValueChanged, Rollback];

/** Settings that change neither the timetable nor its buttons. */
const quietSettings = new Set(['numberOfHours', 'eventHeight', 'hidden', 'formatEventDateArg']);

/** Settings that say what is read from the rows. */
const rowSettings = new Set(['columnBindings', 'resources']);

/**
 * Carries no time zone, so a handler gets the local time as shown, such as 2024-03-05T14:30:00.
 */
const chosenTimeFormat = 'yyyy-MM-ddTHH:mm:ss';

/**
 * Shows the rows of a data view as events by day, week and month, in timelines and as an agenda. What
 * the user changes is shown at once and reported; whoever owns the rows writes it there.
 */
@Component({
  selector: 'ox-scheduler',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxButtonGroup, OxDropdown, OxToolTip],
  templateUrl: './scheduler.html',
  styleUrl: './scheduler.scss',
  host: { '[style.height]': 'getHeight()' },
})
export class OxScheduler
  extends OxBindableComponent<OxSchedulerModel>
  implements OnInit, AfterViewInit, OnDestroy
{
  @Input() @ModelField() columnBindings?: OxSchedulerColumns;
  @Input() @ModelField() editable?: boolean;
  @Input() @ModelField() showWorkHours?: boolean;
  /**
   * A time of day as "HH:mm". With `workDayStartBinding` set, the value from the column replaces
   * it; the end of the day works alike.
   */
  @Input() @ModelField() workDayStart?: string;
  @Input() @ModelField() workDayEnd?: string;
  @Input() @ModelField() selectedDate?: Date;
  @Input() @ModelField() startTime?: string;
  @Input() @ModelField() endTime?: string;
  @Input() @ModelField() numberOfHours?: number;
  @Input() @ModelField() numberOfDays?: number;
  @Input() @ModelField() workWeekStart?: number;
  @Input() @ModelField() workWeekEnd?: number;
  @Input() @ModelField() eventHeight?: number;
  @Input() @ModelField() resources?: OxSchedulerResource[];
  @Input() @ModelField() group?: OxSchedulerGroup;
  @Input() @ModelField() scrollTimeStart?: string;
  /**
   * Counts among the views on offer, not among all views, so switching a view off shifts the index
   * of those behind it. With the week view disabled, index 2 means the work week.
   */
  @Input() @ModelField() selectedViewIndex?: number;
  @Input() @ModelField() enableExportPdf?: boolean;

  @Output() readonly oxOnEventDblClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnSlotDblClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnSave = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnCancel = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnRemove = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnDragEnd = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnResizeEnd = new EventEmitter<OxComponentEventArgs>();

  /**
   * Static, so the element is there before the first change detection. In the template it must
   * stand outside of conditional blocks and loops.
   */
  @ViewChild('timetableElement', { static: true })
  readonly timetableElement!: ElementRef<HTMLElement>;

  /**
   * Replaced as a whole by `showEvents`. After a reading it has one entry per row in the order of
   * the rows, but editing can change it before the rows follow, so don't take an index here for a
   * row number.
   */
  events: OxSchedulerEvent[] = [];
  /** The form of the event that is being edited. */
  formGroup?: OxSchedulerForm;
  readonly strings = schedulerStrings;
  readonly startEndValidator = startEndValidator;
  /**
   * The helpers get the scheduler while its fields are still being set. `allViews` and `intl` are
   * declared further down and are undefined at this moment, so the constructors of the helpers
   * must not use them.
   */
  readonly timetable = new OxSchedulerTimetable(this);
  readonly editing = new OxSchedulerEditing(this);
  readonly export = new OxSchedulerExport(this);
  protected readonly toolbar = new OxSchedulerToolbar(this);
  protected readonly tooltip: OxToolTipModel = { filter: 'span' };
  protected readonly isOnPhone = inject(OxFeatureDetectionService).browserIsMobile();
  /**
   * Kept for the life of the scheduler, because `toggleWorkHours` notes the user's choice on the
   * view objects themselves. Creating them anew would forget it.
   */
  private readonly allViews = createViews();
  private readonly intl = inject(OxInternationalizationService);

  override getDefaultModel(): Partial<OxSchedulerModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxScheduler',
      configKey: 'ox-scheduler',
      columnBindings: {},
      editable: false,
      showWorkHours: false,
      workDayStart: '08:00',
      workDayEnd: '17:00',
      numberOfDays: 3,
      workWeekStart: 1,
      workWeekEnd: 5,
      scrollTimeStart: '08:00',
      selectedViewIndex: 0,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // Texts of another language may arrive after the first drawing, so toolbar and timetable are
    // arranged again.
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.OxLocaleLoaded)
      .subscribe(() => this.arrange());
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.timetable.drawSoon();
  }

  override ngOnDestroy(): void {
    this.timetable.destroy();
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // Not part of the chain below: these keys also reach its last branch, so the events are read
    // first and everything is redrawn after that.
    if (rowSettings.has(key)) {
      this.readEvents();
    }
    if (key === 'selectedDate') {
      // A date that is cleared or can't be read shows today.
      this.timetable.showDate(readTime(current) ?? new Date());
    } else if (key === 'selectedViewIndex') {
      this.showView();
    } else if (!quietSettings.has(key)) {
      // Any setting not named as quiet ends up here. A new setting thus redraws everything unless
      // it is added to `quietSettings`.
      this.arrange();
    }
  }

  override onStateChange(): void {
    this.arrange();
  }

  /** Draws all of it as the model is now. */
  private arrange(): void {
    this.toolbar.arrange();
    this.timetable.drawSoon();
  }

  /** The texts of the scheduler and its editor. */
  get texts(): typeof schedulerStrings {
    // The set of texts must already be registered under this id, or the access fails. Without
    // localization the English texts are laid over a copy, so the shared `schedulerStrings` stay
    // as they are for other schedulers.
    const { sets } = OxLocalizationService.stringsStore.get(schedulerStrings.$id)!;
    return this.objectModel.disableLocalization
      ? { ...schedulerStrings, ...sets['en-us'] }
      : schedulerStrings;
  }

  // The events

  /** The view whose rows are the events, once it exists. */
  private get view(): OxDataView | undefined {
    return this.column?.view;
  }

  override setInitialBindingValue(): void {
    this.readEvents();
    const { workDayStartBinding, workDayEndBinding, selectedDateBinding } = this.objectModel;
    // The bindings name view and column together, such as `office.from`, and may belong to another
    // view than the events.
    const read = (binding: string) => new BoundColumn(binding, this).value;
    if (workDayStartBinding) {
      this.workDayStart = this.readClock(read(workDayStartBinding));
    }
    if (workDayEndBinding) {
      this.workDayEnd = this.readClock(read(workDayEndBinding));
    }
    if (selectedDateBinding) {
      this.selectedDate = readTime(read(selectedDateBinding));
    }
  }

  /** The time of day, as "HH:mm", that a column holds as such or in a date. */
  private readClock(value: unknown): string | undefined {
    // Keeps an empty column undefined instead of turning it into the text "null".
    const text = value === undefined || value === null ? undefined : String(value);
    // A date gives its hours and minutes, so 18:00 on any day becomes "18:00". A value that yields
    // no formatted time, as "07:30" does, falls through to its own text.
    return this.intl.formatDate(convertToDate(value), 'HH:mm') || text;
  }

  protected override vOnRegisterBinding(): void {
    const { view } = this.getParsedBinding() ?? {};
    if (!view) {
      return;
    }
    // Many rows may change together.
    const follow = (kinds: OxBindingEventType[], isMeant?: (event: OxBindingEvent) => boolean) =>
      OxBindingEventService.subscribeToViewEvents(kinds, () => [view], isMeant).pipe(
        debounceTime(0),
      );
    // The zero debounce gathers all changes of one turn into a single reading, which happens after
    // that turn. Code that changes rows can't expect `events` to be up to date at once.
    this.subs.addByKey(
      'rows',
      follow(contentEvents).subscribe(() => this.readEvents()),
    );
    // What the rules say of the current row is no news.
    const isOtherRule = (event: OxBindingEvent) =>
      event.rowRuleEventType === OxRowRuleEventType.RuleBuilder;
    // A refresh is enough here: the events don't hold their classes, `getEventClass` works them
    // out from the current rules.
    this.subs.addByKey(
      'rules',
      follow([RowRule], isOtherRule).subscribe(() => this.timetable.refresh()),
    );
  }

  /** The state of the current row doesn't concern the other events. */
  override bindingEventsHandler(event: OxBindingEvent): void {
    // Changes of content are left out on purpose, as the subscription under `rows` takes care of
    // them.
    if (loadingEvents.includes(event.event)) {
      super.bindingEventsHandler(event);
    }
  }

  private readEvents(): void {
    const { view, columnBindings, resources = [] } = this;
    // Without a view the list stays as it is, so events given to `showEvents` directly are not
    // wiped.
    if (view) {
      // Events carry the value of each resource field besides the bound columns, so that they can
      // be matched with the resource's data. A changed `resources` therefore needs a new reading.
      const fields = resources.map(({ field }) => field);
      this.showEvents(view.data.map((row) => readEvent(row, columnBindings, fields)));
    }
  }

  /**
   * Changes only what is shown; nothing is written to the rows.
   */
  showEvents(events: OxSchedulerEvent[]): void {
    this.events = events;
    this.timetable.refresh();
  }

  /** The classes that the row rules of the view give an event. */
  getEventClass({ event }: { event: OxSchedulerEvent }): Record<string, true> {
    const { view } = this;
    // The search for the row is skipped while there are no rules. An event without a row gives the
    // index -1, which finds nothing in the array and so leads to no classes.
    const row = view?.rules.get().length ? view.data[this.findRow(event)] : undefined;
    return row ? classesByRules(view!, row) : {};
  }

  private findRow(event: OxSchedulerEvent): number {
    return findRow(this.view?.data ?? [], event, this.columnBindings);
  }

  // The views

  /** The views on offer. */
  get views(): OxSchedulerView[] {
    return this.allViews.filter(({ disabledBy }) => !this.objectModel[disabledBy]);
  }

  get selectedView(): OxSchedulerView | undefined {
    const { views } = this;
    // An index past the end, for instance after views were switched off, falls back to the first
    // view. The result is undefined only if no view is on offer.
    return views[this.selectedViewIndex ?? 0] ?? views[0];
  }

  selectView(index: number): void {
    this.selectedViewIndex = index;
    this.showView();
  }

  private showView(): void {
    this.toolbar.markView();
    if (this.selectedView) {
      this.timetable.showView(this.selectedView);
    }
  }

  /** The height that shows as many hours as the model asks for. */
  getHeight(): string {
    // Bound to the style of the host element, so it is worked out at each check of the component
    // and should stay cheap. That is also why a new `numberOfHours` can do without a redraw.
    return heightOf(this.selectedView, this.objectModel);
  }

  /** What the button for business hours says; nothing in views without hours. */
  protected get hoursText(): string | undefined {
    const { selectedView, texts } = this;
    if (!selectedView || !hasHours(selectedView)) {
      return undefined;
    }
    // Names what a click would bring, not what is shown: during business hours it offers the full
    // day.
    return showsWorkHours(selectedView, this.objectModel) ? texts.showFullDay : texts.showWorkDay;
  }

  protected toggleWorkHours(): void {
    const view = this.selectedView!;
    // Stores the opposite of what is in force now, on this view alone. The model and the other
    // views keep their setting.
    view.showWorkHours = !showsWorkHours(view, this.objectModel);
    this.showView();
  }

  // Editing

  /** Whether the user may change events. */
  get isEditable(): boolean {
    return !!this.editable && !this.inactive() && !this.isDesignMode;
  }

  /** Makes the row of an event the current one, reports the event and opens its editor. */
  onEventDblClick(time: OxSchedulerTime): void {
    const row = this.findRow(time.event);
    // An event that has no row yet leaves the current row alone but is still reported, with row
    // -1. The row is set before the report, so a handler already finds it as the current one.
    if (row >= 0) {
      this.view!.row = row;
    }
    const write = (date: Date) =>
      this.objectModel.formatEventDateArg ? this.intl.formatDate(date, chosenTimeFormat) : date;
    const { event, start, end } = time;
    // `start` and `end` come after the spread and win over those of the event: for a series they
    // are the times of the clicked occurrence, not of its first one. The copy also keeps formatted
    // texts out of the event itself.
    this.oxEventHandler('oxOnEventDblClick', {
      ...event,
      start: write(start),
      end: write(end),
      row,
    });
    // Gets the time as it came in, with real dates, whatever format the handler was given.
    this.editing.edit(time);
  }

  /** Makes the form for an event; a new one gets an id. */
  createFormGroup(args: { dataItem: OxSchedulerEvent; isNew?: boolean }): OxSchedulerForm {
    // The next id depends on the events now in the list: none gives 1, while 3 and 12 give 13. An
    // existing event keeps its id, by which it is found again after the rows were read anew.
    const id = args.isNew ? getNextId(this.events) : args.dataItem.id;
    // The form is also remembered in `formGroup`, so each call replaces the one before and only
    // one event can be edited at a time. The id is set on a copy, not on the given item.
    return (this.formGroup = createEventForm({ ...args.dataItem, id }));
  }
}
