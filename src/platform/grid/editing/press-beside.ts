import type { OxPopupService } from '@platform/kit/popup/popup-service';

const panel = 'ox-base-sliding-panel';

/**
 * Tells of presses that leave the edited row for something else on the screen. Popups of the grid belong
 * to it; in a dialog, or in a panel beside the grid, the user may look something up.
 */
export function followPressesBeside(
  element: HTMLElement,
  popups: OxPopupService,
  onPress: () => void,
): () => void {
  const listener = ({ target }: Event) => {
    const pressed = target as Element;
    const isInOtherPanel = pressed.closest(panel) && !pressed.closest(panel)!.contains(element);
    const isInDialog = pressed.closest('[aria-modal="true"]');
    if (!isInOtherPanel && !isInDialog && !popups.isWithin(element, pressed)) {
      onPress();
    }
  };
  // Before the press itself counts: a button may want the rows as they are then.
  document.addEventListener('mouseup', listener, true);
  return () => document.removeEventListener('mouseup', listener, true);
}
