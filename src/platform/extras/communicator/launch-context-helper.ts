import type { AppCommunicatorContext, InitialValueIn } from './app-communicator-message';
import type { AppsCommunicator } from './apps-communicator';
import { CommunicatorLogger } from './communicator-logger';

/** Puts the values that a partner is launched with into its first context. */
export class LaunchContextHelper {
  /** Completes the context, from what the partner was launched with or else from what is known here. */
  static updateInitialValueIn(
    context: AppCommunicatorContext,
    launchContext: AppCommunicatorContext | undefined,
    channelId: string,
    communicator: AppsCommunicator,
  ): void {
    if (launchContext) {
      context.company = launchContext.company;
      context.site = launchContext.site;
      context.initialValueIn ??= launchContext.initialValueIn;
      return;
    }
    const { data } = communicator.getChannelForId(channelId) ?? {};
    const given =
      context.initialValueIn ?? (data?.['initialValueIn'] as InitialValueIn | undefined);
    context.initialValueIn = given
      ? LaunchContextHelper.convertMenuItemRowArguments(given)
      : LaunchContextHelper.getInitialValueFromUrl();
  }

  /** The launch values behind the "#" of the page's address. */
  static getInitialValueFromUrl(): InitialValueIn | undefined {
    const parameters = new URLSearchParams(window.location.hash.slice(1));
    const valueIn = parameters.get('valueIn');
    if (valueIn === null) {
      return undefined;
    }
    try {
      return {
        ValueIn: JSON.parse(valueIn),
        WhoLaunched: parameters.get('whoLaunched') ?? '',
        MenuItemRow: { menuId: parameters.get('menuId') ?? '', arguments: '' },
      };
    } catch {
      CommunicatorLogger.logMessage("The launch values in the page's address are no JSON.");
      return undefined;
    }
  }

  /** The same values with the menu's arguments by name. */
  static convertMenuItemRowArguments(value: InitialValueIn): InitialValueIn {
    const { MenuItemRow } = value;
    return MenuItemRow?.arguments
      ? {
          ...value,
          MenuItemRow: {
            ...MenuItemRow,
            arguments: LaunchContextHelper.getMenuArguments(MenuItemRow.arguments),
          },
        }
      : value;
  }

  /** Reads "-name value -flag"; only the first "=" counts as a blank. */
  static getMenuArguments(text: unknown): object {
    if (typeof text !== 'string') {
      return (text as object | undefined) ?? {};
    }
    const pieces = text.replace('=', ' ').split(' ').filter(Boolean);
    const isName = (piece: string | undefined) => piece === undefined || piece.startsWith('-');
    return Object.fromEntries(
      pieces.flatMap((piece, index) => {
        const name = piece.slice(1);
        const next = pieces[index + 1];
        return isName(piece) ? [[name, isName(next) ? name : next]] : [];
      }),
    );
  }
}
