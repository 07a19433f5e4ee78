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
import { OxDragDropService } from '@platform/components/drag-drop/drag-drop-service';
import { OxTypedWord } from '@platform/kit/list/list-navigation';
import { OxRowHeights } from '@platform/kit/list/row-heights';
import { OxSight } from './sight';
import type { OxCheckedState } from './tree-checks';
import { effectOfKey, findRowByText } from './tree-keys';
import type { OxTreeRow } from './tree-rows';
import { treeStrings } from './tree-strings';

/** How far beyond the visible part rows are drawn, in pixels. */
const reserve = 200;
/** The visible part before the page has been laid out. */
const firstSight = { top: 0, bottom: 600 };
const typingPause = 800;

/**
 * Draws the rows of a tree, however many: only those in sight exist in the page, with those that have
 * the focus or are dragged.
 */
@Component({
  selector: 'ox-tree-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet],
  templateUrl: './tree-list.html',
  styleUrl: './tree-list.scss',
  host: {
    role: 'tree',
    '[attr.aria-label]': 'label || null',
    '[class.ox-tree-animated]': 'isAnimated',
    '(click)': 'takeClick($event)',
    '(keydown)': 'handleKey($event)',
    '(focusin)': 'takeFocus($event)',
  },
})
export class OxTreeList implements AfterViewChecked, AfterViewInit, DoCheck, OnDestroy {
  @Input({ required: true }) rows: readonly OxTreeRow[] = [];
  /** Draws a node; its context has the node (`$implicit`) and its `row`. */
  @Input({ required: true }) template!: TemplateRef<{ $implicit: unknown; row: OxTreeRow }>;
  @Input() label?: string;
  @Input() textOf: (row: OxTreeRow) => string = () => '';
  @Input() isSelected: (row: OxTreeRow) => boolean = () => false;
  @Input() isDisabled: (row: OxTreeRow) => boolean = () => false;
  /** Given when the rows have check boxes. */
  @Input() checkedState?: (row: OxTreeRow) => OxCheckedState;
  @Input() isNavigable = true;
  @Input() isAnimated = true;
  /** A row was chosen, by a press or by Enter. */
  @Output() readonly choose = new EventEmitter<OxTreeRow>();
  /** A row is to be opened or closed. */
  @Output() readonly toggle = new EventEmitter<OxTreeRow>();
  /** A row's check box was pressed. */
  @Output() readonly check = new EventEmitter<OxTreeRow>();

  protected readonly strings = treeStrings;
  protected readonly checkIcons: Record<OxCheckedState, string> = {
    true: 'mdi mdi-checkbox-marked',
    false: 'mdi mdi-checkbox-blank-outline',
    mixed: 'mdi mdi-minus-box-outline',
  };
  protected readonly heights = new OxRowHeights();
  protected drawn: OxTreeRow[] = [];
  /** The row that the Tab key leads to. */
  protected tabStop?: OxTreeRow;
  /** The row that had the focus last. */
  private activeRow?: OxTreeRow;
  private knownRows?: readonly OxTreeRow[];
  private hadFocus = false;
  private width = 0;
  private sight?: OxSight;
  private sizes?: ResizeObserver;
  private readonly observed = new Set<Element>();
  private readonly typedWord = new OxTypedWord();
  /** When the last character of the word was typed. */
  private lastTyped = 0;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly zone = inject(NgZone);
  private readonly dragDrop = inject(OxDragDropService);
  @ViewChild('rowsElement', { static: true }) private rowsElement!: ElementRef<HTMLElement>;

  ngDoCheck(): void {
    if (this.rows !== this.knownRows) {
      this.hadFocus = this.element.contains(document.activeElement);
      this.knownRows = this.rows;
      this.heights.setRows(this.rows.map(({ id }) => id));
      this.activeRow = this.findSurvivor(this.activeRow);
      this.updateDrawnRows();
    }
    this.tabStop = this.findTabStop();
  }

  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      if (typeof ResizeObserver !== 'undefined') {
        this.sizes = new ResizeObserver((entries) => this.takeSizes(entries));
      }
      this.sight = new OxSight(this.rowsElement.nativeElement, () => this.redraw());
    });
    this.observeRows();
  }

  ngAfterViewChecked(): void {
    this.observeRows();
    if (this.hadFocus) {
      this.hadFocus = false;
      // The row with the focus is gone: it was inside one that was closed.
      if (this.activeRow && !this.element.contains(document.activeElement)) {
        this.elementOf(this.activeRow)?.focus({ preventScroll: true });
      }
    }
  }

  ngOnDestroy(): void {
    this.sight?.destroy();
    this.sizes?.disconnect();
  }

  /** Puts the focus on a row, by default on the one that the Tab key leads to. */
  focus(row: OxTreeRow | undefined = this.tabStop): void {
    if (row) {
      this.reveal(row);
      this.elementOf(row)?.focus({ preventScroll: true });
    }
  }

  /** Scrolls a row into sight. */
  reveal(row: OxTreeRow): void {
    this.activeRow = row;
    this.redraw();
    this.elementOf(row)?.scrollIntoView?.({ block: 'nearest' });
    this.redraw();
  }

  /** The row that an element of the page belongs to. */
  rowOf(target: EventTarget | null | undefined): OxTreeRow | undefined {
    const element = target instanceof Element ? target.closest('.ox-tree-row') : null;
    const place = element ? this.rowElements.indexOf(element as HTMLElement) : -1;
    return this.drawn[place];
  }

  elementOf(row: OxTreeRow): HTMLElement | undefined {
    return this.rowElements[this.drawn.findIndex(({ id }) => id === row.id)];
  }

  /** Draws the rows that are in sight now, with their present states. */
  redraw(): void {
    this.updateDrawnRows();
    this.tabStop = this.findTabStop();
    this.changeDetector.detectChanges();
  }

  protected takeClick(event: Event): void {
    const target = event.target as Element;
    const row = this.rowOf(target);
    if (!row) {
      return;
    }
    if (row.isExpandable && target.closest('.ox-tree-toggle')) {
      this.toggle.emit(row);
    } else if (target.closest('.ox-tree-check')) {
      this.checkRow(row);
    } else {
      this.chooseRow(row);
    }
  }

  protected takeFocus({ target }: FocusEvent): void {
    this.activeRow = this.rowOf(target) ?? this.activeRow;
  }

  protected handleKey(event: KeyboardEvent): void {
    const row = this.rowOf(event.target);
    if (!row || !this.isNavigable || event.defaultPrevented || isCommand(event)) {
      return;
    }
    const isOnRow = event.target === this.elementOf(row);
    if ((isOnRow || !isTyped(event)) && this.useKey(event.key, row, isOnRow)) {
      event.preventDefault();
      event.stopPropagation();
    }
  }

  /** Does what the key asks for; false when it is no key of a tree. */
  private useKey(key: string, row: OxTreeRow, isOnRow: boolean): boolean {
    const effect = effectOfKey(key, row, this.rows, this.pageSize);
    if (effect) {
      if (effect.toggles) {
        this.toggle.emit(row);
      } else if (effect.target) {
        this.focus(effect.target);
      }
      return true;
    }
    // A button inside the row has these keys for itself.
    if (!isOnRow || key.length > 1) {
      if (isOnRow && key === 'Enter') {
        this.chooseRow(row);
        return true;
      }
      return false;
    }
    if (key === ' ' && Date.now() - this.lastTyped > typingPause) {
      if (this.checkedState) {
        this.checkRow(row);
      } else {
        this.chooseRow(row);
      }
      return true;
    }
    this.findByText(key, row);
    return true;
  }

  private findByText(character: string, row: OxTreeRow): void {
    const word = this.typedWord.add(character, typingPause);
    this.lastTyped = Date.now();
    const isRepeated = this.typedWord.isRepeatedLetter;
    const target = findRowByText(
      isRepeated ? character : word,
      isRepeated ? row.place + 1 : row.place,
      this.rows,
      this.textOf,
    );
    this.focus(target ?? row);
  }

  private chooseRow(row: OxTreeRow): void {
    if (row.isRest || !this.isDisabled(row)) {
      this.choose.emit(row);
    }
  }

  private checkRow(row: OxTreeRow): void {
    if (!this.isDisabled(row)) {
      this.check.emit(row);
    }
  }

  private get rowElements(): HTMLElement[] {
    return Array.from(this.rowsElement.nativeElement.children) as HTMLElement[];
  }

  private get pageSize(): number {
    const { top, bottom } = this.sight?.read() ?? firstSight;
    return Math.max(1, Math.floor((bottom - top) / this.heights.usualHeight) - 1);
  }

  /** The same row among the present ones, or the nearest one above that is still there. */
  private findSurvivor(row: OxTreeRow | undefined): OxTreeRow | undefined {
    for (let wanted = row; wanted; wanted = wanted.parent) {
      const { id } = wanted;
      const found = this.rows.find((candidate) => candidate.id === id);
      if (found) {
        return found;
      }
    }
    return undefined;
  }

  private findTabStop(): OxTreeRow | undefined {
    return (
      this.activeRow ?? this.rows.find((row) => !row.isRest && this.isSelected(row)) ?? this.rows[0]
    );
  }

  /** Finds the rows to draw, in their order. */
  private updateDrawnRows(): void {
    const { rows, heights } = this;
    if (!rows.length) {
      this.drawn = [];
      return;
    }
    const { top, bottom } = this.sight?.read() ?? firstSight;
    const first = heights.placeAt(top - reserve);
    const last = heights.placeAt(bottom + reserve);
    const dragged = this.findSurvivor(this.rowOf(this.dragDrop.activeDragElement));
    const drawn = new Set(rows.slice(first, last + 1));
    for (const row of [this.findTabStop(), dragged]) {
      if (row) {
        drawn.add(row);
      }
    }
    this.drawn = [...drawn].sort((one, other) => one.place - other.place);
  }

  private observeRows(): void {
    for (const element of this.sizes ? this.rowElements : []) {
      if (!this.observed.has(element)) {
        this.observed.add(element);
        this.sizes!.observe(element);
      }
    }
  }

  /** Puts the rows where their true heights place them, and leaves those in sight where they are. */
  private takeSizes(entries: ResizeObserverEntry[]): void {
    let changed = entries.map(({ target }) => target);
    const { width } = this.rowsElement.nativeElement.getBoundingClientRect();
    if (width && width !== this.width) {
      // Texts break in other places now.
      this.width = width;
      this.heights.forget();
      changed = [...changed, ...this.rowElements];
    }
    const measured = new Map<unknown, number>();
    for (const element of new Set(changed)) {
      const row = this.rowOf(element);
      if (!row) {
        this.observed.delete(element);
        this.sizes?.unobserve(element);
      } else if (width) {
        measured.set(row.id, element.getBoundingClientRect().height);
      }
    }
    const { top } = this.sight?.read() ?? firstSight;
    const anchor = this.heights.placeAt(top);
    const edge = this.heights.topOf(anchor);
    this.heights.estimate(measured);
    if (this.heights.measure(measured)) {
      const distance = this.heights.topOf(anchor) - edge;
      this.redraw();
      if (distance) {
        this.sight?.scrollBy(distance);
      }
    }
  }
}

function isCommand({ ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
  return ctrlKey || metaKey || altKey;
}

/** Whether the key belongs to an input inside a row. */
function isTyped({ target }: KeyboardEvent): boolean {
  return (target as Element).matches('input, textarea, select, [contenteditable]');
}
