import { FormFactor } from '@client/data/enums/client-enums';

/** Whether there is more room than on a phone that is held upright. */
export function isWindowWide(): boolean {
  return window.innerWidth > FormFactor.Small;
}
