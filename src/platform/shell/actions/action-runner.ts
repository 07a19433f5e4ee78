import { dataLayer } from '@platform/data/data-layer';
import type { OxActionItem } from './action-items';

/** Whether a user could choose the action at the moment. */
function canRun({ disabled, hidden, inactive, readonly }: OxActionItem): boolean {
  return !disabled && !hidden && !inactive && !readonly;
}

/** Runs an action that was called by its shortcut, once the user's earlier actions are done. */
export function runAction(action: OxActionItem): void {
  if (!canRun(action)) {
    return;
  }
  takeOverTyping();
  const run = (cancelled: boolean) => {
    if (!cancelled && canRun(action)) {
      action.onAction?.({}, action);
    }
  };
  if (dataLayer.model) {
    const event = { eventType: 'dropdown-button-selection-change', data: action };
    dataLayer.model.runUIChangeEvent(event, run);
  } else {
    run(false);
  }
}

/** Fields take what was typed when they lose the focus, which a click would have done by now. */
function takeOverTyping(): void {
  const field = document.activeElement as HTMLElement | null;
  if (field?.matches('input, textarea, [contenteditable]')) {
    field.blur();
    field.focus({ preventScroll: true });
  }
}
