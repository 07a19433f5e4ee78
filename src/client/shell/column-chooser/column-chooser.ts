import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDragDropList } from '@platform/components/drag-drop-list/drag-drop-list';
import type { OxDragDropListEvent } from '@platform/components/drag-drop-list/drag-drop-list-model';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { filterByText } from '@platform/kit/list/list-navigation';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { ViewerEvents } from '@client/data/client-events';
import { LocalizationService } from '@client/data/client-localization-service';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { relatedDocumentColumns, userPreferences } from '@client/data/constants/user-preferences';
import {
  ApprovalRequestsActionId,
  RetrieveActionId,
  WorkflowActionId,
} from '@client/data/enums/action-enums';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { idField } from '../results/result-columns';
import { ColumnChoice } from './column-choice';
import type { ColumnEntry } from './column-choice';
import { ColumnChooserViewModel } from './column-chooser-view-model';

/** The related documents of a document, whose columns depend on its content type. */
export interface RelatedDocumentsColumns {
  relDocColumnChooser: true;
  relDocContentId: string;
}

/** Where the columns of the list screens are kept, by the actions that open the chooser there. */
const screenColumns = {
  [RetrieveActionId.ColumnChooser]: userPreferences.searchColumns,
  [WorkflowActionId.ColumnChooser]: userPreferences.workflowColumns,
  [ApprovalRequestsActionId.ColumnChooser]: userPreferences.approvalRequestColumns,
};

/** What the chooser is opened with: whose columns it changes. */
export type ColumnChooserData = keyof typeof screenColumns | RelatedDocumentsColumns;

/** The slide-out in which users choose the columns of a result list, and put them in order. */
@Component({
  selector: 'app-column-chooser',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxCheckBox, OxDragDropList, OxFocusKeeper, OxSearchBox],
  templateUrl: './column-chooser.html',
  styleUrl: './column-chooser.scss',
})
export class ColumnChooser extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected readonly strings = appStrings;
  protected readonly searchModel: OxSearchBoxModel = {
    title: '',
    placeholder: appStrings.search,
    debounceTime: 750,
    autoFocus: true,
    supportsFocus: true,
  };
  /** What the two lists show: the fields whose names contain the search term. */
  protected current: ColumnEntry[] = [];
  protected available: ColumnEntry[] = [];
  private choice!: ColumnChoice;
  private readonly columnChooser = inject(ColumnChooserViewModel);
  private readonly dataStore = inject(DataStoreService);
  private readonly events = inject(VyrEventService);
  private readonly localization = inject(LocalizationService);
  private readonly preferences = inject(UserPreferenceService);
  private readonly shell = inject(OxShellService);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'ColumnChooser',
      configKey: 'app-column-chooser',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    const close = () => this.shell.collapseSlidingPanel();
    for (const button of model.buttons ?? []) {
      button.oxOnClick = button.id === 'save' ? () => this.save() : close;
    }
    model.onCancelHandler = close;
    this.initialize();
    this.subs.sink = this.dataStore.lateData.subscribe(() => this.initialize());
  }

  /** Shows the fields whose names contain the term in the search box. */
  protected filterFields(): void {
    const term = this.searchModel.searchTerm ?? '';
    const filter = (entries: ColumnEntry[]) => filterByText(entries, term, ({ name }) => name);
    this.current = filter(this.choice.getCurrent());
    this.available = filter(this.choice.getAvailable());
  }

  /** Makes a field a column, or takes its column away. */
  protected updateSelection(entry: ColumnEntry): void {
    if (this.current.includes(entry)) {
      this.choice.remove(entry);
    } else {
      this.choice.add(entry);
    }
    this.searchModel.searchTerm = '';
    this.filterFields();
  }

  protected move({ oldIndex, index }: OxDragDropListEvent): void {
    if (index !== oldIndex) {
      // The list has moved the column already, and the one that stood there a place towards the gap.
      const displaced = this.current[index + Math.sign(oldIndex - index)];
      this.choice.exchange(this.current[index], displaced);
      this.filterFields();
    }
  }

  private get data(): ColumnChooserData {
    return this.model.data as ColumnChooserData;
  }

  private get preference() {
    const { data } = this;
    return typeof data === 'string'
      ? screenColumns[data]
      : relatedDocumentColumns(data.relDocContentId);
  }

  private initialize(): void {
    const columns = this.preferences.read(this.preference) as OxGridColumn[];
    if (!columns.length) {
      // The first column is never shown, so it can't be one that the user chooses.
      columns.push({ field: idField, title: appStrings.id, hidden: true });
    }
    const fields = this.dataStore.peek<DatabaseField[]>(DataStoreKeys.DatabaseFields) ?? [];
    this.choice = new ColumnChoice(columns, fields);
    this.filterFields();
  }

  private save(): void {
    const { data } = this;
    this.columnChooser.updateColUserPreferences(this.preference.key, this.choice.columns);
    this.shell.collapseSlidingPanel();
    if (typeof data === 'string') {
      void this.localization.rebuildScreen();
    } else {
      this.events.broadcast(ViewerEvents.RefreshMetaViewer);
      this.events.broadcast(ViewerEvents.RelatedDocuments);
    }
  }
}
