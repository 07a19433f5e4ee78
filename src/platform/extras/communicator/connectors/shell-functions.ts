/** The functions that the ERP desktop shell puts on the windows of its pages. */
export type ShellFunction =
  | 'ShellPing'
  | 'BridgeIsSPAEnabled'
  | 'BridgeReadyForCommunication'
  | 'BridgeReadyForPublications'
  | 'BridgeGetInitialToken'
  | 'BridgeOnTokenRenewed'
  | 'BridgeGetInitialContext'
  | 'BridgeOnContextChanged'
  | 'BridgeOnContextItemsChanged'
  | 'BridgeOnMessageDispatched'
  | 'BridgePostMessageToChannelWindow'
  | 'BridgeSetWindowTitle'
  | 'BridgeChangeUXProperties'
  | 'BridgeCloseApp'
  | 'BridgeLaunchMenu'
  | 'BridgeLaunchAttachment'
  | 'BridgeLaunchWebForm'
  | 'BridgeExistsClientAttachment'
  | 'BridgeLaunchClientAttachment'
  | 'BridgeUploadClientAttachment'
  | 'BridgeDeleteClientAttachment'
  | 'BridgeGetPathFromFileDialog';

/** The names are the shell's; an older shell lacks some of the functions. */
type ShellWindow = Partial<Record<ShellFunction, (...values: string[]) => unknown>>;

const shellAgent = /riduvedur/i;

export function hasShellFunction(name: ShellFunction): boolean {
  return typeof (window as unknown as ShellWindow)[name] === 'function';
}

/** What the shell answers; nothing when it lacks the function. */
export function callShell<T = unknown>(name: ShellFunction, ...values: string[]): T | undefined {
  return hasShellFunction(name)
    ? ((window as unknown as ShellWindow)[name]!(...values) as T)
    : undefined;
}

/** Whether the page runs in the shell, by what the shell says. */
export function isConnectedToShell(): boolean {
  return callShell('ShellPing') === true;
}

/** Whether the page runs in the shell, by any sign of it. */
export function isEmbeddedInShell(): boolean {
  return isConnectedToShell() || shellAgent.test(navigator.userAgent);
}
