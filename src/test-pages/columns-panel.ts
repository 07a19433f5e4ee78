/*
 * Lets columns be reordered in a sliding panel and moved between a shown and a hidden list. Both
 * lists share the drag zone named columns, which is what ties them together. While a drag goes on,
 * the first three shown names are copied to order, and when it ends note() adds a line to moves,
 * so the data can be compared during and after a move.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDragDropList } from '@platform/components/drag-drop-list/drag-drop-list';
import type { OxDragDropListEvent } from '@platform/components/drag-drop-list/drag-drop-list-model';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';

/** A choice of columns that are put in order, more than a phone shows at once. */
@Component({
  selector: 'app-test-columns-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxCheckBox, OxDragDropList],
  template: `
    <div class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <h2>Shown</h2>
        <ox-drag-drop-list
          labelText="Shown"
          zone="columns"
          [data]="shown"
          [itemTemplate]="column"
          [itemStyle]="{ cursor: 'move' }"
          (oxOnDragOver)="order = shown.slice(0, 3).join(' ')"
          (oxOnDragEnd)="note($event.event)"
        />
        <ng-template #column let-name="item">
          <div class="column">
            <ox-check-box
              [labelText]="name"
              [value]="true"
              (oxOnValueChange)="shown.splice(shown.indexOf(name), 1)"
            />
            <i class="mdi mdi-arrow-up-down" aria-hidden="true"></i>
          </div>
        </ng-template>
        <h2>Hidden</h2>
        <ox-drag-drop-list labelText="Hidden" zone="columns" emptyText="None" [data]="hiddenOnes" />
        <output id="order">{{ order }}</output>
        <output id="moves">{{ moves.join(' ') }}</output>
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    .column {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: 44px;
      padding: 0 16px;
    }

    h2 {
      margin: 16px 16px 8px;
      font-size: 1rem;
    }
  `,
})
export class TestColumnsPanel extends OxBasePanel<OxSlidingPanelModel> {
  /**
   * The reference is fixed but the content is not: clearing a check box splices its name out of
   * this very array. Names must stay unique, because the splice finds them with indexOf.
   */
  protected readonly shown =
    'Title Created Size Type Owner Pages Version State Due Supplier Total Currency Paid Note Folder Workflow'.split(
      ' ',
    );
  protected readonly hiddenOnes: string[] = [];
  /** The first columns, as the data had them at the last step of a drag. */
  protected order = '';
  /** The moves that were told. */
  protected readonly moves: string[] = [];

  /**
   * Spreads the inherited defaults first, so that the two names given here win over any the base
   * class sets.
   */
  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'TestColumnsPanel',
      configKey: 'test-columns-panel',
    };
  }

  protected note({ item, oldIndex, index }: OxDragDropListEvent): void {
    // Moving Size from the third place to the first is written as Size:2-0, both positions counted
    // from zero.
    this.moves.push(`${item}:${oldIndex}-${index}`);
  }
}
