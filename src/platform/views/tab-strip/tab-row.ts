import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  Injector,
  Input,
  NgZone,
  afterNextRender,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnChanges, OnDestroy } from '@angular/core';

/** How much of the row a button moves: a tab that was in sight stays there. */
const step = 0.75;

/**
 * The tabs of a strip. Where they have no room side by side, the selected one is scrolled into sight, and
 * buttons scroll to the others. Those who use keys or a screen reader go along the tabs themselves.
 */
@Component({
  selector: '[oxTabRow]',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @if (hasButtons) {
      <button
        type="button"
        class="ox-tab-scroll mdi mdi-chevron-left"
        tabindex="-1"
        aria-hidden="true"
        [disabled]="isAtStart"
        (click)="scroll(-step)"
      ></button>
    }
    <ng-content />
    @if (hasButtons) {
      <button
        type="button"
        class="ox-tab-scroll mdi mdi-chevron-right"
        tabindex="-1"
        aria-hidden="true"
        [disabled]="isAtEnd"
        (click)="scroll(step)"
      ></button>
    }
  `,
})
export class OxTabRow implements AfterViewInit, OnChanges, OnDestroy {
  /** Whether there are buttons always, when there is something to scroll, or never. */
  @Input() scrollButtons?: 'auto' | 'visible';
  @Input() selectedTab?: unknown;
  @Input() tabCount = 0;

  protected readonly step = step;
  protected hasButtons = false;
  protected isAtStart = true;
  protected isAtEnd = false;
  private sizes?: ResizeObserver;
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly injector = inject(Injector);
  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);

  ngOnChanges(): void {
    afterNextRender(() => this.update(), { injector: this.injector });
  }

  ngAfterViewInit(): void {
    this.zone.runOutsideAngular(() => {
      this.row.addEventListener('scroll', () => this.measure(), { passive: true });
      if (typeof ResizeObserver !== 'undefined') {
        this.sizes = new ResizeObserver(() => this.update());
        this.sizes.observe(this.row);
      }
    });
  }

  ngOnDestroy(): void {
    this.sizes?.disconnect();
  }

  protected scroll(share: number): void {
    this.row.scrollLeft += share * this.row.clientWidth;
  }

  private update(): void {
    this.measure();
    this.revealSelectedTab();
  }

  /** Works out which buttons there are to press. */
  private measure(): void {
    const { buttonWidth, scrollButtons } = this;
    const { clientWidth, scrollLeft, scrollWidth } = this.row;
    const isOverfull = scrollWidth - 2 * buttonWidth > clientWidth;
    const hasButtons = scrollButtons === 'visible' || (scrollButtons === 'auto' && isOverfull);
    const isAtStart = scrollLeft <= 0;
    // Widths are rounded.
    const isAtEnd = scrollLeft + clientWidth >= scrollWidth - 1;
    if (
      hasButtons !== this.hasButtons ||
      isAtStart !== this.isAtStart ||
      isAtEnd !== this.isAtEnd
    ) {
      Object.assign(this, { hasButtons, isAtStart, isAtEnd });
      this.changeDetector.detectChanges();
    }
  }

  /** Scrolls the row, and never the page. */
  private revealSelectedTab(): void {
    const { buttonWidth, row } = this;
    const tab = row.querySelector<HTMLElement>('[aria-selected="true"]');
    if (tab) {
      const leftmost = tab.offsetLeft + tab.offsetWidth + buttonWidth - row.clientWidth;
      row.scrollLeft = Math.max(leftmost, Math.min(row.scrollLeft, tab.offsetLeft - buttonWidth));
    }
  }

  /** How much of the tabs each button covers. */
  private get buttonWidth(): number {
    return this.row.querySelector<HTMLElement>('.ox-tab-scroll')?.offsetWidth ?? 0;
  }
}
