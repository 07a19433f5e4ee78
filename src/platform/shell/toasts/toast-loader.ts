import { Injectable, Injector, inject } from '@angular/core';
import { take } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { textOfMarkup } from '@platform/core/escape-html';
import type { OxToastPort, OxToastRequest } from '@platform/core/ports/toast-port';

/** Shows toasts for services below the shell. What draws them is loaded after the first screen. */
@Injectable({ providedIn: 'root' })
export class OxToastLoader implements OxToastPort {
  private readonly injector = inject(Injector);
  private readonly dialogs = inject(OxDialogService);

  /** Fetches what draws toasts, so that they can tell of an outage later. */
  prepare(): void {
    import('./toast-service').catch(() => undefined);
  }

  show(request: OxToastRequest): void {
    import('./toast-service').then(
      ({ OxToastService }) => {
        const service = this.injector.get(OxToastService);
        service
          .onConfigured()
          .pipe(take(1))
          .subscribe(() => service.show(request));
      },
      // The server may be away, which is what the message may be about.
      () => this.showAsDialog(request),
    );
  }

  private showAsDialog({ message, title, toastType, toastConfig }: OxToastRequest): void {
    const isMarkup = (toastConfig as { enableHtml?: boolean } | undefined)?.enableHtml;
    const options = { title, message: isMarkup ? textOf(message) : message };
    if (toastType === OxToastType.Error) {
      this.dialogs.error(options);
    } else {
      this.dialogs.info(options);
    }
  }
}

/** The text of a message, with its line breaks. */
function textOf(markup: string): string {
  return textOfMarkup(markup.replace(/<br\s*\/?>|<\/p>/gi, '\n')).trim();
}
