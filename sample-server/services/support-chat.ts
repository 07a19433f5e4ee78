import type { ServedFile } from './files.ts';
import type { Service } from '../operation.ts';

/** Shows what it was started with, where the vendor of the real chat would open a conversation. */
const loader = `window.supportChat = {
  start({ container, ...options }) {
    const list = document.createElement('dl');
    for (const [name, value] of Object.entries(options)) {
      list.append(document.createElement('dt'), document.createElement('dd'));
      list.children[list.children.length - 2].textContent = name;
      list.lastElementChild.textContent = String(value);
    }
    document.getElementById(container).append(list);
  },
};
`;

const script = (content: string): ServedFile => ({ type: 'text/javascript', content });

/** A stand-in for the scripts and styles that the vendor of the support chat hosts. */
export const supportChatFiles: Service = {
  'support-chat/loader.js': { needsToken: false, run: () => script(loader) },
  'support-chat/language-chat.js': { needsToken: false, run: () => script('') },
  'support-chat/language-applet.js': { needsToken: false, run: () => script('') },
  'support-chat/chat.css': {
    needsToken: false,
    run: (): ServedFile => ({ type: 'text/css', content: 'dt { font-weight: 600 }' }),
  },
};
