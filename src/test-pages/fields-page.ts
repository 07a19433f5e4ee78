/*
 * Loads one document package and hands it to the view model behind a read-only page of fields. The
 * view model exists before the request, so the template has something to bind to while the package
 * is on its way.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { OxView } from '@platform/views/view/view';
import { CachedViewRequest } from '@client/data/records/document-records';
import { BulkDataService } from '@client/data/store/bulk-data-service';
import { ContentField } from '@client/viewer/fields/content-field';
import { ContentFieldViewModel } from '@client/viewer/fields/content-field-view-model';

/** The fields of the document that the address names. */
@Component({
  selector: 'app-test-fields-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [ContentField, OxView],
  template: `
    <ox-view [model]="{ title: 'Fields' }">
      <app-content-field [contentFieldsVM]="fields" />
    </ox-view>
  `,
})
export class TestFieldsPage {
  protected readonly fields = new ContentFieldViewModel();

  constructor() {
    // The address calls the value Id, but the request takes it as VersionId. The snapshot is read
    // once, so another Id in the address of a page that stays open loads nothing new.
    const VersionId = inject(ActivatedRoute).snapshot.queryParamMap.get('Id') ?? '';
    inject(BulkDataService)
      .getViewerData(new CachedViewRequest({ VersionId }))
      .subscribe(({ DocumentPackage }) => this.fields.takePackage(DocumentPackage));
  }
}
