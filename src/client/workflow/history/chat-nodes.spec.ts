/*
 * Puts small pieces of markup through createChatNodes and checks the DOM that results, both for
 * styles and for what would be loaded from other hosts. The cases share showChat, which returns
 * the filled element together with the addresses left in its loading attributes.
 */
import { createChatNodes } from './chat-nodes';

const server = 'https://documents.test/server';

/** The chat in place, and the addresses that it loads there. */
function showChat(html: string) {
  // The element is never added to the page. Without a single address left, match gives null rather
  // than an empty list.
  const chat = document.createElement('div');
  chat.append(createChatNodes(html, server));
  return { chat, loaded: chat.innerHTML.match(/(?<=(?:src|srcset|poster)=")[^"]*/g) };
}

describe('createChatNodes', () => {
  it('changes the styles of the chat, but not what users wrote', () => {
    const html = '<p style="color:red;background:url(https://a.test/b)">Use style="bold"</p>';
    const { firstElementChild: entry } = showChat(html).chat;
    // The harmful declaration goes as a whole: "color:red;background:url(…)" is split at the
    // semicolon, and "color:red" is put behind the chat's own style.
    expect(entry!.getAttribute('style')).toMatch(/^font-size:medium;.*;color:red$/);
    expect(entry!.textContent).toBe('Use style="bold"');
  });

  it('loads pictures and videos only from the server and from within the text', () => {
    // The bare "photo.png" counts as own because it resolves against the page's address.
    const own = ['data:image/png;base64,AA', `${server}/photo.png`, 'photo.png'];
    const { chat, loaded } = showChat(`
      ${own.map((address) => `<img src="${address}">`).join()}
      <img src="//spy.test/1.png"><img src="photo.png" srcset="https://spy.test/2.png 2x">
      <video src="https://spy.test/3.mp4" poster="https://spy.test/3.png"></video>
      <video><source src="https://spy.test/4.mp4"><source src="https://spy.test/5.mp4"></video>
      <table background="https://spy.test/6.png"></table>
      <svg><image href="https://spy.test/7.png" /></svg>`);
    // The last entry is the picture whose srcset was dropped while its src stayed.
    expect(loaded).toEqual([...own, 'photo.png']);
    // The first address has no protocol and takes that of the page, hence the loose match. A video
    // with two sources leaves one link: the first source replaces the whole video, so for the
    // second there is no longer a parent in which to replace anything.
    expect(Array.from(chat.querySelectorAll('a[rel]'), (link) => link.textContent)).toEqual([
      expect.stringMatching('//spy.test/1.png'),
      'https://spy.test/3.mp4',
      'https://spy.test/4.mp4',
    ]);
    // Addresses in srcset, background and drawings vanish without a link in their place.
    expect(chat.innerHTML).not.toMatch(/spy.test\/[267]/);
  });
});
