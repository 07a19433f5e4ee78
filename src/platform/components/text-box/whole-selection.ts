/** Changes the text of an input. Where all of it was selected, it is again: the next key replaces it. */
export function keepWholeSelection(input: HTMLInputElement, change: () => void): void {
  const isWhollySelected = !input.selectionStart && input.selectionEnd === input.value.length;
  change();
  if (isWhollySelected) {
    input.select();
  }
}
