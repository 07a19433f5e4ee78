/**
 * Lets a held Enter key press a button only once, and a double press submit a form only once: the second
 * would also press what comes next.
 */
export function pressOnce(event: Event): void {
  if ((event as KeyboardEvent).repeat || (event as MouseEvent).detail > 1) {
    event.preventDefault();
  }
}
