/**
 * Gives pressed buttons the focus in Safari, too, which leaves out those without a `tabindex` of their
 * own: a popup or dialog would lead back to nowhere, and a field wouldn't learn that it was left.
 */
export function focusPressed(): void {
  document.addEventListener(
    'mousedown',
    ({ target }) => {
      const button = (target as Element).closest('button');
      if (button && !button.hasAttribute('tabindex')) {
        button.tabIndex = 0;
      }
    },
    true,
  );
}
