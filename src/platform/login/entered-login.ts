import type { OxLoginConfig } from './login-config';
import type { OxLoginModel } from './login-model';
import { loginStrings } from './login-strings';

/** Whether exactly the demo account is entered. */
export function isDemoAccount(model: OxLoginModel, config: OxLoginConfig): boolean {
  return (
    model.serverUrl === config.demoServer &&
    model.username === config.demoUsername &&
    model.password === config.demoPassword
  );
}

/** What is missing, in words for the user. */
export function findMissing(model: OxLoginModel, config: OxLoginConfig): string {
  if (!model.username) {
    return loginStrings.missingUserName;
  }
  const { enableDemoOption, demoServer } = config;
  if (enableDemoOption && model.serverUrl === demoServer && !isDemoAccount(model, config)) {
    return loginStrings.mismatchedDemoCredentials;
  }
  if (!model.password && !model.allowBlankPassword) {
    return loginStrings.youForgotPassword;
  }
  return model.serverUrl ? '' : loginStrings.missingServer;
}

/** The user and server that a scanned code names; nothing when it is no such code. */
export function readConnection(
  text: string,
): Pick<OxLoginModel, 'username' | 'serverUrl'> | undefined {
  try {
    const data: unknown = JSON.parse(text);
    if (typeof data !== 'object' || data === null || Array.isArray(data)) {
      return undefined;
    }
    const { username, serverUrl } = data as Record<string, unknown>;
    const textOf = (value: unknown) => (typeof value === 'string' ? value : '');
    return { username: textOf(username), serverUrl: textOf(serverUrl) };
  } catch {
    return undefined;
  }
}
