/** The ancestors that cut an element off and may scroll it, nearest first. */
export function findScrollFrames(element: HTMLElement): HTMLElement[] {
  const frames: HTMLElement[] = [];
  for (let frame = element.parentElement; frame; frame = frame.parentElement) {
    if (getComputedStyle(frame).overflowY !== 'visible') {
      frames.push(frame);
    }
  }
  return frames;
}
