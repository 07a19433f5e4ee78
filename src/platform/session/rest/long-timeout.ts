/** The longest wait that the browser's timers hold; longer ones would end at once. */
const longestWait = 2 ** 31 - 1;

/** `setTimeout` for a wait of any length; the function returned cancels it. */
export function setLongTimeout(handler: () => void, milliseconds: number): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = (left: number) => {
    const step = Math.min(left, longestWait);
    timer = setTimeout(() => (step < left ? wait(left - step) : handler()), step);
  };
  wait(milliseconds);
  return () => clearTimeout(timer);
}
