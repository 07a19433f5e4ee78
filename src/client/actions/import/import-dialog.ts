import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { DoCheck, OnInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import type { CapturedFile } from '@client/capture/capture-records';
import type { CaptureFileManagerViewModel } from '@client/capture/files/capture-file-manager-view-model';
import { CapturedFiles } from '@client/capture/files/captured-files';
import { StepButton } from '@client/capture/step-button';
import { Notices } from '@client/data/notices';
import { ImportInsertSettings } from '@client/data/records/upload-records';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import { ImportService } from './import-service';

export enum ImportButtonId {
  IMPORT_APPEND = 'importAppend',
  IMPORT_INSERT = 'importInsert',
  IMPORT_REPLACE = 'importReplace',
  IMPORT_CANCEL = 'importCancel',
}

/** Where the viewer was when the dialog was opened. */
export interface ImportPlace {
  versionId: string;
  /** Counted through all files of the version, as the server does. */
  page: number;
  /** Whether the user sees that page, and not a file itself or its signed copy. */
  isPageShown: boolean;
}

/** Lets the user choose files whose pages are added to the document at the place in the model's data. */
@Component({
  selector: 'app-import',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [CapturedFiles, OxBaseSlidingPanelComponent, OxButton, OxCheckBox, StepButton],
  templateUrl: './import-dialog.html',
  styleUrls: [
    '../../shell/dialogs/action-dialog.scss',
    '../../capture/step-layout.scss',
    './import-dialog.scss',
  ],
})
export class ImportDialog extends ActionDialog implements DoCheck, OnInit {
  protected override readonly commands = {
    [ImportButtonId.IMPORT_APPEND]: () => this.import({ BeforePage: 0, ReplacePage: false }),
    [ImportButtonId.IMPORT_INSERT]: () =>
      this.import({ BeforePage: this.place.page, ReplacePage: false }),
    [ImportButtonId.IMPORT_REPLACE]: () =>
      this.import({ BeforePage: this.place.page, ReplacePage: true }),
  };
  protected readonly strings = appStrings;
  protected list!: CaptureFileManagerViewModel;
  private readonly importService = inject(ImportService);
  private readonly notices = inject(Notices);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return { ...super.getDefaultModel(), objectName: 'ImportDialog', configKey: 'app-import' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.list = this.importService.openList(this.place.versionId);
    this.askBeforeCollapsing(appStrings.dropUnsentFiles, () => this.list.files.length > 0);
  }

  protected override dropInput(): void {
    this.importService.dropList(this.place.versionId);
  }

  /** Offers only what can be done with the files that are selected now. */
  override ngDoCheck(): void {
    super.ngDoCheck();
    const hasSelection = this.list.selectedFiles.length > 0;
    for (const button of this.model.buttons ?? []) {
      button.hidden =
        button.id !== ImportButtonId.IMPORT_CANCEL &&
        !(hasSelection && (this.place.isPageShown || button.id !== ImportButtonId.IMPORT_REPLACE));
    }
  }

  protected addFiles(chooser: HTMLInputElement): void {
    if (!this.list.add(chooser.files ?? [])) {
      this.notices.fail(this.strings.duplicateNameError);
    }
    // Only then can the same files be chosen again.
    chooser.value = '';
  }

  protected remove(files: readonly CapturedFile[]): void {
    this.list.remove(new Set(files));
  }

  private get place(): ImportPlace {
    return this.model.data as ImportPlace;
  }

  private import(mode: Pick<ImportInsertSettings, 'BeforePage' | 'ReplacePage'>): void {
    const settings = new ImportInsertSettings({ VersionId: this.place.versionId, ...mode });
    this.run(this.importService.import(this.list, settings));
  }
}
