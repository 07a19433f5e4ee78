import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  Output,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewChecked, AfterViewInit, DoCheck, OnDestroy } from '@angular/core';
import { entryByKey } from './list-navigation';
import type { OxListShape } from './list-navigation';
import { OxRowHeights } from './row-heights';

const usualHeight = 340;
/** How many rows are drawn above and below those in sight. */
const reserve = 4;

/**
 * A list to choose from, however long: only the rows in sight exist in the page. The focus stays with
 * the control that shows the list; it hands its keys to `moveByKey` and names `activeOptionId` in its
 * attribute "aria-activedescendant".
 */
@Component({
  selector: 'ox-option-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet],
  templateUrl: './option-list.html',
  styleUrl: './option-list.scss',
  host: {
    role: 'listbox',
    '[id]': 'listId',
    '[attr.aria-label]': 'label || null',
    // Keeps the focus where it is.
    '(mousedown)': '$event.preventDefault()',
    '(click)': 'chooseClicked($event)',
  },
})
export class OxOptionList<T = unknown>
  implements AfterViewChecked, AfterViewInit, DoCheck, OnDestroy
{
  @Input({ required: true }) listId!: string;
  /** Names the list to screen readers. */
  @Input() label?: string;
  @Input() entries: readonly T[] = [];
  @Input() textOf: (entry: T) => string = String;
  @Input() isSelected: (entry: T, index: number) => boolean = () => false;
  @Input() isDisabled: (entry: T, index: number) => boolean = () => false;
  /** Draws one entry; its context has the entry (`$implicit`) and, in the list, the `index`. */
  @Input() template?: TemplateRef<{ $implicit: T; index?: number }>;
  /** Tells the entry that the keyboard stands on whenever the list is new; -1 for none. */
  @Input() findStart: () => number = () => -1;
  /** Whether that entry stands at the top, as what fits a typed text should. */
  @Input() startsAtTop = false;
  /** The index of an entry that was clicked. */
  @Output() readonly choose = new EventEmitter<number>();

  /** The entry that the keyboard stands on, -1 for none. */
  activeIndex = -1;
  protected readonly heights = new OxRowHeights();
  protected first = 0;
  protected drawnIndexes: number[] = [];
  protected widest?: T;
  private height = usualHeight;
  private width = 0;
  private measuredEntries?: readonly T[];
  private measuredCount = 0;
  private isNew = false;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly zone = inject(NgZone);
  private readonly onScroll = () => this.redraw();
  private sizes?: ResizeObserver;
  @ViewChild('rows') private rows?: ElementRef<HTMLElement>;

  /** A popup is drawn after its control, which therefore copies this in `ngDoCheck`. */
  get activeOptionId(): string | null {
    return this.activeIndex >= 0 ? this.optionId(this.activeIndex) : null;
  }

  /** Moves to the entry that the key leads to; false when it is no key of a list. */
  moveByKey(key: string): boolean {
    const index = entryByKey(key, this.activeIndex, this.shape);
    if (index === undefined) {
      return false;
    }
    this.activate(index);
    return true;
  }

  /** Makes an entry the active one and brings it into sight. */
  activate(index: number): void {
    this.activeIndex = index;
    if (index >= 0) {
      this.reveal(index);
      // Only now the rows around it have shown how high they are.
      this.reveal(index);
    }
  }

  /** Makes an entry the active one and shows what follows it. */
  activateAtTop(index: number): void {
    if (index >= 0) {
      this.scrollTo(index);
    }
    this.activate(index);
  }

  /** Shows an entry, and what follows it, without making it the active one. */
  scrollTo(index: number): void {
    this.element.scrollTop = this.heights.topOf(index);
    this.redraw();
  }

  get shape(): OxListShape {
    const { entries } = this;
    return {
      count: entries.length,
      pageSize: Math.max(1, Math.floor(this.height / this.heights.usualHeight) - 1),
      isDisabled: (index) => this.isDisabled(entries[index], index),
    };
  }

  ngDoCheck(): void {
    const { entries } = this;
    if (entries !== this.measuredEntries || entries.length !== this.measuredCount) {
      this.measuredEntries = entries;
      this.measuredCount = entries.length;
      this.heights.setRows(entries);
      this.widest = this.findWidest();
      this.activeIndex = this.findStart();
      this.isNew = true;
      this.updateRange();
    }
  }

  ngAfterViewChecked(): void {
    if (this.isNew) {
      this.isNew = false;
      this.changeDetector.detectChanges();
      this.measure();
      if (this.startsAtTop) {
        this.activateAtTop(this.activeIndex);
      } else {
        this.activate(this.activeIndex);
      }
    }
  }

  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      this.element.addEventListener('scroll', this.onScroll, { passive: true });
      if (typeof ResizeObserver !== 'undefined') {
        this.sizes = new ResizeObserver(() => this.measure());
        this.sizes.observe(this.element);
      }
    });
  }

  ngOnDestroy(): void {
    this.element.removeEventListener('scroll', this.onScroll);
    this.sizes?.disconnect();
  }

  protected optionId(index: number): string {
    return `${this.listId}-${index}`;
  }

  protected chooseClicked(event: Event): void {
    const option = (event.target as Element).closest<HTMLElement>('[role="option"]');
    const index = Number(option?.dataset['index'] ?? -1);
    if (index >= 0 && !this.isDisabled(this.entries[index], index)) {
      this.choose.emit(index);
    }
  }

  private reveal(index: number): void {
    const { element, height, heights } = this;
    const top = heights.topOf(index);
    const bottom = heights.topOf(index + 1);
    if (top < element.scrollTop) {
      element.scrollTop = top;
    } else if (bottom > element.scrollTop + height) {
      element.scrollTop = bottom - height;
    }
    this.redraw();
  }

  /** Takes the true heights of the drawn rows, whose texts may have several lines. */
  private measure(): void {
    const { element, entries, heights } = this;
    const { clientHeight, clientWidth } = element;
    this.height = clientHeight || usualHeight;
    if (clientWidth !== this.width) {
      // Texts break in other places now.
      this.width = clientWidth;
      heights.forget();
    }
    const measured = new Map<unknown, number>();
    for (const row of this.rows?.nativeElement.querySelectorAll<HTMLElement>('.ox-option') ?? []) {
      if (row.offsetHeight) {
        measured.set(entries[Number(row.dataset['index'])], row.offsetHeight);
      }
    }
    const { total } = heights;
    const place = heights.placeAt(element.scrollTop);
    const top = heights.topOf(place);
    heights.estimate(measured);
    heights.measure(measured);
    if (this.updateRange() || heights.total !== total) {
      this.changeDetector.detectChanges();
      // What is in sight stays there.
      element.scrollTop += heights.topOf(place) - top;
    }
  }

  private redraw(): void {
    if (this.updateRange()) {
      this.changeDetector.detectChanges();
      this.measure();
    }
  }

  /** Finds the rows to draw; true when they are others than before. */
  private updateRange(): boolean {
    const { element, entries, heights } = this;
    const first = Math.max(0, heights.placeAt(element.scrollTop) - reserve);
    const last = heights.placeAt(element.scrollTop + this.height) + reserve;
    const end = Math.min(entries.length, last + 1);
    const isSame = first === this.first && end - first === this.drawnIndexes.length;
    if (!isSame) {
      this.first = first;
      this.drawnIndexes = Array.from({ length: end - first }, (_, offset) => first + offset);
    }
    return !isSame;
  }

  private findWidest(): T | undefined {
    let widest: T | undefined;
    let length = -1;
    for (const entry of this.entries) {
      const textLength = this.textOf(entry).length;
      if (textLength > length) {
        widest = entry;
        length = textLength;
      }
    }
    return widest;
  }
}
