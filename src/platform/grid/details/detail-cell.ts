/*
 * Reports the height of an open detail cell to `measure` whenever it changes, from the creation of
 * the cell until it is destroyed.
 */
import { Directive, ElementRef, Input, NgZone, inject } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGridDetails } from './grid-details';

/** The cell with the details of a row, whose height moves the rows below. */
@Directive({ selector: 'td[oxGridDetail]' })
export class OxGridDetailCell implements OnInit, OnDestroy {
  @Input({ required: true }) oxGridDetail!: OxDataRow;
  @Input({ required: true }) details!: OxGridDetails;

  private sizes?: ResizeObserver;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);

  ngOnInit(): void {
    // Without the observer, the height that `toggle` took from the model stays in use.
    if (typeof ResizeObserver !== 'undefined') {
      // Resize callbacks outside the zone start no change detection; `measure` redraws the grid
      // itself, and only for a new height.
      this.zone.runOutsideAngular(() => {
        this.sizes = new ResizeObserver(() =>
          this.details.measure(this.oxGridDetail, this.element.offsetHeight),
        );
        this.sizes.observe(this.element);
      });
    }
  }

  ngOnDestroy(): void {
    this.sizes?.disconnect();
  }
}
