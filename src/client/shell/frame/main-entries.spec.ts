/*
 * Runs shownEntries over the three entry lists and compares the ids that are left, joined in list
 * order, so that a wrong order fails as well.
 */
import { footerEntries, homeEntries, menuEntries, shownEntries } from './main-entries';
import type { MainEntry, MainLayout } from './main-entries';

describe('shownEntries', () => {
  // The view is hidden too, yet the viewer stays in the footer and on the home screen, whose
  // entries for it have no hiddenBy.
  const hidden = { search: 'hide', home: 'hide', approvalRequests: 'hide', view: 'hide' } as const;

  // The third row shows that 'show' for capture does not make up for the missing right.
  it.each<[string, readonly MainEntry[], MainLayout, string]>([
    ['menu', menuEntries, { canCapture: true }, 'search View capture workflow approvalRequests'],
    ['menu', menuEntries, { canCapture: true, tabs: hidden }, 'capture workflow'],
    [
      'menu',
      menuEntries,
      { canCapture: false, tabs: { search: 'show', capture: 'show' } },
      'search View workflow approvalRequests',
    ],
    [
      'footer',
      footerEntries,
      { canCapture: true, tabs: hidden },
      'footer-capture footer-viewer footer-workflow',
    ],
    [
      'home screen',
      homeEntries,
      { canCapture: false, tabs: hidden },
      'viewer workflow approvalRequests',
    ],
  ])('leaves the %s what layout and rights allow', (_place, entries, layout, ids) => {
    expect(
      shownEntries(entries, layout)
        .map(({ id }) => id)
        .join(' '),
    ).toBe(ids);
  });
});
