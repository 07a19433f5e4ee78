import { oxStrEqCi } from '@platform/core/utils/text';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxActionsModel } from '@platform/shell/actions/action-items';
import type { OxGrid } from '../grid';

/** Keys that mean nothing to a text that is being typed. */
const unusedByTexts = /^(F\d+|Insert)$/;

/** Runs the actions that a screen has bound to keys. */
export class OxGridActionKeys {
  constructor(private readonly grid: OxGrid) {}

  /** Answers a key that was pressed in a row and that nobody has used. */
  handle(event: KeyboardEvent): void {
    const { key, keyCode, defaultPrevented, ctrlKey, metaKey, altKey } = event;
    const target = event.target as Element;
    const isTyping = !!target.closest('ox-grid-editor') && !unusedByTexts.test(key);
    const isFree = !defaultPrevented && !ctrlKey && !metaKey && !altKey && !isTyping;
    const isInRow = !!target.closest('.ox-grid-body');
    if (isFree && isInRow && this.findAndRunActions(key, this.grid.model.actions, keyCode)) {
      event.preventDefault();
    }
  }

  /** Runs the first action for a key, those in the toolbar before others; false when there is none. */
  findAndRunActions(
    key: string,
    models: readonly OxActionsModel[] | undefined,
    keyCode: number,
  ): boolean {
    const found = (models ?? []).flatMap((model) =>
      (model.data ?? [])
        .filter(({ keyBindings }) => keyBindings?.some((binding) => oxStrEqCi(binding, key)))
        .filter(({ disabled, hidden, readonly }) => !disabled && !hidden && !readonly)
        .map((actionItem) => ({ model, actionItem })),
    );
    const { model, actionItem } =
      found.find((candidate) => candidate.actionItem.showInToolBar) ?? found[0] ?? {};
    if (!actionItem) {
      return false;
    }
    const run = (cancelled: boolean) => {
      if (!cancelled) {
        actionItem.onAction?.(model, actionItem);
      }
    };
    const data = { actionItem, keyCode };
    const queue = OxDataViewModelService.current;
    if (queue) {
      queue.runUIChangeEvent({ eventType: 'grid-action-trigger', data }, run);
    } else {
      run(false);
    }
    return true;
  }
}
