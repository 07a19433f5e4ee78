/*
 * Describes the property sheet of a grid model as tables that map a property name to an editor, a
 * caption key, a tooltip key and sometimes options. The smaller classes describe one nested object
 * or list item, and OxGridModelProperties puts instances of them where an entry would otherwise
 * name an editor type. The tables are built in field initialisers, so constructing the model
 * builds the nested sheets too. Rules added in its constructor refer to properties by the names on
 * the left, not by the text keys.
 */
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxCriteriaBuilder as criteria } from '@platform/data/criteria/criteria-items';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxGridEditMode } from '@platform/grid/model/grid-editing-options';
import { OxCoreBaseProperties } from '../component-properties';
import { OxGridPropertyStrings } from '../strings/grid-strings';

/**
 * Describes one column; the model wraps an instance in an array because columns is a list.
 */
export class OxGridColumnProperties extends OxCoreBaseProperties {
  /**
   * Items of the columns list are indexed by their field, which is the first entry below.
   */
  override readonly arrayIndexer = 'field';
  /**
   * width and editable read colWidthTooltip and colEditableTooltip, because the model takes
   * widthTooltip and editableTooltip from the same strings for the grid as a whole.
   */
  readonly gridColumnProperties = this.setNested(OxGridPropertyStrings, {
    field: [editor.string, 'field', 'fieldTooltip'],
    title: [editor.string, 'title', 'columnTitleTooltip'],
    oxBinding: [editor.oxBinding, 'oxBinding', 'oxBindingTooltip'],
    id: [editor.string, 'id', 'idTooltip'],
    width: [editor.number, 'width', 'colWidthTooltip'],
    masked: [editor.boolean, 'masked', 'maskedTooltip'],
    editable: [editor.boolean, 'editable', 'colEditableTooltip'],
    selector: [editor.boolean, 'selector', 'selectorTooltip'],
    hidden: [editor.boolean, 'hidden', 'hiddenTooltip'],
  });
}

export class OxGridEditOptionsProperties extends OxCoreBaseProperties {
  /**
   * The enum option gives the auto editor of editMode its choices, so a new member of
   * OxGridEditMode needs no change here.
   */
  readonly gridEditOptionsProperties = this.setNested(OxGridPropertyStrings, {
    editMode: [editor.auto, 'editMode', 'editModeTooltip', { enum: OxGridEditMode }],
    updateOnChange: [editor.boolean, 'updateOnChange', 'updateOnChangeTooltip'],
  });
}

export class OxGridExportExcelProperties extends OxCoreBaseProperties {
  readonly gridExportExcelProperties = this.setNested(OxGridPropertyStrings, {
    fileName: [editor.string, 'fileName', 'fileNameTooltip'],
    exportDefaultPages: [editor.number, 'exportDefaultPages', 'exportDefaultPagesTooltip'],
  });
}

export class OxGridSelectionOptionsProperties extends OxCoreBaseProperties {
  override readonly arrayIndexer = 'field';
  readonly gridSelectionOptionsProperties = this.setNested(OxGridPropertyStrings, {
    showCheckBox: [editor.boolean, 'showCheckBox', 'showCheckBoxTooltip'],
    showSelectAll: [editor.boolean, 'showSelectAll', 'showSelectAllTooltip'],
    selectByField: [editor.string, 'selectByField', 'selectByFieldTooltip'],
    oxBindingSelectAll: [editor.string, 'oxBindingSelectAll', 'oxBindingSelectAllTooltip'],
    selectAllPagesToLoad: [editor.number, 'selectAllPagesToLoad', 'selectAllPagesToLoadTooltip'],
  });
}

export class OxRowOrderColumnProperties extends OxCoreBaseProperties {
  override readonly arrayIndexer = 'field';
  /**
   * The tooltip key of enabled is reorderEnabledTooltip, which keeps its text specific to
   * reordering within strings that all the grid sheets share.
   */
  readonly rowOrderColumnProperties = this.setNested(OxGridPropertyStrings, {
    enabled: [editor.boolean, 'enabled', 'reorderEnabledTooltip'],
    orderColumn: [editor.string, 'orderColumn', 'orderColumnTooltip'],
  });
}

export class OxGridModelProperties extends OxCoreBaseProperties {
  /**
   * scrollable lists its choices through data instead of an enum. threeState on groupable and
   * filterable asks for a state besides true and false, so that unset can differ from false. An
   * array around a descriptor, as in columns, stands for a list of such objects; a bare instance,
   * as in editOptions, stands for a single object.
   */
  readonly gridModelProperties = this.setNested(OxGridPropertyStrings, {
    scrollable: [
      editor.auto,
      'scrollable',
      'scrollableTooltip',
      { data: ['none', 'scrollable', 'virtual'] },
    ],
    height: [editor.number, 'height', 'heightTooltip'],
    width: [editor.number, 'width', 'widthTooltip'],
    rowHeight: [editor.number, 'rowHeight', 'rowHeightTooltip'],
    pageSize: [editor.number, 'pageSize', 'pageSizeTooltip'],
    entityType: [editor.string, 'entityType', 'entityTypeTooltip'],
    dragImageIcon: [editor.string, 'dragImageIcon', 'dragImageIconTooltip'],
    selectorColumn: [
      editor.boolean,
      'selectorColumn',
      'selectorColumnTooltip',
      { defaultValue: true },
    ],
    resizable: [editor.boolean, 'resizable', 'resizableTooltip'],
    sortable: [editor.boolean, 'sortable', 'sortableTooltip'],
    pageable: [editor.boolean, 'pageable', 'pageableTooltip'],
    groupable: [editor.boolean, 'groupable', 'groupableTooltip', { threeState: true }],
    filterable: [editor.boolean, 'filterable', 'filterableTooltip', { threeState: true }],
    enableAdvanceFilter: [editor.boolean, 'enableAdvanceFilter', 'enableAdvanceFilterTooltip'],
    reorderable: [editor.boolean, 'reorderable', 'reorderableTooltip'],
    virtualColumns: [editor.boolean, 'virtualColumns', 'virtualColumnsTooltip'],
    rowReorder: [new OxRowOrderColumnProperties(), 'rowReorder', 'rowReorderTooltip'],
    editable: [editor.boolean, 'editable', 'editableTooltip'],
    disablePasteNew: [editor.boolean, 'disablePasteNew', 'disablePasteNewTooltip'],
    disablePasteUpdate: [editor.boolean, 'disablePasteUpdate', 'disablePasteUpdateTooltip'],
    selectable: [editor.boolean, 'selectable', 'selectableTooltip'],
    maxColumns: [editor.number, 'maxColumns', 'maxColumnsTooltip'],
    selectionOptions: [
      new OxGridSelectionOptionsProperties(),
      'selectionOptions',
      'selectionOptionsTooltip',
    ],
    editOptions: [new OxGridEditOptionsProperties(), 'editOptions', 'editOptionsTooltip'],
    columns: [[new OxGridColumnProperties()], 'columns', 'columnsTooltip'],
    exportExcel: [new OxGridExportExcelProperties(), 'exportExcel', 'exportExcelTooltip'],
  });

  /**
   * super() has to come first: the base class is set up, then the field initialiser above runs,
   * and only then are the rules pushed. Appending leaves rules that are already in rowRules in
   * place.
   */
  constructor() {
    super();
    // The first rule disables rowHeight while scrollable is not virtual, so the choice none
    // disables it and virtual does not; despite its id, it does not hide the entry. The second
    // turns a negative width into 0: -5 becomes 0, while 0 does not match the criterion and stays.
    this.rowRules.push(
      rules.rule([criteria.neq('scrollable', 'virtual')], [rules.disableAction(['rowHeight'])], {
        id: 'hiderowHeight',
        disabled: false,
      }),
      rules.rule([criteria.lt('width', 0)], [rules.valueAction(0, ['width'])], {
        id: 'minGridWidthRule',
        disabled: false,
      }),
    );
  }
}
