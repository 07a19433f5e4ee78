/*
 * Describes the property sheet of a card that holds a grid. It joins three sources: setup buttons
 * and the width choice shared with the plain panel card, common entries, and entries of its own.
 * The whole grid model is nested under gridModel, and the list of actions under actionData. Rules
 * added in the constructor then hide entries depending on the values of the card.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxCriteriaBuilder as criteria } from '@platform/data/criteria/criteria-items';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxCoreBaseProperties, commonProperty } from '../component-properties';
import { OxGridPropertyStrings } from '../strings/grid-strings';
import { hideStackButton, lockWidgetType } from './card-rules';
import { OxGridModelProperties } from './grid-model-properties';
import { OxActionDataProperties, columnsWide, setupButtons } from './panel-card-properties';

export class OxPanelCardGridProperties extends OxCoreBaseProperties {
  /**
   * The buttons are spread in as plain tuples, so their keys are looked up in
   * OxGridPropertyStrings, which must therefore contain them. columnsWide() arrives already
   * described with the panel card texts. gridModel passes undefined for its caption and tooltip
   * keys and gives its caption directly as labelText. Note that copyOptionsDisabled uses text keys
   * that start with copyOptionDisabled, without the s.
   */
  readonly panelCardGridProperties = this.add(OxGridPropertyStrings, {
    ...setupButtons,
    hidden: commonProperty('hidden'),
    oxBinding: commonProperty('oxBinding'),
    columnsWide: columnsWide(),
    width: commonProperty('width'),
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
    autoFocus: commonProperty('autoFocus'),
    title: [editor.string, 'title', 'basicCategory', 'titleTooltip'],
    autoFillContainer: [
      editor.boolean,
      'autoFillContainer',
      'advancedCategory',
      'autoFillContainerTooltip',
    ],
    fullScreenButtonVisible: [
      editor.boolean,
      'fullScreenButtonVisible',
      'advancedCategory',
      'fullScreenButtonVisibleTooltip',
    ],
    expanded: [
      editor.boolean,
      'expanded',
      'advancedCategory',
      'expandedTooltip',
      { defaultValue: true },
    ],
    hideFilter: [
      editor.boolean,
      'hideFilter',
      'advancedCategory',
      'hideFilterTooltip',
      { threeState: true },
    ],
    disablePanelCardStyle: [
      editor.boolean,
      'disablePanelCardStyle',
      'advancedCategory',
      'disablePanelCardStyleTooltip',
    ],
    exportToExcelDisabled: [
      editor.boolean,
      'exportToExcelDisabled',
      'advancedCategory',
      'exportToExcelDisabledTooltip',
    ],
    copyOptionsDisabled: [
      editor.boolean,
      'copyOptionDisabled',
      'advancedCategory',
      'copyOptionDisabledTooltip',
    ],
    expandedFilter: [editor.boolean, 'expandedFilter', 'advancedCategory', 'expandedFilterTooltip'],
    gridModel: [
      new OxGridModelProperties(),
      undefined,
      'dataCategory',
      undefined,
      { labelText: 'Grid Model' },
    ],
    actionData: [
      [new OxActionDataProperties()],
      'actionData',
      'advancedCategory',
      'actionDataTooltip',
    ],
  });

  constructor() {
    super();
    // Turning autoFillContainer on hides fullScreenButtonVisible, and the entry is no longer
    // hidden by this rule once the value is not true. The names in a rule must equal the property
    // names in the table above, so renaming an entry means changing its rule as well.
    this.rowRules.push(
      lockWidgetType(),
      rules.rule(
        [criteria.isTrue('autoFillContainer')],
        [rules.hideAction(['fullScreenButtonVisible'])],
        { id: 'hideFullScreenButton', disabled: false },
      ),
      hideStackButton(),
    );
  }
}
