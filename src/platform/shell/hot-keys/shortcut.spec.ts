/*
 * Checks the shortcut helpers in three steps: joining and splitting the written form, matching key
 * presses against it, and telling typing from shortcuts. The matching cases compare the
 * combinations of an event with the normalised form of a shortcut, so neither side's internal
 * notation is fixed here.
 */
import { OxShortcutPrefix } from '@platform/core/enums/shell-enums';
import { combinationOf, combinationsOf, isTyping, joinShortcut, splitShortcut } from './shortcut';

const { ControlOrCommand, AltOrOption, NoPrefix } = OxShortcutPrefix;

describe('shortcuts', () => {
  // Spaces and capitals are dropped, and a prefix already in the keys isn't doubled. A lone "+"
  // counts as a key although it also separates keys; a prefix without a key gives undefined.
  it.each([
    [ControlOrCommand, ' Shift + H', 'ctrl+shift+h'],
    [ControlOrCommand, 'ctrl+alt+g', 'ctrl+alt+g'],
    [NoPrefix, 'F1', 'f1'],
    [NoPrefix, '+', '+'],
    [ControlOrCommand, 'ctrl', undefined],
    [AltOrOption, '  ', undefined],
  ])('joins %o and %o', (shortcutPrefix, shortCut, expected) => {
    expect(joinShortcut({ shortcutPrefix, shortCut }, false)).toBe(expected);
  });

  it.each([
    ['alt+f2', AltOrOption, 'f2'],
    ['f2', NoPrefix, 'f2'],
    ['shift+s', NoPrefix, 'shift+s'],
  ])('splits %o', (shortcut, shortcutPrefix, shortCut) => {
    expect(splitShortcut(shortcut)).toEqual({ shortcutPrefix, shortCut });
  });

  interface Press extends KeyboardEventInit {
    isMac?: boolean;
  }
  // One press may yield several combinations, so a case passes if the expected one is among them.
  it.each<[string, Press]>([
    ['ctrl+shift+h', { key: 'H', code: 'KeyH', ctrlKey: true, shiftKey: true }],
    ['shift+ctrl+h', { key: 'H', code: 'KeyH', ctrlKey: true, shiftKey: true }],
    ['ctrl+h', { key: 'h', code: 'KeyH', metaKey: true, isMac: true }],
    ['ctrl+shift+space', { key: ' ', code: 'Space', ctrlKey: true, shiftKey: true }],
    ['ctrl+del', { key: 'Delete', code: 'Delete', ctrlKey: true }],
    ['ctrl+?', { key: '?', code: 'Slash', ctrlKey: true, shiftKey: true }],
    // Another alphabet, a digit above which shift types a sign, and what Option makes of a letter.
    ['ctrl+h', { key: 'р', code: 'KeyH', ctrlKey: true }],
    ['ctrl+shift+1', { key: '!', code: 'Digit1', ctrlKey: true, shiftKey: true }],
    ['alt+h', { key: '˙', code: 'KeyH', altKey: true, isMac: true }],
  ])('hears %s', (shortcut, { isMac = false, ...press }) => {
    const event = new KeyboardEvent('keydown', press);
    expect(combinationsOf(event, isMac)).toContain(combinationOf(shortcut, isMac));
  });

  it('goes by what a key types, not by its place', () => {
    // The key at the place of W types a comma here, so closing with ctrl+w must not be heard.
    const event = new KeyboardEvent('keydown', { key: ',', code: 'KeyW', ctrlKey: true });
    expect(combinationsOf(event, false)).not.toContain(combinationOf('ctrl+w', false));
  });

  it('leaves typing alone', () => {
    const isTypingIn = (element: string, press: KeyboardEventInit): boolean => {
      const event = new KeyboardEvent('keydown', press);
      // Dispatching gives the event its target, which isTyping can still read afterwards.
      document.createElement(element).dispatchEvent(event);
      return Boolean(isTyping(event, false));
    };
    expect(isTypingIn('input', { key: 'S', shiftKey: true })).toBe(true);
    expect(isTypingIn('button', { key: 'S', shiftKey: true })).toBe(false);
    expect(isTypingIn('input', { key: 'F2' })).toBe(false);
    expect(isTypingIn('input', { key: 's', ctrlKey: true })).toBe(false);
    // AltGr makes this count as typing even on a button and with ctrl reported as pressed.
    expect(isTypingIn('button', { key: '@', ctrlKey: true, modifierAltGraph: true })).toBe(true);
  });
});
