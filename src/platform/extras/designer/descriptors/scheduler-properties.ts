/*
 * Describes the property sheet of a scheduler, including a nested sheet that maps the parts of an
 * event to columns. The constructor adds a rule that shows the work-day bindings only when work
 * hours are on. propertyChanging checks a new number of hours and answers true to refuse it.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { isMissing } from '@platform/core/utils/types';
import { OxCriteriaBuilder as criteria } from '@platform/data/criteria/criteria-items';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxCoreBaseProperties, OxExtendedComponentProperties } from '../component-properties';
import type { OxPropertyChange } from '../property-descriptor';
import { OxSchedulerPropertyStrings } from '../strings/scheduler-strings';

export class OxEventColumnBindingProperties extends OxExtendedComponentProperties {
  /**
   * Each entry is a string that holds a column name, not a value of the event itself. The caption
   * keys follow another pattern than the property names: startColumn reads eventStartDateColName,
   * and isAllDayColumn reads allDayEventColName.
   */
  readonly eventColumnBindingProperties = this.setNested(OxSchedulerPropertyStrings, {
    idColumn: [editor.string, 'eventIdColName', 'idColumnTooltip'],
    startColumn: [editor.string, 'eventStartDateColName', 'startColumnTooltip'],
    endColumn: [editor.string, 'eventEndDateColName', 'endColumnTooltip'],
    titleColumn: [editor.string, 'eventTitleColName', 'titleColumnTooltip'],
    descriptionColumn: [editor.string, 'eventDescriptionColName', 'descriptionColumnTooltip'],
    isAllDayColumn: [editor.string, 'allDayEventColName', 'isAllDayColumnTooltip'],
  });
}

export class OxSchedulerProperties extends OxCoreBaseProperties {
  /**
   * The views are controlled by negative switches, so a view whose switch is left unset is not
   * disabled. Five basic entries use the scheduler's own texts, with caption keys that end in
   * Property. columnBindings takes a single descriptor without an array, so there is one set of
   * column names for each scheduler.
   */
  readonly schedulerProperties = this.add(OxSchedulerPropertyStrings, {
    hidden: [editor.boolean, 'hiddenProperty', 'stateCategory', 'hiddenTooltip'],
    oxBinding: [editor.oxBinding, 'oxBindingProperty', 'dataCategory', 'oxBindingTooltip'],
    width: [editor.number, 'widthProperty', 'layoutCategory', 'widthTooltip'],
    disabled: [editor.boolean, 'disabledProperty', 'stateCategory', 'disabledTooltip'],
    readonly: [editor.boolean, 'readonlyProperty', 'stateCategory', 'readonlyTooltip'],
    disableDayView: [editor.boolean, 'disableDayView', 'advancedCategory', 'disableDayViewTooltip'],
    disableMultiDayView: [
      editor.boolean,
      'disableMultiDayView',
      'advancedCategory',
      'disableMultiDayViewTooltip',
    ],
    disableWeekView: [
      editor.boolean,
      'disableWeekView',
      'advancedCategory',
      'disableWeekViewTooltip',
    ],
    disableWorkWeekView: [
      editor.boolean,
      'disableWorkWeekView',
      'advancedCategory',
      'disableWorkWeekViewTooltip',
    ],
    disableMonthView: [
      editor.boolean,
      'disableMonthView',
      'advancedCategory',
      'disableMonthViewTooltip',
    ],
    disableTimelineView: [
      editor.boolean,
      'disableTimelineView',
      'advancedCategory',
      'disableTimelineViewTooltip',
    ],
    disableTimelineWeekView: [
      editor.boolean,
      'disableTimelineWeekView',
      'advancedCategory',
      'disableTimelineWeekViewTooltip',
    ],
    disableAgendaView: [
      editor.boolean,
      'disableAgendaView',
      'advancedCategory',
      'disableAgendaViewTooltip',
    ],
    showWorkHours: [editor.boolean, 'showWorkHours', 'advancedCategory', 'showWorkHoursTooltip'],
    enableExportPdf: [
      editor.boolean,
      'enableExportPDF',
      'advancedCategory',
      'enableExportPdfTooltip',
    ],
    numberOfDays: [editor.number, 'numberOfDays', 'advancedCategory', 'numberOfDaysTooltip'],
    workDayStartBinding: [
      editor.oxBinding,
      'workDayStartTimeBinding',
      'advancedCategory',
      'workDayStartBindingTooltip',
    ],
    workDayEndBinding: [
      editor.oxBinding,
      'workDayEndTimeBinding',
      'advancedCategory',
      'workDayEndBindingTooltip',
    ],
    selectedDateBinding: [
      editor.oxBinding,
      'selectedDateBinding',
      'advancedCategory',
      'selectedDateBindingTooltip',
    ],
    columnBindings: [
      new OxEventColumnBindingProperties(),
      'eventColumnBindings',
      'dataCategory',
      'columnBindingsTooltip',
    ],
    editable: [editor.boolean, 'editable', 'dataCategory', 'editableTooltip'],
    numberOfHours: [editor.number, 'numberOfHours', 'advancedCategory', 'numberOfHoursTooltip'],
  });

  constructor() {
    super();
    // The criterion is not equal to true, instead of equal to false, so that an unset
    // showWorkHours hides the two bindings as well. The names are property names; the caption
    // keys, such as workDayStartTimeBinding, would not match an entry.
    this.rowRules.push(
      rules.rule(
        [criteria.neq('showWorkHours', true)],
        [rules.hideAction(['workDayStartBinding', 'workDayEndBinding'])],
      ),
    );
  }

  /** Refuses more hours than a day has, and none. */
  propertyChanging({ column, value }: OxPropertyChange): boolean {
    // Editors may deliver text, so the value is converted before it is compared: '12' becomes 12.
    const hours = Number(value);
    // True means that the change is refused. 0 and 25 are refused, while 1 and 24 are the limits
    // that still pass; 0.5 is refused because it is below 1. The test for a missing value is
    // needed because Number(null) is 0, which would otherwise stop users from clearing the entry.
    // Changes to other columns give false whatever their value is.
    return column === 'numberOfHours' && !isMissing(value) && (hours < 1 || hours > 24);
  }
}
