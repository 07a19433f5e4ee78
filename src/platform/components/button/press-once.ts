/** Lets a held Enter key press a button only once: it would also press what comes next. */
export function pressOnce(event: Event): void {
  if ((event as KeyboardEvent).repeat) {
    event.preventDefault();
  }
}
