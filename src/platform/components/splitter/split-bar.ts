import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewEncapsulation,
  afterNextRender,
  inject,
} from '@angular/core';
import { followPointer } from '../gestures/follow-pointer';
import { panesToResize, toPixels, toSize } from './pane-sizes';
import type { OxSplitter } from './splitter';
import type { OxSplitterPaneModel } from './splitter-model';
import { splitterStrings } from './splitter-strings';

/** How far an arrow key moves a bar, in pixels. */
const keyStep = 20;

/** A pointer that moves less than this presses the bar, in pixels. */
const slackDistance = 4;

/** Where a bar stands and may go: the size of the pane before it, in pixels. */
interface BarRange {
  size: number;
  least: number;
  most: number;
  /** The size of both panes together. */
  total: number;
}

/** The bar between two panes: it resizes them, and a press closes or opens one that allows it. */
@Component({
  selector: 'ox-split-bar',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    @if (collapsiblePane) {
      <i class="mdi" [class]="collapseIcon" aria-hidden="true"></i>
    }
  `,
  host: {
    // Who opens a screen by its address wants to read, not to resize.
    class: 'ox-skip-auto-tab-index',
    role: 'separator',
    'aria-valuenow': '50',
    '[attr.aria-label]': 'strings.resize',
    '[attr.aria-orientation]': 'splitter.isVertical ? "horizontal" : "vertical"',
    '[attr.tabindex]': 'mayResize || collapsiblePane ? 0 : null',
    '[class.ox-split-bar-fixed]': '!mayResize',
    '(focus)': 'describe()',
    '(pointerdown)': 'drag($event)',
    '(touchstart)': '$event.stopPropagation()',
    '(click)': 'press($event)',
    '(keydown)': 'useKey($event)',
  },
})
export class OxSplitBar {
  @Input({ required: true }) splitter!: OxSplitter;
  @Input({ required: true }) before!: OxSplitterPaneModel;
  @Input({ required: true }) after!: OxSplitterPaneModel;

  protected readonly strings = splitterStrings;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Whether the last press became a drag; the browser ends it with a click all the same. */
  private isDragged = false;

  constructor() {
    // Before that, neither pane has its size.
    afterNextRender({ read: () => this.describe() });
  }

  private get neighbours(): OxSplitterPaneModel[] {
    return [this.before, this.after];
  }

  protected get mayResize(): boolean {
    return this.neighbours.every(({ resizable, collapsed }) => resizable !== false && !collapsed);
  }

  /** The pane that a press closes or opens. */
  protected get collapsiblePane(): OxSplitterPaneModel | undefined {
    const panes = this.neighbours.filter(({ collapsible }) => collapsible);
    return panes.find(({ collapsed }) => collapsed) ?? panes[0];
  }

  /** An arrow that tells where the bar goes. */
  protected get collapseIcon(): string {
    const pane = this.collapsiblePane;
    const isToStart = (pane === this.before) === !pane?.collapsed;
    if (this.splitter.isVertical) {
      return isToStart ? 'mdi-chevron-up' : 'mdi-chevron-down';
    }
    return isToStart ? 'mdi-chevron-left' : 'mdi-chevron-right';
  }

  // Using the bar

  protected drag(press: PointerEvent): void {
    const { splitter } = this;
    const { zone } = splitter.oxComponentShared;
    const range = this.measure();
    this.isDragged = false;
    // Gestures of the page around would take the drag for a swipe.
    press.stopPropagation();
    if (!this.mayResize) {
      return;
    }
    const move = (event: PointerEvent) => {
      const distance = splitter.isVertical
        ? event.clientY - press.clientY
        : event.clientX - press.clientX;
      if (!this.isDragged && Math.abs(distance) >= slackDistance) {
        this.isDragged = true;
        splitter.pauseSizeReports();
        zone.run(() => splitter.oxEventHandler('oxOnSplitBarDragStart', event));
      }
      if (this.isDragged) {
        this.moveTo(range.size + distance, range);
      }
    };
    const sizes = this.neighbours.map(({ size }) => size);
    followPointer(press, zone, move, (event) => {
      if (this.isDragged) {
        this.reportSizes(sizes);
        splitter.resumeSizeReports();
        splitter.oxEventHandler('oxOnSplitBarDragEnd', event);
      }
    });
  }

  protected press(event: Event): void {
    if (this.isDragged) {
      return;
    }
    this.splitter.oxEventHandler('oxOnSplitBarClick', event);
    const pane = this.collapsiblePane;
    if (pane) {
      pane.collapsed = !pane.collapsed;
      this.splitter.handleEvents('oxOnCollapsedChange', pane, pane.collapsed);
    }
  }

  protected useKey(event: KeyboardEvent): void {
    const range = this.measure();
    const [back, forward] = this.splitter.isVertical
      ? ['ArrowUp', 'ArrowDown']
      : ['ArrowLeft', 'ArrowRight'];
    const places: Record<string, number> = {
      [back]: range.size - keyStep,
      [forward]: range.size + keyStep,
      Home: range.least,
      End: range.most,
    };
    if (event.key === 'Enter') {
      this.isDragged = false;
      this.press(event);
    } else if (event.key in places && this.mayResize) {
      const sizes = this.neighbours.map(({ size }) => size);
      this.moveTo(places[event.key], range);
      this.reportSizes(sizes);
    } else {
      return;
    }
    event.preventDefault();
  }

  // Sizes

  private measure(): BarRange {
    const { extent } = this.splitter;
    const [before, after] = this.neighbours.map((pane) => ({
      size: this.splitter.sizeOf(pane),
      least: pane.min ? toPixels(pane.min, extent) : 0,
      most: pane.max ? toPixels(pane.max, extent) : Infinity,
    }));
    const total = before.size + after.size;
    return {
      size: before.size,
      least: Math.max(before.least, total - after.most),
      most: Math.min(before.most, total - after.least),
      total,
    };
  }

  private moveTo(place: number, { least, most, total }: BarRange): void {
    const { extent, openPanes } = this.splitter;
    const size = Math.max(least, Math.min(place, most));
    for (const pane of panesToResize(this.neighbours, openPanes)) {
      pane.size = toSize(pane === this.before ? size : total - size, extent, pane.size);
    }
    this.splitter.layOut();
  }

  private reportSizes(formerSizes: (string | undefined)[]): void {
    this.neighbours
      .filter(({ size }, index) => size !== formerSizes[index])
      .forEach((pane) => this.splitter.handleEvents('oxOnSizeChange', pane, pane.size));
    this.describe();
  }

  /** Tells those who can't see it where the bar stands. */
  protected describe(): void {
    const { size, total } = this.measure();
    this.element.setAttribute('aria-valuenow', String(Math.round((size / total) * 100) || 0));
  }
}
