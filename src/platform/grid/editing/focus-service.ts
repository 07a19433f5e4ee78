import { Injectable } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxObjectManager } from '@platform/core/objects/object-manager';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxGrid } from '../grid';

/** What takes the focus in an element, the most likely one first. */
const focusable = ['input', 'textarea', '[role="combobox"]', 'button'];

/** Lets applications put the focus into grids. */
@Injectable({ providedIn: 'root' })
export class OxFocusService extends OxServiceBase {
  constructor(
    sharedService: OxSharedService,
    private readonly objects: OxObjectManager,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxFocusService', configKey: 'ox.focus' };
  }

  /** Focuses a cell of the grid that the element stands in. Both indices begin with 0. */
  focusCell(gridElement: Element, rowIndex: number, columnIndex: number): void {
    const grid = this.objects.findParentComponent(gridElement, ':has(> .ox-grid-frame)');
    if (grid instanceof OxGrid) {
      const slot = grid.slots.slotOf(rowIndex);
      if (grid.slots.rowAt(slot)) {
        grid.activeCell.focus(slot, Math.max(columnIndex, 0) + 1);
      }
    }
  }

  /** Focuses the control around an element, or the element itself where there is none. */
  setFocusToElementComponent(element: HTMLElement): void {
    const component = this.objects.findClosestComponent(element);
    const cell = element.closest('[aria-colindex]');
    const isPlainBox =
      element.matches('input[type="checkbox"]') && !(component instanceof OxCheckBox);
    // Around a plain element in a cell there is only what the grid stands in.
    const isControl =
      component instanceof OxBaseComponent &&
      (!cell || cell.contains(component.elementReference.nativeElement));
    if (isControl && !isPlainBox) {
      component.setFocus(true);
    } else {
      element.focus();
    }
  }

  getFocusableChildElement(element: Element): HTMLElement | undefined {
    return (
      focusable
        .map((selector) => element.querySelector<HTMLElement>(selector))
        .find((child) => child !== null) ?? undefined
    );
  }

  /** The first control in a row of a grid, from one column on. */
  findNextFocusableInRow(
    gridElement: Element,
    rowIndex: number,
    columnIndex: number,
  ): HTMLElement | undefined {
    const cells = gridElement.querySelectorAll(`[aria-rowindex="${rowIndex + 2}"] > td`);
    return Array.from(cells)
      .filter((cell) => Number(cell.getAttribute('aria-colindex')) > columnIndex)
      .map((cell) => this.getFocusableChildElement(cell))
      .find((child) => child !== undefined);
  }
}
