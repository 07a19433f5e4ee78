import { ChangeDetectorRef, Directive, ElementRef, Input, NgZone, inject } from '@angular/core';
import type { AfterViewChecked, DoCheck, OnDestroy } from '@angular/core';

/**
 * Shows the first entries of a long list, and more once the last of them is in sight. The element it
 * stands on draws `shown`, one child each.
 */
@Directive({ selector: '[oxGrowingList]', exportAs: 'oxGrowingList' })
export class OxGrowingList<T> implements DoCheck, AfterViewChecked, OnDestroy {
  @Input({ required: true, alias: 'oxGrowingList' }) entries?: readonly T[];
  /** How many entries more are shown each time. */
  @Input() step = 50;

  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  shown: readonly T[] = [];
  private limit = 0;
  private known?: readonly T[];
  private lastChild?: Element | null;
  private observer?: IntersectionObserver;
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly zone = inject(NgZone);

  ngDoCheck(): void {
    const { entries = [] } = this;
    if (entries !== this.known) {
      this.known = entries;
      this.limit = this.step;
    }
    this.shown = entries.length > this.limit ? entries.slice(0, this.limit) : entries;
  }

  ngAfterViewChecked(): void {
    const lastChild = this.hasMore ? this.element.lastElementChild : undefined;
    if (lastChild !== this.lastChild && typeof IntersectionObserver !== 'undefined') {
      this.lastChild = lastChild;
      this.observer?.disconnect();
      if (lastChild) {
        this.observer ??= this.createObserver();
        this.observer.observe(lastChild);
      }
    }
  }

  ngOnDestroy(): void {
    this.observer?.disconnect();
  }

  get hasMore(): boolean {
    return this.shown.length < (this.entries?.length ?? 0);
  }

  /** Draws the entry at an index, with all before it. */
  showUpTo(index: number): void {
    if (index >= this.limit) {
      this.limit = index + this.step;
      this.changeDetector.detectChanges();
    }
  }

  private createObserver(): IntersectionObserver {
    return new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) {
        this.zone.run(() => this.showUpTo(this.limit));
      }
    });
  }
}
