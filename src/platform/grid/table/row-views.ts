import { Directive, Input, TemplateRef, ViewContainerRef, inject } from '@angular/core';
import type { EmbeddedViewRef } from '@angular/core';

interface OxRowContext<TRow> {
  $implicit: TRow;
}

/**
 * Draws its template for each row, in their order. Browsers take the focus from what is moved, so that,
 * unlike with `@for`, the element that has it stays where it is and the others are arranged around it.
 */
@Directive({ selector: '[oxGridRows]' })
export class OxGridRowViews<TRow extends object> {
  private readonly views = new Map<TRow, EmbeddedViewRef<OxRowContext<TRow>>>();
  private readonly template = inject<TemplateRef<OxRowContext<TRow>>>(TemplateRef);
  private readonly container = inject(ViewContainerRef);

  @Input({ required: true })
  set oxGridRowsOf(rows: readonly TRow[]) {
    const { views, container } = this;
    const wanted = new Set(rows);
    for (const [row, view] of views) {
      if (!wanted.has(row)) {
        view.destroy();
        views.delete(row);
      }
    }
    const misplaced = this.findMisplaced(rows);
    misplaced.forEach((view) => container.detach(container.indexOf(view)));
    rows.forEach((row, index) => {
      const view = views.get(row);
      if (!view) {
        views.set(row, container.createEmbeddedView(this.template, { $implicit: row }, index));
      } else if (misplaced.has(view)) {
        container.insert(view, index);
      }
    });
  }

  /** The elements that stand on the wrong side of others, seen from the one with the focus. */
  private findMisplaced(rows: readonly TRow[]): Set<EmbeddedViewRef<unknown>> {
    const { container } = this;
    const places = new Map(
      Array.from({ length: container.length }, (_, place) => [container.get(place), place]),
    );
    const views = rows.map((row) => this.views.get(row)).filter((view) => view !== undefined);
    const { activeElement } = document;
    const focused = views.findIndex(({ rootNodes: [row] }) => row.contains(activeElement));
    const start = focused < 0 ? Math.floor(views.length / 2) : focused;
    const misplaced = new Set<EmbeddedViewRef<unknown>>();
    for (const step of [1, -1]) {
      let last = places.get(views[start])!;
      for (let index = start + step; views[index]; index += step) {
        const place = places.get(views[index])!;
        if ((place - last) * step > 0) {
          last = place;
        } else {
          misplaced.add(views[index]);
        }
      }
    }
    return misplaced;
  }

  static ngTemplateContextGuard<TRow extends object>(
    _directive: OxGridRowViews<TRow>,
    _context: unknown,
  ): _context is OxRowContext<TRow> {
    return true;
  }
}
