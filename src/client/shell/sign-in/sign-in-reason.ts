import { logoutMessage } from '@client/data/session/sign-in-navigation';
import { appStrings, appText } from '@client/strings/app-strings';

/** The text for the `message` of a sign-in address; empty when there is nothing to tell. */
export function textOfReason(message: string | null): string {
  if (!message) {
    return '';
  }
  const known = appText(`loginRequiredReason_${message}`);
  if (known) {
    return known;
  }
  return message === logoutMessage ? '' : appStrings.loginRequiredReason_Unknown + message;
}
