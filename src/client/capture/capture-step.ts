import { Directive, inject, input, output } from '@angular/core';
import { Router } from '@angular/router';
import { from, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { EntityType } from '@client/data/enums/entity-enums';
import { askBeforeLeaving } from '@client/shell/ask-before-leaving';
import { appStrings } from '@client/strings/app-strings';
import type { CaptureChoice, CapturedFile } from './capture-records';

/**
 * What the steps behind the options share: they hold files that exist nowhere else, and lead to the
 * documents that became of them.
 */
@Directive({ host: { '(window:beforeunload)': 'warnBeforeReload($event)' } })
export abstract class CaptureStep {
  readonly choice = input.required<CaptureChoice>();

  /** The files for the form, or false when the step has ended. */
  readonly moveToUpload = output<CapturedFile[] | false>();

  protected readonly strings = appStrings;
  /** Whether the user has decided to drop what hasn't gone out. */
  private hasEnded = false;
  private readonly dialogs = inject(OxDialogService);
  private readonly router = inject(Router);

  constructor() {
    askBeforeLeaving(() => this.mayLeave());
  }

  /** Versions of the documents uploaded so far. */
  protected abstract readonly ids: string[];

  /** Whether files would be lost if the step ended now. */
  protected abstract get hasUnsentFiles(): boolean;

  /** Ends the step, unless the user would rather keep what hasn't gone out. */
  protected cancel(): void {
    this.mayLeave().subscribe((isAllowed) => {
      if (isAllowed) {
        this.hasEnded = true;
        this.leave();
      }
    });
  }

  /** Shows what was uploaded, if the user wants that, or else the options again. */
  protected leave(): void {
    const { ids } = this;
    if (this.choice().showAutoView && ids.length) {
      void this.router.navigate(['viewer/documentversion'], {
        queryParams: { Id: ids[0] },
        state: { selection: ids.map((id) => ({ id, type: EntityType.DocumentVersion })) },
      });
    } else {
      this.moveToUpload.emit(false);
    }
  }

  protected warnBeforeReload(event: Event): void {
    if (this.hasUnsentFiles) {
      event.preventDefault();
    }
  }

  private mayLeave(): Observable<boolean> {
    if (this.hasEnded || !this.hasUnsentFiles) {
      return of(true);
    }
    const { dropUnsentFiles, no, yes } = this.strings;
    const question = this.dialogs.confirm({
      message: dropUnsentFiles,
      // The focus is on the main button, and a hasty Enter must not drop the files.
      buttons: [
        { id: 'keep', labelText: no, primary: true },
        { id: 'default', labelText: yes },
      ],
    })!;
    return from(question.promise).pipe(map(({ action }) => action.id === 'default'));
  }
}
