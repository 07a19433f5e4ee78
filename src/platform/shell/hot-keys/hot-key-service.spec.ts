/*
 * Tests the hot-key service together with its real listener and store: `press` sends key events
 * through the document, and the mock `run` notes which hot key or action answered. `start` builds
 * a new service over the same `localStorage`, so calling it again within a test stands for a
 * reload of the page. The storage is emptied before each test, and the shell's hot key 'help' on
 * F1 is registered by then.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxHotKeyActivityId, OxShortcutPrefix } from '@platform/core/enums/shell-enums';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import type { OxActionItem } from '../actions/action-items';
import { createHotKey } from './hot-key';
import type { OxHotKeyItem } from './hot-key';
import { OxHotKeyService } from './hot-key-service';
import { hotKeyStringId } from './hot-key-strings';
import { splitShortcut } from './shortcut';

describe('OxHotKeyService', () => {
  let service: OxHotKeyService;
  const run = vi.fn();

  beforeEach(() => {
    localStorage.clear();
    run.mockClear();
    vi.spyOn(console, 'warn').mockReturnValue(undefined);
    start();
  });

  /** Begins as the application does: with an own shortcut of the shell. */
  function start(): void {
    // Destroys the former injector and with it the former listener, which would otherwise answer
    // the same key presses.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    service = TestBed.inject(OxHotKeyService);
    const help = { ...hotKey('f1', 'help'), elementType: undefined };
    service.model.hotKeyModel.designatedKeys = [help];
    service.bindToHotkeys([help]);
  }

  function hotKey(shortcut: string, title = shortcut): OxHotKeyItem {
    return createHotKey({ ...splitShortcut(shortcut), title, callback: () => run(title) });
  }

  function action(id: string, shortCut?: string): OxActionItem {
    return { id, caption: id, shortCut, onAction: (_model, item) => run(item.id) };
  }

  /** What a key press runs. */
  function press(shortcut: string): string[] {
    // 'ctrl+alt+k' gives the key 'k' with Ctrl and Alt held. The event has to bubble from the
    // body, as the listener sits on the document.
    const parts = shortcut.split('+');
    const key = parts.at(-1);
    const event = new KeyboardEvent('keydown', {
      key,
      ctrlKey: parts.includes('ctrl'),
      altKey: parts.includes('alt'),
      shiftKey: parts.includes('shift'),
      bubbles: true,
      cancelable: true,
    });
    run.mockClear();
    document.body.dispatchEvent(event);
    return run.mock.calls.flat();
  }

  const titles = () => service.hotKeys.map(({ title }) => title);

  it('refuses shortcuts that are taken', () => {
    service.model.hotKeyModel.reservedKeys = ['ctrl+q'];
    service.add(hotKey('ctrl+alt+k', 'first'));
    // The first has the keys of 'ctrl+alt+k' in another order, 'ctrl+t' belongs to the browser,
    // 'ctrl+q' is reserved above, 'ctrl' names no key and 'f1' is the shell's.
    for (const shortcut of ['alt+ctrl+k', 'ctrl+t', 'ctrl+q', 'ctrl', 'f1']) {
      service.add(hotKey(shortcut));
    }
    expect(titles()).toEqual(['first', 'help']);
    expect(press('ctrl+alt+k')).toEqual(['first']);

    const messageOf = (shortcut: string, id?: string) =>
      service.validate({ ...hotKey(shortcut), id }).message;
    expect(messageOf('ctrl+t')).toBe('This shortcut is reserved.');
    expect(messageOf('ctrl+alt+k')).toBe('This shortcut is being used.');
    expect(messageOf('f1')).toBe('This shortcut is being used by a global hotkey.');
    // The hot key's own shortcut.
    expect(messageOf('f1', 'f1')).toBe('');
  });

  it('ignores the key press without a key by which browsers fill in a field', () => {
    // `dispatchEvent` doesn't throw what a listener throws; the error arrives as an event of the
    // window.
    const failed = vi.fn();
    window.addEventListener('error', failed, { once: true });
    document.body.dispatchEvent(new Event('keydown', { bubbles: true }));
    window.removeEventListener('error', failed);
    expect(failed).not.toHaveBeenCalled();
  });

  it('keeps the shell’s hot keys and the user’s shortcuts', () => {
    service.add(hotKey('ctrl+k', 'own'));
    // The list is sorted by title, so the first is 'help', not 'own'. The edit has no callback,
    // and the registered one stays.
    service.update(service.hotKeys[0], {
      shortcutPrefix: OxShortcutPrefix.AltOrOption,
      shortCut: 'J',
    });
    expect(press('f1')).toEqual([]);
    expect(press('alt+j')).toEqual(['help']);

    // The stored record, found by the id 'f1', gives the new service Alt+J instead of F1.
    start();
    expect(press('alt+j')).toEqual(['help']);
    service.clear();
    expect(titles()).toEqual(['help']);
    start();
    expect(press('f1')).toEqual(['help']);
  });

  it('stores nothing when users may not edit', () => {
    // The start in `beforeEach` has already written to the store.
    localStorage.clear();
    service.model.hotKeyModel.userEditionEnabled = false;
    service.add(hotKey('ctrl+k'));
    expect(TestBed.inject(OxLocalStorageService).get('ox-hot-key.hotKeyList')).toBeUndefined();
  });

  it('runs the actions of the screen on show, as far as they can run', () => {
    const save = action('save', 'ctrl+s');
    const next = action('next', 'f2');
    service.loadActions([save, next, { ...action('data', 'f3'), userData: {} }], 'My View');
    expect(press('ctrl+s')).toEqual(['save']);
    expect(press('f2')).toEqual(['next']);
    expect(press('f3')).toEqual([]);
    // The service keeps the records themselves, so a change of their state counts at the next key
    // press.
    save.disabled = true;
    next.hidden = true;
    expect([press('ctrl+s'), press('f2')]).toEqual([[], []]);
    // A new record with a known id takes the place of the disabled one; the shortcut Ctrl+S stays
    // although the record names none.
    service.loadActions([action('save')], 'My View');
    expect(press('ctrl+s')).toEqual(['save']);
    service.cleanActionHotkeys();
    expect(press('ctrl+s')).toEqual([]);
    expect(titles()).toEqual(['help']);
  });

  it('finds the user’s shortcut of an action in another language', () => {
    service.loadActions([action('save', 'ctrl+s')], 'My View');
    const [, registered] = service.hotKeys;
    // The id contains the first title, so the record must be found for 'Mi vista' by something
    // else than the id.
    expect(registered.id).toBe('My-View+ctrl+s');
    service.update(registered, { ...registered, shortCut: 'k' });
    start();
    service.loadActions([action('save', 'ctrl+s')], 'Mi vista');
    expect(press('ctrl+k')).toEqual(['save']);
  });

  it('lists hot keys, and the actions without one', () => {
    const title = hotKeyStringId('home');
    service.loadActions([action('save', 'ctrl+s'), action('print')], title);
    service.loadActiveHotkeys();
    const { activeHotkeys, actionToolModel } = service.model.hotKeyModel;
    expect(activeHotkeys.map(({ header, hotkeys }) => [header, hotkeys[0].command])).toEqual([
      ['Global', 'F1'],
      ['Local', 'CTRL + S'],
    ]);
    expect(actionToolModel!.actions.map(({ text }) => text)).toEqual(['Home - print']);
  });

  it('asks the application for shortcuts, and drops an answer for a screen that has gone', async () => {
    service.clear();
    const answer = { hotKeys: [{ id: 'save+f9', shortCut: 'f9', actionToolId: 'save' }] };
    TestBed.inject(OxGenericActivityService).createAndRegisterHandler(
      OxHotKeyActivityId.getHotKeys,
      OxActivityPhase.onActivity,
      () => Promise.resolve(answer),
    );
    // The handler answers with a promise, so its records come after `loadActions` has returned.
    // When the screen is left in between, no action is there to register; otherwise the record's
    // F9 is used instead of Ctrl+S.
    const load = async (isLeft: boolean) => {
      service.loadActions([action('save', 'ctrl+s')]);
      if (isLeft) {
        service.cleanActionHotkeys();
      }
      await new Promise((resolve) => setTimeout(resolve));
      return press('f9');
    };
    expect(await load(true)).toEqual([]);
    expect(await load(false)).toEqual(['save']);
  });
});
