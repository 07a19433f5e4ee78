/** Keeps keys that are pressed while the server works on the rows, and presses them again afterwards. */
export class OxKeyBuffer {
  private keys: KeyboardEvent[] = [];

  add(event: KeyboardEvent): void {
    event.preventDefault();
    if (!['Shift', 'Control', 'Alt', 'Meta'].includes(event.key)) {
      this.keys.push(event);
    }
  }

  /** Gives the keys to whatever has the focus by then; letters become a text in an input. */
  replay(): void {
    const { keys } = this;
    this.keys = [];
    for (const event of keys) {
      const target = document.activeElement;
      const isTyped = event.key.length === 1 && !event.ctrlKey && !event.metaKey;
      if (isTyped && target instanceof HTMLInputElement && target.type !== 'checkbox') {
        const { value, selectionStart, selectionEnd } = target;
        target.setRangeText(
          event.key,
          selectionStart ?? value.length,
          selectionEnd ?? value.length,
          'end',
        );
        target.dispatchEvent(new InputEvent('input', { bubbles: true, data: event.key }));
      } else {
        target?.dispatchEvent(new KeyboardEvent(event.type, event));
      }
    }
  }
}
