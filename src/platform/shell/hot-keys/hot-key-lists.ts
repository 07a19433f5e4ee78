/*
 * Builds the two lists of the hot-key panel from the registered hot keys and the tools, which
 * stand for the actions of the screen. `findHotKeyOf` decides both: a tool with a hot key keeps it
 * among the groups, a tool without one becomes an available action.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { runAction } from '../actions/action-runner';
import { OxHotKeyCategory } from './hot-key';
import type {
  OxActionTool,
  OxAvailableAction,
  OxHotKeyGroup,
  OxHotKeyItem,
  OxHotKeyModel,
} from './hot-key';
import { hotKeyStrings } from './hot-key-strings';
import { captionOf, findHotKeyOf } from './hot-key-tools';

/** Copies of the hot keys that can be called on the screen on show, for the panel to edit. */
export function groupHotKeys(
  { groupingEnabled, hotKeys }: OxHotKeyModel,
  tools: readonly OxActionTool[],
  commandOf: (hotKey: OxHotKeyItem) => string,
): OxHotKeyGroup[] {
  // A hot key without an action stays in any case. The copies lose element and callback, so
  // `update` leaves the registered callback alone when an edited copy comes back.
  const rows = hotKeys
    .filter(
      (hotKey) =>
        !hotKey.actionToolId || tools.some((tool) => findHotKeyOf(tool, [hotKey]) === hotKey),
    )
    .map((hotKey) => ({
      ...hotKey,
      element: undefined,
      callback: undefined,
      shortCut: hotKey.shortCut?.toUpperCase(),
      command: commandOf(hotKey),
    }));
  // Hot keys of the category Misc therefore come under the local header.
  const isGlobal = ({ category }: OxHotKeyItem) => category === OxHotKeyCategory.Global;
  const groups = groupingEnabled
    ? [
        { header: hotKeyStrings.globalGroupTitle, hotkeys: rows.filter(isGlobal) },
        { header: hotKeyStrings.localGroupTitle, hotkeys: rows.filter((row) => !isGlobal(row)) },
      ]
    : [{ header: hotKeyStrings.slidingTitle, hotkeys: rows }];
  return groups.filter(({ hotkeys }) => hotkeys.length > 0);
}

/** The actions that have no hot key yet. */
export function availableActions(
  tools: readonly OxActionTool[],
  hotKeys: readonly OxHotKeyItem[],
): OxAvailableAction[] {
  return tools
    .filter((tool) => !findHotKeyOf(tool, hotKeys))
    .map((tool) => ({
      id: tool.id,
      command: '',
      text: [tool.actionToolContainer, captionOf(tool)]
        .filter(Boolean)
        .map((text) => OxLocalizationService.getStringById(text))
        .join(' - '),
      // Looks up `tool.action` when it is called, so a record replaced meanwhile is the one that
      // runs.
      callback: () => runAction(tool.action),
      disabled: tool.disabled,
      actionToolContainer: tool.actionToolContainer,
      route: tool.route,
    }))
    .sort((one, other) => one.text.localeCompare(other.text));
}
