/*
 * Describes the property sheet of a plain panel card and supplies the parts that other cards
 * reuse. OxActionDataProperties describes one action in a list, columnsWide builds a finished
 * entry, and setupButtons holds raw entries that a card spreads into its own table. The difference
 * matters for texts: a finished entry is tied to the panel card strings, while a raw one takes the
 * strings of the table it is added to. satisfies checks the raw entries against the panel card
 * keys and still keeps their literal types.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxCriteriaBuilder as criteria } from '@platform/data/criteria/criteria-items';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxBaseProperties, describeProperty } from '../base-properties';
import type { OxSheetEntry } from '../base-properties';
import { OxCoreBaseProperties, commonProperty } from '../component-properties';
import type { OxPropertyDescriptor } from '../property-descriptor';
import { OxPanelCardPropertyStrings } from '../strings/panel-card-strings';
import { OxActionDataSysType, OxColumnsWide } from '../value-lists';
import { hideStackButton } from './card-rules';

export class OxActionDataProperties extends OxBaseProperties {
  /**
   * The list is indexed by id, which is also the one entry here that is marked as required.
   */
  override readonly arrayIndexer = 'id';
  /**
   * Several keys carry the prefix actionData because these texts share one set of strings with the
   * card, which has its own disabled and oxBinding entries.
   */
  readonly actionDataProperties = this.setNested(OxPanelCardPropertyStrings, {
    id: [editor.string, 'actionDataIdProperty', 'actionDataIdTooltip', { required: true }],
    description: [editor.string, 'actionDataDescriptionProperty', 'actionDataDescriptionTooltip'],
    icon: [editor.string, 'iconProperty', 'actionDataIconTooltip'],
    imageUrl: [editor.string, 'imageUrl', 'actionDataImageUrlTooltip'],
    oxBinding: [editor.oxBinding, 'oxBinding', 'actionDataOxBindingTooltip'],
    shortCut: [editor.string, 'shortCut', 'actionDataShortcutTooltip'],
    showInToolBar: [editor.boolean, 'showInToolBar', 'actionDataShowInToolbarTooltip'],
    disabled: [editor.boolean, 'disabled', 'actionDataDisabledTooltip'],
    divider: [editor.boolean, 'divider', 'actionDataDividerTooltip'],
    sequence: [editor.string, 'sequence', 'actionDataSequenceTooltip'],
    sysType: [editor.auto, 'sysType', 'actionDataSysTypeTooltip', { enum: OxActionDataSysType }],
  });
}

/** Cards of all kinds have this entry. */
export function columnsWide(): OxPropertyDescriptor {
  // Each call describes the property anew, so cards do not share one descriptor object.
  return describeProperty(OxPanelCardPropertyStrings, [
    editor.auto,
    'columnsWide',
    'layoutCategory',
    'columnsWideTooltip',
    { enum: OxColumnsWide },
  ]);
}

/** What helps designers to set up a card; each kind of card has its own texts for it. */
export const setupButtons = {
  actionGuidedSetup: [
    editor.button,
    'guidedSetup',
    'setupCategory',
    'guidedSetupTooltip',
    { userData: { action: 'guided-setup' }, icon: 'mdi mdi-check-circle-outline' },
  ],
  actionCardStack: [
    editor.button,
    'actionMakeCardStack',
    'setupCategory',
    'actionMakeCardStackTooltip',
    { userData: { action: 'make-card-stack' }, icon: '' },
  ],
} satisfies Record<string, OxSheetEntry<keyof typeof OxPanelCardPropertyStrings>>;

export class OxPanelCardProperties extends OxCoreBaseProperties {
  /**
   * The spread puts the two setup buttons ahead of the card's own entries. Unlike on the grid
   * card, title is required here and expanded has no default value. The caption key of
   * fullScreenButtonVisible is fullScreenButtonVisibleProperty, whereas the grid card uses the
   * plain name.
   */
  readonly panelCardProperties = this.add(OxPanelCardPropertyStrings, {
    ...setupButtons,
    hidden: commonProperty('hidden'),
    oxBinding: commonProperty('oxBinding'),
    columnsWide: columnsWide(),
    flexLayout: [editor.boolean, 'flexLayout', 'layoutCategory', 'flexLayoutTooltip'],
    title: [editor.string, 'title', 'basicCategory', 'titleTooltip', { required: true }],
    enableActionButton: [
      editor.boolean,
      'enableActionButton',
      'advancedCategory',
      'enableActionButtonTooltip',
    ],
    autoFillContainer: [
      editor.boolean,
      'autoFillContainer',
      'advancedCategory',
      'autoFillContainerTooltip',
    ],
    expanded: [editor.boolean, 'expanded', 'advancedCategory', 'expandedTooltip'],
    fullScreenButtonVisible: [
      editor.boolean,
      'fullScreenButtonVisibleProperty',
      'advancedCategory',
      'fullScreenButtonVisibleTooltip',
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
    // The criterion of the second rule is an expression in braces and not a property of this
    // sheet, so it depends on the environment and not on what the user enters. When it is true,
    // only the guided setup button is hidden by this rule; the stack button has its own rule in
    // hideStackButton.
    this.rowRules.push(
      hideStackButton(),
      rules.rule(
        [criteria.isTrue('{$sysPluginParams.isConfiguratorAPI}')],
        [rules.hideAction(['actionGuidedSetup'])],
        { id: 'hideActionGuideButton' },
      ),
    );
  }
}
