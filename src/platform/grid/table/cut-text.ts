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
