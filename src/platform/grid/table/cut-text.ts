/** Gives a cell whose text is cut off that text as its title, which the tooltip around it shows. */
export function titleCutText({ target }: Event): void {
  const element = (target as Element).closest<HTMLElement>('.ox-text-ellipsis');
  if (!element) {
    return;
  }
  if (element.scrollWidth > element.clientWidth) {
    element.title = element.textContent.trim();
  } else {
    element.removeAttribute('title');
  }
}

/** Tells how wide texts are in an element, in pixels, by their letters: laying them out takes long. */
export function createTextMeasure(element: HTMLElement): (text: string) => number {
  const context = document.createElement('canvas').getContext('2d')!;
  context.font = getComputedStyle(element).font;
  const sample = element.appendChild(document.createElement('span'));
  sample.textContent = 'Sample';
  // Devices may draw all texts larger than they say.
  const scale = sample.getBoundingClientRect().width / context.measureText('Sample').width;
  sample.remove();
  const widths = new Map<string, number>();
  return (text) => {
    let sum = 0;
    for (const letter of text) {
      let width = widths.get(letter);
      if (width === undefined) {
        width = scale * context.measureText(letter).width;
        widths.set(letter, width);
      }
      sum += width;
    }
    return sum;
  };
}
