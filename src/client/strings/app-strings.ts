import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { actionTexts } from '@client/strings/texts/actions';
import { captureTexts } from '@client/strings/texts/capture';
import { commonTexts } from '@client/strings/texts/common';
import { homeTexts } from '@client/strings/texts/home';
import { preferenceTexts } from '@client/strings/texts/preferences';
import { retrieveTexts } from '@client/strings/texts/retrieve';
import { signInTexts } from '@client/strings/texts/sign-in';
import { valueTexts } from '@client/strings/texts/values';
import { viewerTexts } from '@client/strings/texts/viewer';

/**
 * Every text that the client shows, by key. A change of language writes the texts of this very
 * object anew: pass the object itself, and read a text when it is shown.
 */
export const appStrings = {
  $id: 'app.localization',
  ...commonTexts,
  ...signInTexts,
  ...homeTexts,
  ...retrieveTexts,
  ...viewerTexts,
  ...captureTexts,
  ...actionTexts,
  ...preferenceTexts,
  ...valueTexts,

  /** Address of the terms of use: a setting of the deployment, so no language writes it. */
  get loginEulaLink(): string {
    return deploymentSettings.loginEulaLink;
  },
  set loginEulaLink(_text: string) {
    // Restoring the English texts writes every member.
  },
};

export type AppStrings = typeof appStrings;
export type AppStringKey = keyof AppStrings;

/**
 * The text of a key that is built at run time, such as "pl_" and the name of a priority. Nothing
 * when there is no such text.
 */
export function appText(key: string): string | undefined {
  return Object.hasOwn(appStrings, key) ? appStrings[key as AppStringKey] || undefined : undefined;
}
