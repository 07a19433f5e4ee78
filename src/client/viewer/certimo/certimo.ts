/*
 * Shows a summary line and a grid with a row for each file's secure date. When the input changes,
 * both are worked out from the same rows: the stored result of each file becomes a status, and the
 * worst status goes into the summary.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxGrid } from '@platform/grid/grid';
import type { OxGridModel } from '@platform/grid/model/grid-model';
import type { DocumentPackage } from '@client/data/records/document-records';
import { appStrings } from '@client/strings/app-strings';
import { summarizeStatuses, toCertimoStatus } from './certimo-status';
import type { CertimoStatus } from './certimo-status';

/** Tells whether the secure dates of a document's files are still good. */
@Component({
  selector: 'app-certimo',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGrid],
  template: `
    <p>{{ strings.status }}: {{ status }}</p>
    <div class="files"><ox-grid [model]="gridModel" /></div>
  `,
  styles: `
    p {
      margin: 0 0 var(--ox-space-1);
    }

    .files {
      height: 200px;
    }
  `,
})
export class Certimo implements OnChanges {
  readonly documentPackage = input.required<DocumentPackage>();

  protected readonly strings = appStrings;
  protected status: CertimoStatus = 'Valid';
  protected readonly gridModel: OxGridModel = {
    labelText: appStrings.certimo,
    scrollable: 'virtual',
    sortable: false,
    selectable: false,
    autoSizeColumns: true,
    columns: [
      { field: 'PageOrder', title: appStrings.sequence },
      { field: 'CertimoStatus', title: appStrings.status },
      { field: 'SecureDate', title: appStrings.date },
    ],
  };
  private readonly intl = inject(OxInternationalizationService);

  /**
   * Angular calls this before the first drawing and after each new package, when the required
   * input can be read.
   */
  ngOnChanges(): void {
    const rows = this.documentPackage().ContentItems.map((item) => {
      const status = toCertimoStatus(item.CertimoStatus);
      // An invalid date is still shown; the cell stays empty just where the file has none.
      const SecureDate = status === 'Not Present' ? '' : this.intl.formatDate(item.SecureDate, 'G');
      return { PageOrder: item.PageOrder, CertimoStatus: status, SecureDate };
    });
    // The model object and its columns stay, and the rows are replaced as a whole.
    this.gridModel.data = rows;
    this.status = summarizeStatuses(rows.map((row) => row.CertimoStatus));
  }
}
