import { logoutMessage } from '@client/data/session/sign-in-navigation';
import { appStrings, appText } from '@client/strings/app-strings';

/**
 * The text for the `message` of a sign-in address; empty when there is nothing to tell. Words of its own
 * count only when the client has led there: a link from outside could say anything.
 */
export function textOfReason(message: string | null, isOwnAddress: boolean): string {
  if (!message) {
    return '';
  }
  const known = appText(`loginRequiredReason_${message}`);
  if (known) {
    return known;
  }
  const isReason = isOwnAddress && message !== logoutMessage;
  return isReason ? appStrings.loginRequiredReason_Unknown + message : '';
}
