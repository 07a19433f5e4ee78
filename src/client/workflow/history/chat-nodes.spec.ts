import { createChatNodes } from './chat-nodes';

describe('createChatNodes', () => {
  it('changes the styles of the chat, but not what users wrote', () => {
    const html = '<p style="color:red;background:url(https://a.test/b)">Use style="bold"</p>';
    const { firstElementChild: entry } = createChatNodes(html) as DocumentFragment;
    expect(entry!.getAttribute('style')).toMatch(/^font-size:medium;.*;color:red$/);
    expect(entry!.textContent).toBe('Use style="bold"');
  });
});
