import { whenIdle } from '@platform/core/utils/window';
import { appStrings } from '@client/strings/app-strings';

let started = false;

/**
 * Adds the texts that no screen shows at first to `appStrings`, once the browser has nothing better
 * to do. Call it after the home screen is drawn.
 */
export function loadOtherStringsWhenIdle(): void {
  if (started) {
    return;
  }
  started = true;
  // No screen lacks them if they don't come.
  whenIdle(() => void loadOtherStrings().catch(() => undefined));
}

/** Adds those texts now. */
export async function loadOtherStrings(): Promise<void> {
  const { otherTexts } = await import('@client/strings/texts/other');
  Object.assign(appStrings, otherTexts);
}
