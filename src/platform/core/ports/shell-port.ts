import { InjectionToken } from '@angular/core';

/** What controls use of the shell: its help mode and the help of the application. */
export interface OxShellPort {
  readonly model: { inHelpMode?: boolean };
  showHelp(argument: unknown): void;
}

/** The shell service; without a shell there is no help mode. */
export const OX_SHELL_PORT = new InjectionToken<OxShellPort>('OxShellPort', {
  providedIn: 'root',
  factory: () => ({ model: {}, showHelp: () => undefined }),
});
