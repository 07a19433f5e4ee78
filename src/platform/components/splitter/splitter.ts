import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ContentChildren,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  QueryList,
  ViewChildren,
  ViewEncapsulation,
} from '@angular/core';
import type { AfterContentChecked, AfterViewInit } from '@angular/core';
import { OxEvents } from '@platform/core/events';
import type { OxComponentEventArgs } from '../base/component-model';
import { OxDesignableComponent } from '../base/designable-component';
import { getLayoutValue } from '../base/layout-value';
import { ModelField } from '../base/model-field';
import { createSizeBroadcaster } from '../base/size-broadcaster';
import { isFiller } from './pane-sizes';
import { OxSplitBar } from './split-bar';
import type { OxSplitterModel, OxSplitterPaneEvent, OxSplitterPaneModel } from './splitter-model';
import { OxSplitterPane } from './splitter-pane';

/**
 * Panes side by side or one above the other, with bars between them by which the user resizes them.
 * They come from the model and from the `ox-splitter-pane` elements inside the splitter. It fills its
 * parent, which needs a height. A pane without a size takes what the others leave.
 */
@Component({
  selector: 'ox-splitter',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxSplitBar],
  templateUrl: './splitter.html',
  styleUrl: './splitter.scss',
})
export class OxSplitter
  extends OxDesignableComponent<OxSplitterModel>
  implements AfterContentChecked, AfterViewInit
{
  @Input() @ModelField() panes?: OxSplitterPaneModel[];
  @Input() @ModelField() orientation?: string;

  @Output() readonly oxOnSplitBarClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnSplitBarDragStart = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnSplitBarDragEnd = new EventEmitter<OxComponentEventArgs>();

  @ContentChildren(OxSplitterPane) private readonly children!: QueryList<OxSplitterPane>;
  @ViewChildren('paneElement') private readonly elements!: QueryList<ElementRef<HTMLElement>>;

  /** The panes that are in the page. Once shown, a pane stays there, so that its content is kept. */
  filteredData: OxSplitterPaneModel[] = [];
  private sizeBroadcaster?: ResizeObserver;
  /** The first pane that scrolls, whose size is broadcast. */
  private observedPane?: HTMLElement;

  override getDefaultModel(): Partial<OxSplitterModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSplitter',
      configKey: 'ox-splitter',
      orientation: '',
    };
  }

  ngAfterContentChecked(): void {
    const panes = [...(this.panes ?? []), ...this.children.map((child) => child.getModel())];
    this.filteredData = panes.filter((pane) => !pane.hidden || this.filteredData.includes(pane));
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.initResizeObserver();
  }

  private initResizeObserver(): void {
    const index = this.filteredData.findIndex(({ scrollable }) => scrollable !== false);
    this.observedPane = this.elements.get(index)?.nativeElement;
    if (this.observedPane) {
      this.sizeBroadcaster = createSizeBroadcaster(
        OxEvents.OxParentSizeChanged,
        this.oxComponentShared,
      );
      this.subs.sink = () => this.sizeBroadcaster?.disconnect();
      this.resumeSizeReports();
    }
  }

  /** Whoever lays out anew for a size waits until the user has found the one he wants. */
  pauseSizeReports(): void {
    this.sizeBroadcaster?.disconnect();
  }

  /** Reports the present size, too. */
  resumeSizeReports(): void {
    if (this.observedPane) {
      this.sizeBroadcaster?.observe(this.observedPane);
    }
  }

  /** Raises an event of a pane: on the pane when somebody listens there, otherwise on the splitter. */
  handleEvents(eventId: OxSplitterPaneEvent, pane: OxSplitterPaneModel, event: unknown): void {
    const emitter = pane[eventId];
    if (emitter?.observed) {
      emitter.emit({ eventId, event, model: pane });
    } else {
      this.oxEventHandler(eventId, { event, model: pane });
    }
  }

  // Layout

  get isVertical(): boolean {
    return this.orientation === 'vertical';
  }

  get openPanes(): OxSplitterPaneModel[] {
    return this.filteredData.filter(({ hidden, collapsed }) => !hidden && !collapsed);
  }

  /** The room for panes and bars, in pixels. */
  get extent(): number {
    return this.measure(this.oxComponentTopElement!.nativeElement);
  }

  /** What a pane measures, in pixels. */
  sizeOf(pane: OxSplitterPaneModel): number {
    return this.measure(this.elements.get(this.filteredData.indexOf(pane))!.nativeElement);
  }

  private measure(element: HTMLElement): number {
    const { width, height } = element.getBoundingClientRect();
    return this.isVertical ? height : width;
  }

  /** The pane on the other side of the bar before this one; the first in sight has no such bar. */
  protected paneBefore(pane: OxSplitterPaneModel): OxSplitterPaneModel | undefined {
    const before = this.filteredData.slice(0, this.filteredData.indexOf(pane));
    return pane.hidden ? undefined : before.findLast(({ hidden }) => !hidden);
  }

  protected styleOf(pane: OxSplitterPaneModel): Record<string, string> {
    const { openPanes } = this;
    if (!openPanes.includes(pane)) {
      return { display: 'none' };
    }
    const flex = isFiller(pane, openPanes) ? '1 1 0' : `0 1 ${getLayoutValue(pane.size)}`;
    if (openPanes.length === 1) {
      // The limits are meant for panes beside others.
      return { flex };
    }
    const side = this.isVertical ? 'height' : 'width';
    return {
      flex,
      [`min-${side}`]: getLayoutValue(pane.min),
      [`max-${side}`]: getLayoutValue(pane.max),
    };
  }

  /** Gives the panes their sizes at once, without Angular. */
  layOut(): void {
    this.elements.forEach(({ nativeElement }, index) =>
      Object.assign(nativeElement.style, this.styleOf(this.filteredData[index])),
    );
  }
}
