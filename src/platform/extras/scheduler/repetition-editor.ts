/*
 * Lets a user put together a recurrence rule, which comes in and goes out as text. A rule from
 * outside is parsed into a repetition object, from which the getters read. Each choice of the user
 * replaces that object, and take writes it back to text, remembers the text and emits it. The
 * methods that change parts of a repetition expect one to be there, so a frequency has to be
 * chosen first.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
} from '@angular/core';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxButtonGroup } from '@platform/inputs/button-group/button-group';
import type { OxButtonGroupItem } from '@platform/inputs/button-group/button-group';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { readRepetition, writeRepetition } from '@platform/extras/kit/timetable/repetition';
import type { OxFrequency, OxRepetition } from '@platform/extras/kit/timetable/repetition';
import type { schedulerStrings } from './scheduler-strings';

interface Choice<Value = string> {
  value: Value;
  text: string;
}

/** Stands for no repetition, and for one without an end. */
const never = 'never';
/** Stands for a day of the month by its number. */
const byNumber = 0;
/**
 * Numbered as Date.getDay does it, with 0 for Sunday.
 */
const allDays = [0, 1, 2, 3, 4, 5, 6];
const mostTimes = 999;

/** Says whether, how and how long something repeats. */
@Component({
  selector: 'ox-repetition-editor',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButtonGroup, OxDatePicker, OxDropdown, OxNumericBox],
  templateUrl: './repetition-editor.html',
  styleUrl: './repetition-editor.scss',
})
export class OxRepetitionEditor {
  @Input({ required: true }) texts!: typeof schedulerStrings;
  /** When it happens first. */
  @Input() start?: Date | null;
  /**
   * Emits undefined when nothing is to repeat.
   */
  @Output() readonly ruleChange = new EventEmitter<string | undefined>();

  protected readonly never = never;
  protected readonly byNumber = byNumber;
  protected readonly mostTimes = mostTimes;
  protected readonly smallSize = OxButtonSize.Small;
  protected repetition?: OxRepetition;
  protected weekdayButtons: (OxButtonGroupItem & { day: number })[] = [];
  /**
   * The rule last received or emitted, by which the setter below tells a new one from its own.
   */
  private currentRule?: string | null;
  private readonly intl = inject(OxInternationalizationService);

  @Input()
  set rule(rule: string | null | undefined) {
    // A parent that binds the emitted rule back hands in the same text. It is not parsed again,
    // and the repetition stays the object that the user is working on.
    if (rule !== this.currentRule) {
      this.currentRule = rule;
      this.repetition = readRepetition(rule);
      this.arrangeWeekdays();
    }
  }

  // What there is to choose from. The lists are kept: a new one would draw its field anew.

  private readonly lists = new Map<string, Choice<unknown>[]>();

  /**
   * Creates a list when it is first asked for and returns the same array from then on. The name is
   * the key, so two lists must not share one, and the texts stay those of the first call.
   */
  private list<Value>(name: string, create: () => Choice<Value>[]): Choice<Value>[] {
    let list = this.lists.get(name) as Choice<Value>[] | undefined;
    if (!list) {
      list = create();
      this.lists.set(name, list);
    }
    return list;
  }

  protected get frequencies(): Choice<OxFrequency | typeof never>[] {
    const { texts } = this;
    return this.list('frequencies', () => [
      { value: never, text: texts.never },
      { value: 'daily', text: texts.recurrenceEditorFrequenciesDaily },
      { value: 'weekly', text: texts.recurrenceEditorFrequenciesWeekly },
      { value: 'monthly', text: texts.recurrenceEditorFrequenciesMonthly },
      { value: 'yearly', text: texts.recurrenceEditorFrequenciesYearly },
    ]);
  }

  protected get positions(): Choice<number>[] {
    const { texts } = this;
    return this.list('positions', () => [
      { value: byNumber, text: texts.day },
      { value: 1, text: texts.recurrenceEditorOffsetPositionsFirst },
      { value: 2, text: texts.recurrenceEditorOffsetPositionsSecond },
      { value: 3, text: texts.recurrenceEditorOffsetPositionsThird },
      { value: 4, text: texts.recurrenceEditorOffsetPositionsFourth },
      { value: -1, text: texts.recurrenceEditorOffsetPositionsLast },
    ]);
  }

  /** Kinds of days, by the days that belong to them. */
  protected get dayKinds(): Choice[] {
    const { texts } = this;
    // The values are day numbers joined by commas, so all days give "0,1,2,3,4,5,6", and readDays
    // makes numbers of them again.
    return this.list('dayKinds', () => [
      { value: String(allDays), text: texts.day },
      { value: '1,2,3,4,5', text: texts.recurrenceEditorWeekdaysWeekday },
      { value: '0,6', text: texts.recurrenceEditorWeekdaysWeekendday },
      ...allDays.map((day) => ({ value: String(day), text: this.dayName(day, 'EEEE') })),
    ]);
  }

  protected get months(): Choice<number>[] {
    // The values run from 1 to 12 while Date counts months from 0, so month 0 gives January the
    // value 1. The year has no influence on the name.
    return this.list('months', () =>
      Array.from({ length: 12 }, (_, month) => ({
        value: month + 1,
        text: this.intl.formatDate(new Date(2024, month), 'LLLL'),
      })),
    );
  }

  protected get ends(): Choice[] {
    const { texts } = this;
    return this.list('ends', () => [
      { value: never, text: texts.never },
      { value: 'after', text: texts.recurrenceEditorEndAfter },
      { value: 'on', text: texts.recurrenceEditorEndOn },
    ]);
  }

  /**
   * Day 3, for example, gives 4 September 2024, a Wednesday.
   */
  private dayName(day: number, format: string): string {
    // The first of September 2024 was a Sunday.
    return this.intl.formatDate(new Date(2024, 8, 1 + day), format);
  }

  protected get unit(): string {
    const { texts } = this;
    // Throws without a repetition, so it may be read only while there is one; the same goes for
    // the end below.
    return {
      daily: texts.recurrenceEditorDailyInterval,
      weekly: texts.recurrenceEditorWeeklyInterval,
      monthly: texts.recurrenceEditorMonthlyInterval,
      yearly: texts.recurrenceEditorYearlyInterval,
    }[this.repetition!.frequency];
  }

  protected get end(): string {
    const { count, until } = this.repetition!;
    // A count goes before a date if both are set.
    return count ? 'after' : until ? 'on' : never;
  }

  // What the user chooses

  protected changeFrequency(frequency: OxFrequency | typeof never): void {
    if (frequency === never) {
      this.take(undefined);
      return;
    }
    // The end outlives a change of frequency, while the interval goes back to 1 and the days come
    // from the start. For Wednesday, 15 May 2024, weekly gives weekday 3, monthly gives day 15,
    // and yearly gives day 15 of month 5.
    const { count, until } = this.repetition ?? {};
    const start = this.start ?? new Date();
    this.take({
      frequency,
      interval: 1,
      weekdays: frequency === 'weekly' ? [start.getDay()] : undefined,
      monthDay: frequency === 'monthly' || frequency === 'yearly' ? start.getDate() : undefined,
      month: frequency === 'yearly' ? start.getMonth() + 1 : undefined,
      count,
      until,
    });
  }

  protected change(changes: Partial<OxRepetition>): void {
    this.take({ ...this.repetition!, ...changes });
  }

  protected toggleWeekday({ day }: { day: number }): void {
    const { weekdays = [] } = this.repetition!;
    // Both branches make a new array, so the former repetition stays intact. The plain sort
    // compares as text, which is enough for single digits. When the last day is switched off, the
    // former days are taken again, and its button is rebuilt as selected.
    const chosen = weekdays.includes(day)
      ? weekdays.filter((one) => one !== day)
      : [...weekdays, day].sort();
    // One day at least is left.
    this.change({ weekdays: chosen.length ? chosen : weekdays });
  }

  protected changePosition(position: number): void {
    const { monthDay, weekdays } = this.repetition!;
    // A numbered day and a position with weekdays exclude each other, so choosing one clears the
    // other. As a position clears monthDay, going back to a number starts at day 1. Going from one
    // position to another keeps the weekdays.
    this.change(
      position === byNumber
        ? { position: undefined, weekdays: undefined, monthDay: monthDay ?? 1 }
        : {
            position,
            weekdays: weekdays ?? [(this.start ?? new Date()).getDay()],
            monthDay: undefined,
          },
    );
  }

  protected changeEnd(end: string): void {
    // Both fields are set each time, so one kind of end replaces the other, and choosing no end
    // clears both.
    this.change({
      count: end === 'after' ? 10 : undefined,
      until: end === 'on' ? (this.start ?? new Date()) : undefined,
    });
  }

  /**
   * Makes "0,6" into [0, 6], the form in which a repetition holds its weekdays.
   */
  protected readDays(text: string): number[] {
    return text.split(',').map(Number);
  }

  private take(repetition: OxRepetition | undefined): void {
    this.repetition = repetition;
    // Has to be stored before it is emitted: a parent that hands the rule straight back then meets
    // the comparison in the setter. The former rule is still read here, on the right-hand side.
    this.currentRule = repetition && writeRepetition(repetition, this.currentRule ?? '');
    this.arrangeWeekdays();
    this.ruleChange.emit(this.currentRule);
  }

  private arrangeWeekdays(): void {
    const first = this.intl.firstDay();
    const { weekdays } = this.repetition ?? {};
    this.weekdayButtons = allDays.map((_, place) => {
      // With a week that begins on day 1, the places 0 to 6 get the days 1, 2, 3, 4, 5, 6 and 0.
      const day = (first + place) % 7;
      return {
        day,
        labelText: this.dayName(day, 'EEE'),
        style: OxButtonStyle.Toggle,
        selected: !!weekdays?.includes(day),
      };
    });
  }
}
