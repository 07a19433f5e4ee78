/*
 * Pins the exact markup that formatMarkdown returns for emphasis, lists and links.
 */
import { formatMarkdown } from './chat-markdown';

describe('formatMarkdown', () => {
  // The break between two items stays, as does the last one; a link loses its title.
  it.each([
    ['Use **this**.', '<p>Use <strong>this</strong>.</p>'],
    ['- One\n- Two', '<ul>\n<li>One</li>\n<li>Two</li></ul>\n'],
    ['First:\n\n1. One', '<p>First:</p><ol><li>One</li></ol>\n'],
    [
      '[**Help**](https://a.example/?b="c "Title")',
      '<p><a class="ox-chat-link" target="_blank" href="https://a.example/?b=&quot;c">' +
        '<strong>Help</strong><i class="mdi mdi-open-in-new mdi-14px"></i></a></p>',
    ],
  ])('writes %s as markup', (text, html) => expect(formatMarkdown(text)).toBe(html));
});
