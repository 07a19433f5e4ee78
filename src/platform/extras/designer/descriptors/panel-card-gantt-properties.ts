/*
 * Describes the property sheet of a card that holds a Gantt chart. Ready-made entries from
 * commonProperty are combined with entries of its own, whose texts come from the Gantt card
 * strings, and the constructor then adds row rules.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxCriteriaBuilder as criteria } from '@platform/data/criteria/criteria-items';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxCoreBaseProperties, commonProperty } from '../component-properties';
import { OxPanelCardGanttPropertyStrings } from '../strings/panel-card-gantt-strings';
import { lockWidgetType } from './card-rules';

export class OxPanelCardGanttProperties extends OxCoreBaseProperties {
  /**
   * An entry from commonProperty needs no text keys here; the tuples name keys of
   * OxPanelCardGanttPropertyStrings.
   */
  readonly panelCardGanttProperties = this.add(OxPanelCardGanttPropertyStrings, {
    hidden: commonProperty('hidden'),
    oxBinding: commonProperty('oxBinding'),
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
    expanded: [editor.boolean, 'expanded', 'advancedCategory', 'expandedTooltip'],
    disablePanelCardStyle: [
      editor.boolean,
      'disablePanelCardStyle',
      'advancedCategory',
      'disablePanelCardStyleTooltip',
    ],
  });

  constructor() {
    super();
    // rowRules belongs to the base class, so it can be extended only after super(). lockWidgetType
    // comes from the card rules that the grid card uses too.
    this.rowRules.push(
      lockWidgetType(),
      rules.rule(
        [criteria.eq('autoFillContainer', true)],
        [rules.hideAction(['fullScreenButtonVisible'])],
        { id: 'hideFullScreenButton', disabled: false },
      ),
    );
  }
}
