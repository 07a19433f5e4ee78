import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import type { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The status of a view: a text, which may be the string id of one, and its kind. */
export interface OxStatusModel {
  text: string;
  status?: OxMessageStatus;
}

/** Shows the status of a view as a small label. */
@Component({
  selector: 'ox-status',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `{{ localization.getStringById(model.text) }}`,
  styles: `
    :host {
      display: inline-block;
      padding: 2px var(--ox-space-1);
      border-radius: var(--ox-radius-small);
      background: var(--ox-color-info-soft);
      color: var(--ox-color-info);
      font-size: var(--ox-font-size-small);
      white-space: nowrap;
    }

    :host(.error) {
      background: var(--ox-color-error-soft);
      color: var(--ox-color-error);
    }

    :host(.warning) {
      background: var(--ox-color-warning-soft);
      color: var(--ox-color-warning);
    }

    :host(.success) {
      background: var(--ox-color-success-soft);
      color: var(--ox-color-success);
    }
  `,
  host: { '[class]': 'model.status' },
})
export class OxStatus {
  @Input({ required: true }) model!: OxStatusModel;
  protected readonly localization = inject(OxLocalizationService);
}
