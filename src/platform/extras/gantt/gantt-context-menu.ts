/*
 * Opens a popup menu beside a cell with the entries that apply to its task, and reports the chosen
 * one. Toggling remembers the task before it opens the popup, and choosing relies on that to tell
 * the entry and the gantt which task is meant. At most one popup is held at a time.
 */
import { inject } from '@angular/core';
import { OxMenu } from '@platform/components/menu/menu';
import type { OxMenuEntry } from '@platform/components/menu/menu-entry';
import { menuStrings } from '@platform/components/menu/menu-strings';
import type { OxChartId } from '@platform/extras/kit/gantt/chart-types';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxGanttOperations } from './gantt-operations';
import { OxGanttEvent } from './gantt-event';
import type { OxGanttContextMenuItem } from './gantt-model';

/** The menu that a cell opens for its task. */
export class OxGanttContextMenu {
  /**
   * Injected while the object is being made, so it has to be created within an injection context.
   */
  private readonly popups = inject(OxPopupService);
  private popup?: OxPopupRef;
  private taskId?: OxChartId;

  constructor(private readonly gantt: OxGanttOperations) {}

  /** Opens the menu beside a cell, or closes it; a task without entries has none. */
  toggle(cell: HTMLElement, taskId: OxChartId): void {
    const task = this.gantt.tasks.find(taskId);
    // An entry without a rule for hiding is shown for every task.
    const items = task
      ? (this.gantt.model.contextMenus ?? []).filter(({ hide }) => !hide?.(task))
      : [];
    if (!items.length) {
      return;
    }
    // Has to be read before closing, which would make it false. While the menu is open, a press
    // only closes it, even if it comes from another cell.
    const wasOpen = this.popup?.isOpen;
    this.close();
    if (!wasOpen) {
      this.taskId = taskId;
      this.open(cell, items);
    }
  }

  choose(item: OxGanttContextMenuItem): void {
    // The task is written into the model's own entry, which all tasks share, so it holds only
    // until the next choice. It is set before the event, whose listeners get this entry.
    item.taskId = this.taskId;
    this.gantt.selectTask(this.taskId!);
    this.gantt.callBackEvent(OxGanttEvent.contextMenuClick, item);
    this.close();
  }

  close(): void {
    this.popup?.close();
    this.popup = undefined;
  }

  private open(anchor: HTMLElement, items: OxGanttContextMenuItem[]): void {
    // Each menu entry carries its item along, so the choice leads back to the model's entry
    // without a search by its label.
    this.popup = this.popups.open(OxMenu, {
      anchor,
      owner: anchor,
      gap: 5,
      classes: 'ox-popup-menu ox-gantt-menu',
      inputs: {
        entries: items.map((item) => ({ item, text: item.label })),
        label: menuStrings.actions,
        choose: ({ item }: OxMenuEntry<OxGanttContextMenuItem>) => this.choose(item),
      },
    });
  }
}
