/** Puts the text of an entry behind what is typed, marked so that typing on replaces it. */
export function completeText(input: HTMLInputElement, text: string): void {
  const typed = input.value;
  input.value = typed + text.slice(typed.length);
  input.setSelectionRange(typed.length, input.value.length);
}
