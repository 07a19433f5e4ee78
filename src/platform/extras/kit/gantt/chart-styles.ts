/** The library's styles are a file of their own, which the build makes and only charts need. */
const styleSheet = 'gantt.css';

/**
 * Links the styles of charts once, and tells when they are there, or can't be had. The next chart asks
 * for them again then.
 */
export function linkChartStyles(done: () => void): void {
  let link = document.querySelector<HTMLLinkElement>(`link[href="${styleSheet}"]`);
  if (link?.sheet) {
    done();
    return;
  }
  if (!link) {
    link = document.createElement('link');
    link.rel = 'stylesheet';
    link.href = styleSheet;
    document.head.append(link);
  }
  link.addEventListener('load', done, { once: true });
  link.addEventListener(
    'error',
    () => {
      link.remove();
      done();
    },
    { once: true },
  );
}
