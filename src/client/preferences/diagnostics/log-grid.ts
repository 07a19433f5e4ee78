/*
 * Shows the log's data view in a read-only grid and opens a side panel for texts that don't fit
 * their cells. The templates in the view draw the date, level and source, calling back into the
 * class to turn raw values into text. The grid's model joins these templates, the columns and the
 * click handler, so it can be built only once the view's templates can be queried. A click passes
 * from the grid to showText, which hands the text on to LogTextPanel through the panel's model.
 */
import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxGridCellTemplate, OxGridColumn } from '@platform/grid/model/grid-column';
import type { OxGridCellClick, OxGridModel } from '@platform/grid/model/grid-model';
import { OxShellService } from '@platform/shell/shell-service';
import { enumNameOf } from '@client/data/enums/enum-names';
import { LogArea, LogDataViews, LogLevel } from '@client/data/enums/log-enums';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { AppGrid } from '@client/shell/results/grid/app-grid';
import { appStrings } from '@client/strings/app-strings';
import { LogTextPanel } from './log-text-panel';

/** For columns of numbers that are shown by their names. */
const namedValues = { editor: 'text', filter: 'text' } as const;

/** The columns whose texts are often too long for their cells. */
const longFields = ['Message', 'Stack', 'Data'];

/**
 * Partial because levels may lack an icon; iconOf then gives an empty class, and the cell shows
 * the name alone.
 */
const levelIcons: Partial<Record<LogLevel, string>> = {
  [LogLevel.Debug]: 'mdi mdi-bug-outline',
  [LogLevel.Info]: 'mdi mdi-information-outline',
  [LogLevel.Warn]: 'mdi mdi-alert',
  [LogLevel.Error]: 'mdi mdi-alert-octagon',
};

/** The log, newest entry first. A press on a long text shows it whole. */
@Component({
  selector: 'app-log',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppGrid],
  template: `
    <app-grid [model]="model" [showCount]="false" />
    <ng-template #date let-row>{{ formatTime(row.EntryDate) }}</ng-template>
    <ng-template #level let-row>
      <i [class]="iconOf(row.Level)" aria-hidden="true"></i> {{ levelOf(row.Level) }}
    </ng-template>
    <ng-template #source let-row>{{ areaOf(row.Source) }}</ng-template>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class LogGrid implements OnInit {
  /**
   * Unset until ngOnInit, which Angular runs before it first updates the bindings of this
   * component's own template.
   */
  protected model!: OxGridModel;
  private readonly dataModel = inject(OxDataViewModelService);
  private readonly intl = inject(OxInternationalizationService);
  private readonly shell = inject(OxShellService);

  /**
   * These queries are required, so reading one before the view has been created throws. Their
   * templates stand outside any condition, which makes them available by ngOnInit.
   */
  private readonly dateCell = viewChild.required<OxGridCellTemplate>('date');
  private readonly levelCell = viewChild.required<OxGridCellTemplate>('level');
  private readonly sourceCell = viewChild.required<OxGridCellTemplate>('source');

  ngOnInit(): void {
    // The grid opens at the current row, which is the first entry that ever came.
    this.dataModel.view(LogDataViews.Logs)?.setRow(0);
    // Built here and not in a field initializer, because createColumns reads the template queries,
    // which have no result while the class is being constructed.
    this.model = {
      labelText: appStrings.log,
      oxBinding: LogDataViews.Logs,
      editable: false,
      // Nothing can be done with entries but read them.
      selectable: false,
      selectionOptions: { showCheckBox: false },
      columns: this.createColumns(),
      oxOnCellClick: ({ event }) => this.showText(event),
    };
  }

  protected formatTime(date: Date): string {
    return `${this.intl.formatDate(date)} ${this.intl.formatDate(date, 'hh:mm.SSS a')}`;
  }

  protected iconOf(level: LogLevel): string {
    return levelIcons[level] ?? '';
  }

  /**
   * The result may be undefined for a number without a name, and the template then shows an empty
   * text.
   */
  protected levelOf(level: LogLevel): string | undefined {
    return enumNameOf(LogLevel, level);
  }

  protected areaOf(area: LogArea): string | undefined {
    return enumNameOf(LogArea, area);
  }

  /**
   * The field names must match the members of the log's rows. They also come back in a click's
   * column, where showText compares them with longFields, so a renamed field has to change in both
   * places.
   */
  private createColumns(): OxGridColumn[] {
    const { date, level, source, grouping, username, message, stack, data } = appStrings;
    return [
      { field: 'EntryDate', title: date, width: 170, cellTemplate: this.dateCell() },
      {
        field: 'Level',
        title: level,
        width: 100,
        ...namedValues,
        style: { 'text-align': 'center' },
        cellTemplate: this.levelCell(),
      },
      {
        field: 'Source',
        title: source,
        width: 120,
        ...namedValues,
        cellTemplate: this.sourceCell(),
      },
      { field: 'GroupingName', title: grouping, width: 120 },
      { field: 'UserName', title: username, hidden: true },
      { field: 'Message', title: message, width: 320 },
      { field: 'Stack', title: stack, width: 200 },
      { field: 'Data', title: data, width: 200 },
    ];
  }

  /**
   * A column without a field counts as an empty name, which longFields doesn't hold, so a click
   * there does nothing.
   */
  private showText({ column: { field = '' }, dataItem }: OxGridCellClick): void {
    // Becomes false for other columns and the cell's own value for long ones. A click on Level
    // gives false and opens nothing; a click on a Message of 'Timeout' gives 'Timeout' and opens
    // the panel. An empty or absent text opens nothing either.
    const text = longFields.includes(field) && dataItem[field];
    if (text) {
      // The panel takes its text from data and its heading from title, which is the field's name
      // and not the column's translated title.
      const model = new SlidePanelModel({ title: field, hideClose: false, data: text });
      this.shell.pushSlidePanel(LogTextPanel, model);
    }
  }
}
