import { Subscription, merge } from 'rxjs';
import { OxDataFilter } from '@platform/data/criteria/data-filter';
import { OxRuleRowMatcher } from '@platform/data/criteria/row-matcher';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';

/** Follows the filter that an application sets on a grid, beside those of its user. */
export class OxGridOwnFilter {
  filter = new OxDataFilter();
  /** Changes whenever other rows may pass. */
  version = 0;
  private view?: OxDataView;
  private changes = this.follow();

  /** Lets the criteria refer to the view, and to what it knows of other ones. */
  useView(view: OxDataView): void {
    if (view !== this.view) {
      const { filter } = this;
      this.view = view;
      this.stop();
      this.filter = new OxRuleRowMatcher(view);
      this.filter.sort.set(filter.sort.get());
      if (filter.hasConditions()) {
        this.filter.set(filter.get()!);
      }
      this.changes = this.follow();
      this.version++;
    }
  }

  /** Looks again once a value has changed that the filter reads. */
  takeChange(column: string | undefined): void {
    if (column && this.filter.getColumns().includes(column)) {
      this.version++;
    }
  }

  execute(rows: OxDataRow[]): OxDataRow[] {
    return this.filter.execute(rows);
  }

  stop(): void {
    this.changes.unsubscribe();
  }

  private follow(): Subscription {
    const { filter } = this;
    return merge(
      filter.onCriteriaChange(),
      filter.sort.onCriteriaChange(),
      filter.getVariables().onChange(),
    ).subscribe(() => this.version++);
  }
}
