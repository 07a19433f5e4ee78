/*
 * Moves the data views to a tree node, one view after the other: first the rows of the nodes
 * above, from the outermost inwards, then the node's own view and row. Each step starts in the
 * callback of the one before, so a refusal stops the chain and reaches the caller as false. A
 * recursive view gets the node's filter before its row is looked up. Where a second view with the
 * suffixed name exists, its row is moved along.
 */
import { take } from 'rxjs';
import { oxStrEqCi } from '@platform/core/utils/text';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxViewChangeState } from '@platform/data/views/view-change';
import { placeholderValuesOf } from './tree-condition';
import type { OxTreeFilterSource, OxTreeNode, OxTreeViewModel } from './tree-model';

export const shadowSuffix = '-Tree';

type Callback = (success: boolean) => void;

/** A row that is to become the current one of its view. */
interface Target {
  view: string;
  rowId: string | undefined;
  /** The filter that a recursive view needs to hold the row. */
  filter?: OxTreeFilterSource;
}

/** Makes the rows of a node, and of the nodes above it, the current rows of their views. */
export class OxTreeRowSelector {
  constructor(
    private readonly model: OxTreeViewModel,
    private readonly dataModel: OxDataViewModelService,
    private readonly rowIdField: string,
    private readonly viewNameOf: (node: OxTreeNode) => string | undefined,
    private readonly isRecursiveView: (viewName: string) => boolean,
  ) {}

  select(node: OxTreeNode, callback: Callback): void {
    const view = this.viewNameOf(node);
    // The node's own view is filtered before any row above it moves. No undo function comes back
    // when the view isn't recursive, the node has no filter source or the data view doesn't exist.
    const undoFilter = view ? this.setFilter(this.targetOf(view, node), true) : undefined;
    const finish: Callback = (success) => {
      if (!success) {
        undoFilter?.();
      }
      callback(success);
    };
    this.selectEach(this.findTargetsAbove(node, view), (success) => {
      if (!success || !view) {
        // A node without a view is done once the rows above it are current.
        finish(success);
      } else if (undoFilter && node.sysRowID && !this.holds(view, node.sysRowID)) {
        // setRow reports success for a row it can't find, so after filtering the row has to be
        // checked here; otherwise a missing row would pass as selected and the filter would stay.
        finish(false);
      } else {
        this.setViewAndRow(view, node.sysRowID, finish);
      }
    });
  }

  private targetOf(view: string, node: OxTreeNode): Target {
    const filter = this.isRecursiveView(view) ? node.filterSource : undefined;
    return { view, rowId: node.sysRowID, filter };
  }

  /** The nearest row above of each other view, from the outermost on. */
  private findTargetsAbove(node: OxTreeNode, ownView: string | undefined): Target[] {
    const targets: Target[] = [];
    for (let above = node.parentNode; above; above = above.parentNode) {
      const view = this.viewNameOf(above);
      // Walking upwards, the first node met for a view wins. For a node in view C below B2, B1 and
      // A1, where B2 and B1 share view B, the result is A1, B2.
      const isKnown = view === ownView || targets.some((target) => target.view === view);
      if (view && above.sysRowID && !isKnown) {
        targets.unshift(this.targetOf(view, above));
      }
    }
    return targets;
  }

  private selectEach([target, ...rest]: Target[], callback: Callback): void {
    // The end of the recursion; a node with nothing above it arrives here at once.
    if (!target) {
      callback(true);
      return;
    }
    this.setFilter(target, false);
    this.setRow(target.view, target.rowId, (success) => {
      if (success) {
        this.selectEach(rest, callback);
      } else {
        callback(false);
      }
    });
  }

  /** Restricts a recursive view as the node's rows were. Returns what restores its former filter. */
  private setFilter(
    { view, filter }: Target,
    skipRegexReplaceAllDates: boolean,
  ): (() => void) | undefined {
    const dataView = filter && this.dataModel.view(view);
    if (!dataView) {
      return undefined;
    }
    // Has to be read before the new filter replaces it, since the undo function returns to this
    // value. A view that had no filter is cleared instead.
    const former = dataView.filter.get();
    dataView.filter.set(filter.text, {
      skipRegexReplaceAllDates,
      placeholderValue: placeholderValuesOf(filter.row),
    });
    return () => (former ? dataView.filter.set(former) : dataView.filter.clear());
  }

  private holds(view: string, rowId: string): boolean {
    const dataView = this.dataModel.view(view);
    // Row ids are compared as strings, so a numeric 12 in the data matches "12". A view that
    // doesn't exist counts as holding the row.
    return !dataView || dataView.data.some((row) => String(row[this.rowIdField]) === rowId);
  }

  /** Makes the view the current one, then the row. */
  private setViewAndRow(view: string, rowId: string | undefined, callback: Callback): void {
    const setRow = () => (rowId ? this.setRow(view, rowId, callback) : callback(true));
    const currentView = this.dataModel.currentBinding?.view;
    // No view change is needed if none is current or the current one is the view or its suffixed
    // twin: "Orders-Tree" already serves "orders".
    if (
      !currentView ||
      oxStrEqCi(currentView, view) ||
      oxStrEqCi(currentView, view + shadowSuffix)
    ) {
      setRow();
      return;
    }
    // A change that is still running is not interrupted; the selection fails instead.
    if (this.dataModel.viewChangeInProgress) {
      callback(false);
      return;
    }
    this.dataModel.setCurrentBinding(
      OxBindingService.parseBinding(view, true),
      undefined,
      undefined,
      (state) => {
        if (state === OxViewChangeState.Changed || state === OxViewChangeState.Unchanged) {
          // The row may move only once the view change has been answered. Unchanged counts as
          // success as well.
          setRow();
        } else if (state === OxViewChangeState.Cancelled) {
          callback(false);
        }
      },
    );
  }

  /** A row that the view doesn't hold counts as made current. */
  private setRow(view: string, rowId: string | undefined, callback: Callback): void {
    const dataView = this.dataModel.view(view);
    const isRow = (row: object) => String((row as never)[this.rowIdField]) === rowId;
    const previous = dataView?.dataRow();
    if (!dataView || (previous && isRow(previous))) {
      // The suffixed view may stand on another row even when the main one is already right, so it
      // is moved here too.
      this.moveShadow(view, isRow);
      callback(true);
      return;
    }
    const place = dataView.findRowIndex(isRow);
    if (place < 0) {
      callback(true);
      return;
    }
    // Taken before trySetRow, because onSetBindingRowChanged is told the place and row that were
    // left.
    const previousPlace = dataView.row;
    dataView
      .trySetRow(place)
      .pipe(take(1))
      .subscribe(({ cancelled }) => {
        // A refused move leaves the suffixed view where it was and sends no notice.
        if (!cancelled) {
          this.model.onSetBindingRowChanged?.(dataView, previousPlace, previous);
          this.moveShadow(view, isRow);
        }
        callback(!cancelled);
      });
  }

  private moveShadow(view: string, isRow: (row: object) => boolean): void {
    const shadow = this.dataModel.view(view + shadowSuffix);
    const place = shadow?.findRowIndex(isRow) ?? -1;
    if (place >= 0) {
      // The outcome isn't passed on: a refusal here doesn't fail the selection.
      shadow!.trySetRow(place).subscribe();
    }
  }
}
