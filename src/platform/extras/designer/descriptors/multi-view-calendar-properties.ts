/*
 * Describes the property sheet of a multi-view calendar, with a small nested sheet for the start
 * and end dates of a range. The nested descriptor is created while the table of the calendar is
 * built, and becomes the editor of selectionRange.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxExtendedComponentProperties } from '../component-properties';
import { OxMultiViewCalendarPropertyStrings } from '../strings/multi-view-calendar-strings';

export class OxMultiViewCalendarRangeProperties extends OxExtendedComponentProperties {
  /**
   * The property names are start and end, but the caption keys are rangeStart and rangeEnd;
   * renaming one side does not rename the other.
   */
  readonly multiViewCalendarRangeProperties = this.setNested(OxMultiViewCalendarPropertyStrings, {
    start: [editor.date, 'rangeStart', 'startTooltip'],
    end: [editor.date, 'rangeEnd', 'endTooltip'],
  });
}

export class OxMultiViewCalendarProperties extends OxExtendedComponentProperties {
  /**
   * Range dates appear in two forms: selectionRange holds the dates themselves, while
   * oxBindingRangeStart and oxBindingRangeEnd each hold a binding.
   */
  readonly multiViewCalendarProperties = this.add(OxMultiViewCalendarPropertyStrings, {
    enableRangeSelection: [
      editor.boolean,
      'rangeSelection',
      'advancedCategory',
      'enableRangeSelectionTooltip',
    ],
    rangeValidation: [
      editor.boolean,
      'rangeValidation',
      'advancedCategory',
      'rangeValidationTooltip',
    ],
    weekNumber: [editor.boolean, 'weekNumber', 'advancedCategory', 'weekNumberTooltip'],
    views: [editor.number, 'views', 'layoutCategory', 'viewsTooltip'],
    oxBindingRangeStart: [
      editor.oxBinding,
      'rangeStartOxBinding',
      'dataCategory',
      'oxBindingRangeStartTooltip',
    ],
    oxBindingRangeEnd: [
      editor.oxBinding,
      'rangeEndOxBinding',
      'dataCategory',
      'oxBindingRangeEndTooltip',
    ],
    selectionRange: [
      new OxMultiViewCalendarRangeProperties(),
      'range',
      'dataCategory',
      'selectionRangeTooltip',
    ],
  });
}
