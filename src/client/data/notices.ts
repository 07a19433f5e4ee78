import { Injectable, inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';
import { appStrings } from '@client/strings/app-strings';
import { Utilities } from './conversions/utilities';
import { ToastMessageService } from './toast-message-service';

/** How long a hint stands, in milliseconds: users know at once what they have left out. */
const hintTime = 2500;
/**
 * How long to say that an expected success has come, in milliseconds: on a phone, a notice covers what
 * the user wants to press next.
 */
const briefTime = 2000;

/**
 * Shows short notices over the screen. The texts are plain, with line breaks where they have some. Times
 * are in milliseconds.
 */
@Injectable({ providedIn: 'root' })
export class Notices {
  private readonly features = inject(OxFeatureDetectionService);
  private readonly toasts = inject(ToastMessageService);

  /** Says what has been done. */
  succeed(text: string): void {
    this.show(asSentence(text), OxToastType.Success, briefTime);
  }

  /** Says why nothing happens, and what the user can do about it. */
  warn(text: string, timeOut = hintTime): void {
    this.show(asSentence(text), OxToastType.Warning, timeOut);
  }

  /**
   * Says what must be selected in a list first: any item, unless the text names others. Lists on phones
   * have no boxes that would show how.
   */
  askToSelect(text = Utilities.FormatString(appStrings.selectEntity, appStrings.item)): void {
    if (this.features.browserIsMobile()) {
      this.warn(`${asSentence(text)}\n${appStrings.pressToSelect}`, 2 * hintTime);
    } else {
      this.warn(text);
    }
  }

  /** Says what the user has entered or chosen wrongly, and must mend. */
  refuse(text: string, timeOut = hintTime): void {
    this.show(asSentence(text), OxToastType.Error, timeOut);
  }

  /** Says what went wrong. The words may be those of the server or the device, and stay as they are. */
  fail(text: string, timeOut?: number): void {
    this.show(text, OxToastType.Error, timeOut);
  }

  /** Shows a text as it stands, for news that is none of the above. */
  show(text: string, toastType = OxToastType.Info, timeOut?: number): void {
    this.toasts.showToastMessage(
      `<p>${escapeHtml(text).replace(/\r?\n/g, '<br>')}</p>`,
      toastType,
      timeOut ? new ToastDefaults({ timeOut }) : undefined,
    );
  }
}

/** Most of the client's texts lack the full stop. */
function asSentence(text: string): string {
  return text.replace(/\.?$/, '.');
}
