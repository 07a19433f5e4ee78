import { DestroyRef, Directive, inject, output } from '@angular/core';
import { Router } from '@angular/router';
import { of } from 'rxjs';
import { EntityType } from '@client/data/enums/entity-enums';
import { askBeforeLeaving } from '@client/shell/ask-before-leaving';
import { appStrings } from '@client/strings/app-strings';
import { CaptureUploadService } from './capture-upload-service';

/** What the steps behind the options share: they show a capture, and lead to what became of it. */
@Directive()
export abstract class CaptureStep {
  /** Whether the files are ready for their forms; otherwise the capture has ended. */
  readonly moveToUpload = output<boolean>();

  protected readonly strings = appStrings;
  protected readonly destroyRef = inject(DestroyRef);
  protected readonly uploadService = inject(CaptureUploadService);
  protected readonly capture = this.uploadService.follow(this.destroyRef);
  protected readonly choice = this.capture.choice;
  private readonly router = inject(Router);

  /** Versions of the documents uploaded so far, also before the user returned to the options. */
  protected abstract readonly ids: string[];

  constructor() {
    // Before a log-out, the service asks, also for files on their way.
    askBeforeLeaving((isLogOut) => (isLogOut ? of(true) : this.uploadService.dropUnsentFiles()));
  }

  /** Leads back to the options, where another content type can be chosen for what hasn't gone out. */
  protected returnToOptions(): void {
    this.capture.uploadedIds = this.ids;
    this.moveToUpload.emit(false);
  }

  /** Ends the step, unless the user would rather keep what hasn't gone out. */
  protected cancel(): void {
    this.uploadService.dropUnsentFiles().subscribe((isDropped) => {
      if (isDropped) {
        this.leave();
      }
    });
  }

  protected leave(): void {
    this.moveToUpload.emit(false);
  }

  /** Leads to what was uploaded, if the user wants that, or else to the options again. */
  protected showUploaded(): void {
    const { ids } = this;
    if (this.choice.showAutoView && ids.length) {
      void this.router.navigate(['viewer/documentversion'], {
        queryParams: { Id: ids[0] },
        state: { selection: ids.map((id) => ({ id, type: EntityType.DocumentVersion })) },
      });
    } else {
      this.moveToUpload.emit(false);
    }
  }
}
