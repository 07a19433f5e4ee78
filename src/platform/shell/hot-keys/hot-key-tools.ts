import { oxStrEqCi } from '@platform/core/utils/text';
import type { OxActionItem } from '../actions/action-items';
import type { OxActionTool, OxHotKeyItem } from './hot-key';

/** The beginning of the ids of a container's hot keys. */
export function containerId(title: string): string {
  return title.replace(/\s/g, '-');
}

/**
 * The hot key of an action. The screen's route counts first: the title in the id may be that of
 * another language.
 */
export function findHotKeyOf(
  { id, route, actionToolContainer }: OxActionTool,
  hotKeys: readonly OxHotKeyItem[],
): OxHotKeyItem | undefined {
  const own = hotKeys.filter(({ actionToolId }) => !!id && oxStrEqCi(actionToolId, id));
  const isOfContainer = (hotKey: OxHotKeyItem) =>
    !!hotKey.id?.startsWith(containerId(actionToolContainer));
  const onRoute = own.filter((hotKey) => hotKey.route === route);
  return (
    onRoute.find(isOfContainer) ??
    onRoute[0] ??
    own.find((hotKey) => hotKey.route === undefined && isOfContainer(hotKey))
  );
}

/** The actions that can run, without those that only hold others. */
export function runnableTools(tools: readonly OxActionTool[]): OxActionTool[] {
  return tools.filter(({ id }) => !id || !tools.some(({ parent }) => parent === id));
}

export function captionOf({ caption, description }: OxActionItem): string {
  return caption || description || '';
}
