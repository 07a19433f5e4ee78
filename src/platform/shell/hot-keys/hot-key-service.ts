/*
 * Keeps one list of hot keys, sorted by title, and refuses a hot key whose keys are reserved or
 * taken. Key presses come in through the listener, which looks up their combination in a map built
 * from that list. The store gives records of the user's shortcuts, which are laid over the shell's
 * and the actions' hot keys before these are registered. `bindToHotkeys` has to bring the shell's
 * hot keys first; actions loaded earlier wait in `actionToolItems`. The panel edits copies, and
 * `update` carries the changes back to the registered object.
 */
import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { take } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBrowserShortcuts, OxHotKeyElementType } from '@platform/core/enums/shell-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxHotKeyPort } from '@platform/core/ports/hot-key-port';
import type { OxActionItem } from '../actions/action-items';
import { runAction } from '../actions/action-runner';
import { OxHotKeyCategory, createHotKey, isSameHotKey } from './hot-key';
import type { OxActionTool, OxHotKeyItem, OxHotKeyModel } from './hot-key';
import { OxHotKeyActivityService } from './hot-key-activity-service';
import type { OxHotKeyList } from './hot-key-activity-service';
import { OxHotKeyListener } from './hot-key-listener';
import { availableActions, groupHotKeys } from './hot-key-lists';
import { OxHotKeyStore } from './hot-key-store';
import { hotKeyStringId, hotKeyStrings } from './hot-key-strings';
import { captionOf, containerId, findHotKeyOf, runnableTools } from './hot-key-tools';
import {
  cleanKeys,
  combinationOf,
  isMacOS,
  joinShortcut,
  splitShortcut,
  symbolize,
} from './shortcut';

interface OxHotKeyServiceModel extends OxModel {
  hotKeyModel: OxHotKeyModel;
}

export interface OxHotKeyValidation {
  state: boolean;
  /** Why the shortcut can't be taken. */
  message: string;
}

export interface OxHotKeyConflict {
  /**
   * True when there is a conflict, unlike the state of `OxHotKeyValidation`, where true means
   * free.
   */
  state: boolean;
  /** The hot key that has the shortcut. */
  hotkey?: OxHotKeyItem;
}

/** Owns the keyboard shortcuts of shell, screens and users, and runs them. */
@Injectable({ providedIn: 'root' })
export class OxHotKeyService extends OxServiceBase<OxHotKeyServiceModel> implements OxHotKeyPort {
  /** The hot keys of each combination; worked out anew after a change. */
  private hotKeysByCombination?: Map<string, OxHotKeyItem[]>;

  constructor(
    sharedService: OxSharedService,
    private readonly log: OxLogService,
    private readonly features: OxFeatureDetectionService,
    private readonly activities: OxHotKeyActivityService,
    private readonly store: OxHotKeyStore,
    private readonly router: Router,
    listener: OxHotKeyListener,
  ) {
    super(sharedService);
    // The listener asks when keys are pressed, so hot keys registered later count without a
    // further call.
    listener.listen((combination) => this.findByCombination(combination));
  }

  override getDefaultModel(): OxHotKeyServiceModel {
    const hotKeyModel: OxHotKeyModel = {
      width: 500,
      onOkHandler: () => undefined,
      onCancelHandler: () => (hotKeyModel.isEditingMode = false),
      showButtons: false,
      showTitle: true,
      title: hotKeyStringId('slidingTitle'),
      hotKeys: [],
      activeHotkeys: [],
      groupingEnabled: true,
      userEditionEnabled: true,
      reservedKeys: [],
    };
    return { objectName: 'OxHotKeyService', configKey: 'ox.hot-key', hotKeyModel };
  }

  get hotKeys(): OxHotKeyItem[] {
    return this.hotKeyModel.hotKeys;
  }

  private get hotKeyModel(): OxHotKeyModel {
    return this.model.hotKeyModel;
  }

  private get isMac(): boolean {
    return isMacOS(this.features);
  }

  // Registering

  /** Registers a hot key, unless its shortcut is taken. */
  add(hotKey: OxHotKeyItem): void {
    this.setCustomHotKeys([hotKey]);
  }

  setCustomHotKeys(hotKeys: readonly OxHotKeyItem[]): void {
    // Registers in the order given, so the first of two with conflicting keys wins. Stored
    // shortcuts aren't applied here, and refused hot keys aren't saved.
    this.save(hotKeys.filter((hotKey) => this.register(hotKey)));
  }

  /** Registers hot keys with the shortcuts that the user has given them. */
  bindToHotkeys(hotKeys: readonly OxHotKeyItem[]): void {
    this.store.read().subscribe((records) => {
      // Works on copies, as `register` changes what it is given. The id comes from the original
      // shortcut: 'help' on F1 gets 'f1', and a record with that id and Alt+J puts it on Alt+J.
      const bound = hotKeys.map((hotKey) => {
        const wanted = { ...hotKey, id: hotKey.id || this.getFullShortCut(hotKey) };
        const record = records.find((other) => isSameHotKey(other, wanted));
        return record ? withShortcutOf(record, wanted) : wanted;
      });
      this.registerAndStore(bound, records);
      this.registerActionTools(records);
    });
  }

  /**
   * Puts the hot key into the list and returns true, or returns false and leaves the list as it
   * was. The accepted object itself is completed and kept, not a copy. A missing callback is
   * refused without a warning.
   */
  private register(hotKey: OxHotKeyItem): boolean {
    const { title = '' } = hotKey;
    hotKey.shortCut = hotKey.buildShortCut?.() ?? hotKey.shortCut;
    const shortcut = this.getFullShortCut(hotKey);
    if (!shortcut) {
      this.log.warn(`${title} ${hotKeyStrings.addHotKey}`);
      return false;
    }
    if (!hotKey.callback || !this.isValidShortCut(shortcut)) {
      return false;
    }
    if (this.isShortCutRepeated(hotKey, true).state) {
      this.log.warn(`${title} ${hotKeyStrings.addErrorRepeatedHotkey}`);
      return false;
    }
    hotKey.shortCut = cleanKeys(hotKey, this.isMac);
    hotKey.category = categoryOf(hotKey);
    // Filled once and left alone by `update`, so a hot key keeps its id when the user changes the
    // keys.
    hotKey.id ||= shortcut;
    hotKey.defaultShortcut ||= shortcut;
    this.replaceHotKeys([...this.hotKeys, hotKey]);
    return true;
  }

  /**
   * Sorts the given array in place, so callers hand in one of their own. The map of combinations
   * is dropped along with the old list.
   */
  private replaceHotKeys(hotKeys: OxHotKeyItem[]): void {
    this.hotKeyModel.hotKeys = hotKeys.sort((one, other) =>
      (one.title ?? '').localeCompare(other.title ?? ''),
    );
    this.hotKeysByCombination = undefined;
  }

  /** Gives a registered hot key the shortcut and state of an edited copy, which must be valid. */
  update(registered: OxHotKeyItem, edited: OxHotKeyItem): void {
    const { shortcutPrefix, disabled, callback } = edited;
    const shortCut = cleanKeys(edited, this.isMac);
    // Changed in place, so the object keeps its id, title and default shortcut. A copy from the
    // panel has no callback; `Object.assign` skips the undefined source, and the registered
    // callback stays.
    Object.assign(registered, { shortCut, shortcutPrefix, disabled }, callback && { callback });
    this.hotKeysByCombination = undefined;
    this.save([registered]);
  }

  /** Removes a hot key; those of the shell stay. */
  delete(hotKey: OxHotKeyItem): void {
    // The title decides, not the id. The stored shortcut of a deleted hot key stays in the store.
    if (!this.hotKeyModel.designatedKeys?.some(({ title }) => title === hotKey.title)) {
      this.replaceHotKeys(this.hotKeys.filter((other) => !isSameHotKey(other, hotKey)));
    }
  }

  deleteBatch(hotKeys: readonly OxHotKeyItem[]): void {
    for (const hotKey of hotKeys) {
      const registered = this.findRegistered({
        ...hotKey,
        id: hotKey.id || this.getFullShortCut(hotKey),
      });
      if (registered) {
        this.delete(registered);
      }
    }
  }

  /** Removes all hot keys but the shell's, and forgets the user's shortcuts. */
  clear(): void {
    // `delete` puts a new array in place, so this loop runs over the old one undisturbed.
    this.hotKeys.forEach((hotKey) => this.delete(hotKey));
    this.store.clear();
  }

  /** The registered hot key that a copy was made of. */
  findRegistered(copy: OxHotKeyItem): OxHotKeyItem | undefined {
    return copy.id ? this.hotKeys.find((hotKey) => isSameHotKey(hotKey, copy)) : undefined;
  }

  // Shortcuts

  getFullShortCut(hotKey: OxHotKeyItem): string | undefined {
    return joinShortcut(hotKey, this.isMac);
  }

  symbolize(shortcut: string): string {
    return symbolize(shortcut, this.isMac);
  }

  /** The hot key's shortcut as it is shown. */
  commandOf(hotKey: OxHotKeyItem): string {
    return this.symbolize(this.getFullShortCut(hotKey) ?? '').toUpperCase();
  }

  /** Whether two hot keys are called by the same keys. */
  hasSameKeys(one: OxHotKeyItem, other: OxHotKeyItem): boolean {
    return this.combinationOf(one) === this.combinationOf(other);
  }

  private combinationOf(hotKey: OxHotKeyItem): string {
    return combinationOf(this.getFullShortCut(hotKey) ?? '', this.isMac);
  }

  /** Whether a hot key could have the shortcut that it names. */
  validate(hotKey: OxHotKeyItem | undefined): OxHotKeyValidation {
    if (!hotKey) {
      return { state: false, message: '' };
    }
    const shortcut = this.getFullShortCut(hotKey);
    if (shortcut && !this.isValidShortCut(shortcut)) {
      return { state: false, message: hotKeyStrings.addErrorReservedHotkey };
    }
    // The hot key doesn't stand in its own way: a copy with the id 'f1' may keep F1, while a new
    // hot key on F1 gets the message for global ones.
    const others = this.hotKeys.filter((other) => !isSameHotKey(other, hotKey));
    const conflict = this.findConflict(hotKey, others, false);
    if (conflict) {
      const isGlobal = conflict.category === OxHotKeyCategory.Global;
      const { addErrorRepeatedGlobalHotkey, addErrorRepeatedHotkey } = hotKeyStrings;
      return {
        state: false,
        message: isGlobal ? addErrorRepeatedGlobalHotkey : addErrorRepeatedHotkey,
      };
    }
    return { state: true, message: '' };
  }

  private isValidShortCut(shortcut: string): boolean {
    const isOneOf = (shortcuts: readonly string[]) =>
      shortcuts.some(
        (other) => combinationOf(other, this.isMac) === combinationOf(shortcut, this.isMac),
      );
    if (isOneOf(Object.values(OxBrowserShortcuts))) {
      this.log.warn(`${shortcut} ${hotKeyStrings.addErrorBrowserShortcutHotkey}`);
      return false;
    }
    if (isOneOf(this.hotKeyModel.reservedKeys)) {
      this.log.warn(`${shortcut} ${hotKeyStrings.addErrorReservedHotkey}`);
      return false;
    }
    return true;
  }

  /**
   * Whether a registered hot key, possibly this one, has the shortcut. With `checkActionTool` a hot
   * key of the same action counts as well.
   */
  isShortCutRepeated(hotKey: OxHotKeyItem, checkActionTool = false): OxHotKeyConflict {
    const hotkey = this.findConflict(hotKey, this.hotKeys, checkActionTool);
    return { state: !!hotkey, hotkey };
  }

  /** The first conflict of several hot keys. */
  isAnyShortCutRepeated(hotKeys: readonly OxHotKeyItem[]): OxHotKeyConflict {
    // Each is compared with the registered hot keys, not with the others of the list.
    return (
      hotKeys.map((hotKey) => this.isShortCutRepeated(hotKey)).find(({ state }) => state) ?? {
        state: false,
      }
    );
  }

  private findConflict(
    hotKey: OxHotKeyItem,
    others: readonly OxHotKeyItem[],
    checkActionTool: boolean,
  ): OxHotKeyItem | undefined {
    const { actionToolId, elementId } = hotKey;
    // Equal keys clash unless both hot keys name an element and the two ids differ. Ctrl+S for the
    // elements 'a' and 'b' can stand side by side; Ctrl+S without an element id clashes with both.
    return others.find(
      (other) =>
        (checkActionTool && !!actionToolId && other.actionToolId === actionToolId) ||
        (this.hasSameKeys(other, hotKey) &&
          (!elementId || !other.elementId || other.elementId === elementId)),
    );
  }

  private findByCombination(combination: string): readonly OxHotKeyItem[] {
    // Built at the first lookup after a change. A combination can have several hot keys, for
    // different elements; the listener picks those that fit the place of the key press.
    if (!this.hotKeysByCombination) {
      this.hotKeysByCombination = new Map();
      for (const hotKey of this.hotKeys) {
        const name = this.combinationOf(hotKey);
        this.hotKeysByCombination.set(name, [
          ...(this.hotKeysByCombination.get(name) ?? []),
          hotKey,
        ]);
      }
    }
    return this.hotKeysByCombination.get(combination) ?? [];
  }

  // The user's shortcuts

  getHotkeysFromStorage(): Observable<OxHotKeyItem[]> {
    return this.store.read();
  }

  /** Hands the stored shortcuts to the application. */
  performUpdateHotKeyActivity(): void {
    this.store.read().subscribe((hotKeys) => this.activities.setHotKeys({ hotKeys }));
  }

  /** Registers the hot keys that the application supplies. */
  setHotKeysFromActivity(): void {
    this.activities
      .getHotKeys({})
      .pipe(take(1))
      .subscribe((results) => {
        // With no answer, or several, nothing is registered. `register` also refuses supplied hot
        // keys without a callback.
        const answer = results.length === 1 ? (results[0].result as OxHotKeyList) : undefined;
        this.setCustomHotKeys(answer?.hotKeys ?? []);
      });
  }

  private save(hotKeys: readonly OxHotKeyItem[]): void {
    if (hotKeys.length > 0 && this.hotKeyModel.userEditionEnabled) {
      this.store.read().subscribe((records) => this.store.write(records, hotKeys));
    }
  }

  private registerAndStore(hotKeys: readonly OxHotKeyItem[], records: OxHotKeyItem[]): void {
    const registered = hotKeys.filter((hotKey) => this.register(hotKey));
    if (this.hotKeyModel.userEditionEnabled) {
      this.store.write(records, registered);
    }
  }

  // The actions of screens and cards

  loadActions(
    actions: readonly OxActionItem[] | undefined,
    containerTitle = '',
    hideDefaultActions = false,
  ): void {
    const boundShortcuts = new Set(this.hotKeys.map(({ fullShortCut }) => fullShortCut));
    const known = this.hotKeyModel.actionToolItems ?? [];
    const usable = (actions ?? [])
      .filter(({ shortCut, userData }) => !userData && !(shortCut && boundShortcuts.has(shortCut)))
      .filter(({ hideInActions }) => !(hideDefaultActions && hideInActions));
    // A card may replace its records; their hot keys run the new ones.
    for (const tool of known.filter((other) => other.actionToolContainer === containerTitle)) {
      tool.action = usable.find(({ id }) => id === tool.id) ?? tool.action;
    }
    // An id counts once over all containers: the first to load it keeps it. The tool is a copy of
    // the record as it is now, while `action` holds the record itself, whose later state counts
    // when it runs.
    const tools = usable
      .filter(({ id }) => !known.some((tool) => tool.id === id))
      .map((action) => ({
        ...action,
        actionToolContainer: containerTitle,
        route: routeOf(this.router.routerState.snapshot.root),
        action,
      }));
    if (tools.length > 0) {
      // The list is set before the reading, because records may arrive late. `registerActionTools`
      // then looks at the list of that moment, so after `cleanActionHotkeys` it finds nothing to
      // register.
      this.hotKeyModel.actionToolItems = [...known, ...tools];
      this.store.read().subscribe((records) => this.registerActionTools(records));
    }
  }

  /** Removes the hot keys of the actions loaded so far. */
  cleanActionHotkeys(): void {
    for (const tool of this.hotKeyModel.actionToolItems ?? []) {
      const hotKey = findHotKeyOf(tool, this.hotKeys);
      if (hotKey) {
        this.delete(hotKey);
      }
    }
    this.hotKeyModel.actionToolItems = [];
  }

  /** Registers what the present actions lack. The shell's own hot keys have to stand before. */
  private registerActionTools(records: OxHotKeyItem[]): void {
    // Otherwise an action could take a shortcut that the shell is about to register.
    // `bindToHotkeys` calls again.
    if (this.hotKeys.length === 0) {
      return;
    }
    // False counts 0 and true 1, so shown actions come first; those alike keep their order. When
    // two want the same keys, `register` accepts the one that comes first.
    const tools = runnableTools(this.hotKeyModel.actionToolItems ?? [])
      .filter((tool) => !findHotKeyOf(tool, this.hotKeys))
      // A hidden action may be shown later, but takes no shortcut from one that is shown.
      .sort((one, other) => Number(!!one.action.hidden) - Number(!!other.action.hidden));
    const hotKeys = tools
      .map((tool) => this.hotKeyOf(tool, records))
      .filter((hotKey) => hotKey !== undefined);
    this.registerAndStore(hotKeys, records);
  }

  private hotKeyOf(tool: OxActionTool, records: readonly OxHotKeyItem[]): OxHotKeyItem | undefined {
    const { id, actionToolContainer, disabled, route, shortCut } = tool;
    const title = captionOf(tool);
    // Reads `tool.action` at the key press, so that the record exchanged by `loadActions` runs.
    const callback = () => runAction(tool.action);
    const record = findHotKeyOf(tool, records);
    if (record) {
      return { ...record, title, disabled, route, callback };
    }
    // An action without a shortcut gets no hot key and can be listed as available. The title 'My
    // View' and 'ctrl+s' make the id 'My-View+ctrl+s'; an empty title gives no id here, and
    // `register` fills a missing one with the shortcut.
    return shortCut
      ? createHotKey({
          ...splitShortcut(shortCut.toLowerCase()),
          id: actionToolContainer && `${containerId(actionToolContainer)}+${shortCut}`,
          actionToolId: id,
          title,
          description: tool.description || tool.caption,
          route,
          callback,
        })
      : undefined;
  }

  // The panel

  /** Makes the lists that the panel shows, from the hot keys and actions of this moment. */
  loadActiveHotkeys(): void {
    // A hidden action is left out of both lists, though its hot key stays registered. The lists
    // don't follow later changes, so call this again after one.
    const model = this.hotKeyModel;
    const tools = runnableTools(model.actionToolItems ?? []).filter(({ action }) => !action.hidden);
    model.activeHotkeys = groupHotKeys(model, tools, (hotKey) => this.commandOf(hotKey));
    model.actionToolModel = {
      header: hotKeyStrings.actionToolTitle,
      actions: availableActions(tools, this.hotKeys),
    };
  }

  /** Leaves the panel as it looks when it opens. */
  close(): void {
    // Of the buttons only 'btnEdit' stays visible. Copies edited in `activeHotkeys` remain until
    // `loadActiveHotkeys` makes new ones.
    const model = this.hotKeyModel;
    model.isEditingMode = false;
    model.title = hotKeyStringId('slidingTitle');
    model.buttons?.forEach((button) => (button.hidden = button.id !== 'btnEdit'));
  }
}

function withShortcutOf(record: OxHotKeyItem, hotKey: OxHotKeyItem): OxHotKeyItem {
  const { shortCut, shortcutPrefix, defaultShortcut } = record;
  // `buildShortCut` has to go: `register` would call it and overwrite the user's keys. A record
  // without a default shortcut falls back on the hot key's.
  return {
    ...hotKey,
    shortCut,
    shortcutPrefix,
    defaultShortcut: defaultShortcut ?? hotKey.defaultShortcut,
    buildShortCut: undefined,
  };
}

/**
 * Shell hot keys bound to an element answer only inside it, hence Misc; without one they answer
 * everywhere and are global. Other element types are local.
 */
function categoryOf({ elementType, element }: OxHotKeyItem): OxHotKeyCategory {
  if (elementType && elementType !== OxHotKeyElementType.Shell) {
    return OxHotKeyCategory.Local;
  }
  return element ? OxHotKeyCategory.Misc : OxHotKeyCategory.Global;
}

/** The address pattern of a screen, the same whatever document it shows. */
function routeOf(snapshot: ActivatedRouteSnapshot | null): string {
  // Follows the first child at each level and keeps the configured path: levels '', 'orders' and
  // ':id' give 'orders/:id', for order 7 as for order 8. Without a snapshot the result is empty.
  const paths: string[] = [];
  for (let part = snapshot; part; part = part.firstChild) {
    paths.push(part.routeConfig?.path ?? '');
  }
  return paths.filter(Boolean).join('/');
}
