/*
 * Turns its inputs into columns through `timeColumns` and hands out the date of the picked entry,
 * but keeps no time of its own. A pick leaves through `chosen` and shows only once the owner binds
 * the emitted date as `value`, which runs `ngOnChanges` again. Scrolling is deferred: `reveal`
 * sets a flag that the next `ngAfterViewChecked` uses up.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewChecked, OnChanges } from '@angular/core';
import type { OxDatePart } from '@platform/core/intl/date-format';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { timeColumns } from './time-options';
import type { OxTimeColumn, OxTimeOption, OxTimeUnit } from './time-options';

let columnsCount = 0;

/** Columns of hours, minutes and seconds in which a time is chosen, by mouse, touch or keys. */
@Component({
  selector: 'ox-time-columns',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './time-columns.html',
  styleUrl: './time-columns.scss',
  host: { class: 'ox-time-columns' },
})
export class OxTimeColumns implements OnChanges, AfterViewChecked {
  /**
   * Angular compares inputs by reference, so a date changed in place goes unnoticed; a new time
   * needs a new object.
   */
  @Input({ required: true }) value!: Date;
  /** The parts of the format; they tell which columns there are. */
  @Input({ required: true }) parts!: readonly OxDatePart[];
  @Input() min?: Date;
  @Input() max?: Date;
  @Input() steps?: Partial<Record<string, number>>;

  @Output() readonly chosen = new EventEmitter<Date>();

  protected columns: OxTimeColumn[] = [];
  private readonly id = `ox-time-columns-${++columnsCount}`;
  private mustReveal = true;
  private readonly intl = inject(OxInternationalizationService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngOnChanges(): void {
    const dayPeriods = this.intl.dateFormatNames({ type: 'dayPeriods' });
    // The component itself serves as the range, since it has `min` and `max`.
    this.columns = timeColumns(this.value, this.parts, this, this.steps, dayPeriods);
  }

  ngAfterViewChecked(): void {
    if (!this.mustReveal) {
      return;
    }
    // The flag starts as true, so the first view is scrolled too. Without the reset, every later
    // check would undo the user's own scrolling.
    this.mustReveal = false;
    for (const option of this.element.querySelectorAll<HTMLElement>('[aria-selected="true"]')) {
      const column = option.parentElement!;
      // Centres the entry: at offset 400 and 40 high, in a column 200 high, it scrolls to 400 - 80
      // = 320.
      column.scrollTop = option.offsetTop - (column.clientHeight - option.offsetHeight) / 2;
    }
  }

  /** Focuses the first column. */
  focus(): void {
    this.element.querySelector<HTMLElement>('.ox-time-column')?.focus({ preventScroll: true });
  }

  /** Scrolls to the chosen entries with the next check. */
  reveal(): void {
    this.mustReveal = true;
  }

  protected idOf(unit: OxTimeUnit): string {
    return `${this.id}-${unit}`;
  }

  protected nameOf(unit: OxTimeUnit): string | undefined {
    return this.intl.dateFieldName({ type: unit === 'dayperiod' ? 'dayPeriod' : unit });
  }

  protected choose(option: OxTimeOption): void {
    if (!option.isDisabled) {
      this.chosen.emit(option.date);
    }
  }

  protected onKeyDown(event: KeyboardEvent, { options }: OxTimeColumn): void {
    const column = event.currentTarget as HTMLElement;
    const enabled = options.filter(({ isDisabled }) => !isDisabled);
    const current = enabled.findIndex(({ isSelected }) => isSelected);
    // Both arrows wrap around and skip disabled entries. With nothing selected, `current` is -1:
    // down gives index 0, while up needs its own case, as -1 - 1 would pick the last but one. With
    // no enabled entry each target is undefined.
    const target = {
      ArrowDown: enabled[(current + 1) % enabled.length],
      ArrowUp: enabled.at(current < 0 ? -1 : current - 1),
      Home: enabled[0],
      End: enabled.at(-1),
    }[event.key];
    if (target) {
      this.reveal();
      this.choose(target);
    } else if (event.key === 'ArrowLeft') {
      (column.previousElementSibling as HTMLElement | null)?.focus();
    } else if (event.key === 'ArrowRight') {
      (column.nextElementSibling as HTMLElement | null)?.focus();
    } else {
      return;
    }
    // Keys that are not handled have returned above, so Tab and the rest keep their usual effect.
    event.preventDefault();
  }
}
