import { optionKeyName, shortcutSeparator } from '@platform/core/constants';
import { OxPlatformName } from '@platform/core/enums/object-enums';
import { OxShortcutPrefix } from '@platform/core/enums/shell-enums';
import type { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import type { OxHotKeyItem } from './hot-key';

type Shortcut = Pick<OxHotKeyItem, 'shortcutPrefix' | 'shortCut'>;

const modifierNames = new Set(['control', 'meta', 'alt', optionKeyName, 'shift']);

/** Other names of keys, with those that the browser gives them. */
const keyNames: Record<string, string> = {
  ' ': 'space',
  del: 'delete',
  down: 'arrowdown',
  esc: 'escape',
  ins: 'insert',
  left: 'arrowleft',
  return: 'enter',
  right: 'arrowright',
  up: 'arrowup',
};

const symbols: Record<string, string> = {
  meta: '⌘',
  [optionKeyName]: '⌥',
  return: '⏎',
  backspace: '⌫',
};

export function isMacOS(features: OxFeatureDetectionService): boolean {
  return features.getFeatures().platform.os === OxPlatformName.MacOS;
}

function nameOnSystem(key: string, isMac: boolean): string {
  switch (key) {
    case 'ctrl':
      return isMac ? 'meta' : 'control';
    case 'alt':
    case optionKeyName:
      return isMac ? optionKeyName : 'alt';
    default:
      return key;
  }
}

/** The keys in one form, without a prefix that they repeat. */
export function cleanKeys({ shortcutPrefix, shortCut }: Shortcut, isMac: boolean): string {
  let keys = (shortCut ?? '').toLowerCase().replace(/\s/g, '');
  if (shortcutPrefix) {
    const parts = keys.split(shortcutSeparator).filter((part) => part !== shortcutPrefix);
    keys = parts.join(parts[0] ? shortcutSeparator : '');
  }
  return keys
    .split(shortcutSeparator)
    .map((key) => nameOnSystem(key, isMac))
    .join(shortcutSeparator);
}

/** Prefix and keys together, such as "ctrl+shift+h"; nothing without keys. */
export function joinShortcut(shortcut: Shortcut, isMac: boolean): string | undefined {
  const keys = cleanKeys(shortcut, isMac);
  const { shortcutPrefix } = shortcut;
  return keys && shortcutPrefix ? shortcutPrefix + shortcutSeparator + keys : keys || undefined;
}

/** The prefix and the keys of a full shortcut. */
export function splitShortcut(shortcut: string): Shortcut {
  const [first, ...rest] = shortcut.split(shortcutSeparator);
  const prefix = first.toLowerCase() as OxShortcutPrefix;
  const hasPrefix =
    prefix === OxShortcutPrefix.ControlOrCommand || prefix === OxShortcutPrefix.AltOrOption;
  return hasPrefix
    ? { shortcutPrefix: prefix, shortCut: rest.join(shortcutSeparator) }
    : { shortcutPrefix: OxShortcutPrefix.NoPrefix, shortCut: shortcut };
}

/** The shortcut as users read it, such as "CTRL + SHIFT + H". */
export function symbolize(shortcut: string, isMac: boolean): string {
  return shortcut
    .split(shortcutSeparator)
    .map((key) => (isMac ? nameOnSystem(key.toLowerCase(), true) : key))
    .map((key) => symbols[key] ?? key)
    .join(` ${shortcutSeparator} `);
}

/** Names a combination of keys, whatever the order of its modifiers. */
export function combinationOf(shortcut: string, isMac: boolean): string {
  const parts =
    shortcut === shortcutSeparator ? [shortcut] : shortcut.toLowerCase().split(shortcutSeparator);
  const keys = parts.map((key) => nameOnSystem(keyNames[key] ?? key, isMac));
  return nameCombination(
    keys.filter((key) => modifierNames.has(key)),
    keys.filter((key) => !modifierNames.has(key)).join(shortcutSeparator),
  );
}

function nameCombination(modifiers: string[], key: string): string {
  return [...new Set(modifiers)].sort().concat(key).join(' ');
}

/** The combinations that a key press may mean, the most likely one first. */
export function combinationsOf(event: KeyboardEvent, isMac: boolean): string[] {
  const modifiers = [
    event.ctrlKey && 'control',
    event.metaKey && 'meta',
    event.altKey && nameOnSystem('alt', isMac),
  ].filter((name) => name !== false);
  const withShift = event.shiftKey ? [...modifiers, 'shift'] : modifiers;
  const key = event.key.toLowerCase();
  const combinations = [nameCombination(withShift, keyNames[key] ?? key)];
  if (event.shiftKey && /^[^\p{L}\p{N}\s]$/u.test(key)) {
    // Shift is only the way to type this character.
    combinations.push(nameCombination(modifiers, key));
  }
  const hiddenKey = findHiddenKey(event, isMac);
  return hiddenKey ? [...combinations, nameCombination(withShift, hiddenKey)] : combinations;
}

/**
 * The letter or digit on the key itself, when another alphabet or a modifier makes the key type
 * something else.
 */
function findHiddenKey({ altKey, code, key }: KeyboardEvent, isMac: boolean): string | undefined {
  const [, letter, digit] = /^(?:Key([A-Z])|Digit(\d))$/.exec(code) ?? [];
  if (/^[a-z\d]$/i.test(key)) {
    return undefined;
  }
  const isHidden = digit || (isMac && altKey) || /^\p{L}$/u.test(key);
  return isHidden ? (digit ?? letter?.toLowerCase()) : undefined;
}

/** Whether the key press enters text, and so is no shortcut. */
export function isTyping(event: KeyboardEvent, isMac: boolean): boolean {
  if (event.isComposing || (!isMac && event.getModifierState('AltGraph'))) {
    return true;
  }
  const hasModifier = event.ctrlKey || event.altKey || event.metaKey;
  return !hasModifier && !/^F\d+$/.test(event.key) && takesText(event.target);
}

const inputsWithoutText = new Set(['button', 'checkbox', 'file', 'image', 'radio', 'range']);

function takesText(target: EventTarget | null): boolean {
  return target instanceof HTMLInputElement
    ? !inputsWithoutText.has(target.type)
    : target instanceof HTMLElement &&
        (target.matches('textarea, select') || target.isContentEditable);
}
