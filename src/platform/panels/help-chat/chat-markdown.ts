import { Marked } from 'marked';
import { escapeHtml } from '@platform/core/escape-html';

const marked = new Marked({
  renderer: {
    link({ href, tokens }) {
      const text = this.parser.parseInline(tokens);
      const icon = '<i class="mdi mdi-open-in-new mdi-14px"></i>';
      return `<a class="ox-chat-link" target="_blank" href="${escapeHtml(href)}">${text}${icon}</a>`;
    },
    paragraph({ tokens }) {
      return `<p>${this.parser.parseInline(tokens)}</p>`;
    },
  },
});

/** Turns what a bot writes into markup, without the line breaks around lists and their items. */
export function formatMarkdown(text: string): string {
  return (marked.parse(text) as string)
    .replace(/(<\/(?:li|ul|ol)>)\n(?=<\/)/g, '$1')
    .replace(/(<\/p><[ou]l>)\n(?=<li>)/g, '$1');
}
