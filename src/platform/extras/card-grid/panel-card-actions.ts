/*
 * Fills the list of actions that a card shows for its grid, next to those the screen has supplied.
 * The work goes in stages: toolbars are joined and the exports added before the card is drawn,
 * what needs the grid follows later, and from then on repeated updates fit the list to the
 * filters, the rows and the editing mode. Entries are looked up by id in one shared list, so that
 * an action the screen brought itself isn't doubled. The same list lets go of the additions when
 * the card is destroyed.
 */
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { AddedActions } from '@platform/shell/actions/added-actions';
import { OxSystemActionType } from '@platform/shell/actions/system-action-type';
import type { OxPanelCardGrid } from './panel-card-grid';
import { panelCardGridStrings } from './panel-card-grid-strings';

/**
 * Each id is also the key of the caption and the name of the grid's method that does the copying,
 * so the three must be renamed together.
 */
const copyActions = [
  'copyAll',
  'copyAllwithLabels',
  'copySelected',
  'copySelectedwithLabels',
] as const;
/**
 * Doubles as the mark by which `update` sees whether the first entry is the clearing action.
 */
const clearAllId = 'filter';

/** What the card offers to do with its grid, beside the actions of the screen. */
export class OxPanelCardActions {
  /**
   * Keeps `update` from touching the list until `addOthers` has run.
   */
  private areAdded = false;
  private readonly added: AddedActions;

  constructor(private readonly card: OxPanelCardGrid) {
    this.added = new AddedActions(card);
  }

  /** Moves the actions of a second toolbar to the first, as a card has no other. */
  joinToolbars(): void {
    // `filter` yields an array of its own, so replacing entries of the list doesn't disturb the
    // loop.
    for (const action of this.added.list.filter((item) => item.showInSecondaryToolBar)) {
      // The flags are changed on a copy, which leaves the screen's own action object as it was.
      const moved = { ...action, showInSecondaryToolBar: false, showInToolBar: true };
      this.added.replace(action, moved);
    }
  }

  /** To be called before the card is drawn. */
  addExport(): void {
    const { added, card } = this;
    const { model } = card;
    // This leaves out the export of selected rows as well, whatever `hideExportSelected` says.
    if (model.exportToExcelDisabled) {
      return;
    }
    const exportAll = () => card.exportGridToExcel();
    const icon = 'mdi mdi-file-excel';
    if (model.gridModel) {
      // Options that the screen has set stay. `exportGridToExcel` later writes the file name and
      // the choice of rows into the same object.
      model.gridModel.exportExcel ??= { allPages: true };
    }
    const exportAction: OxActionItem = {
      id: 'exportToExcel',
      sysType: OxSystemActionType.SysExportToExcelGrid,
      caption: panelCardGridStrings.exportToExcel,
      icon,
      // The handler is looked up on the click, so one that the model gets later still counts.
      onAction: () => (model.handleExport ?? exportAll)(),
    };
    added.addOrServe(exportAction, exportAll);
    if (!model.hideExportSelected) {
      added.addOrServe({
        id: 'exportSelectedRowsToExcel',
        sysType: OxSystemActionType.SysExportSelectedRowsToExcel,
        caption: panelCardGridStrings.exportSelectedRowsToExcel,
        icon,
        // Selected rows go straight to the card's export; `handleExport` has no say here.
        onAction: () => card.exportGridToExcel(true),
      });
    }
  }

  /** Adds the actions that need the grid. */
  addOthers(): void {
    this.areAdded = true;
    const { added, card } = this;
    const { gridModel, copyOptionsDisabled } = card.model;
    const personalize: OxActionItem = {
      id: 'personalizeColumns',
      sysType: OxSystemActionType.SysTypePersonalizeColumns,
      caption: panelCardGridStrings.personalizeColumns,
      icon: 'mdi mdi-view-column',
      allowDesignModeClick: true,
      onAction: () => void card.personalization.open(),
    };
    // An entry of the screen with this id is replaced where it stands, and the copy actions are
    // then left out. A list of `personalizeColumns` and `own` keeps these two in front.
    const present = added.find(personalize.id);
    if (present) {
      added.replace(present, personalize);
    } else {
      added.add(personalize);
      gridModel!.allowCopyOptions = !copyOptionsDisabled;
      if (!copyOptionsDisabled) {
        copyActions.forEach((id) => added.add(this.createCopyAction(id)));
      }
    }
    // The entry is in the list from the start but hidden, and comes into sight if the grid's model
    // asks for `showSelectAll`.
    this.addMissing({
      id: 'selectionOptions',
      caption: panelCardGridStrings.options,
      icon: 'mdi mdi-table-cog',
      hidden: true,
      onAction: () => card.selectionOptions.open(),
    });
    if (gridModel!.selectionOptions?.showSelectAll) {
      added.find('selectionOptions')!.hidden = false;
    }
  }

  /** Brings the list up to date with the grid. */
  update(): void {
    const { added, card } = this;
    const { list } = added;
    const { grid } = card;
    // Change checks come before the grid exists and before the timer of the card has fired, so
    // both have to be tested.
    if (!grid || !this.areAdded) {
      return;
    }
    // Looking at the first place is enough, because `addFirst` puts the entry there; the removal
    // by `shift` relies on the same.
    const isClearAllShown = list[0]?.id === clearAllId;
    // When the count goes from 0 to 2 the entry is added, from 2 to 1 nothing happens, and at 0 it
    // is taken out.
    if (card.filtersCount > 0 && !isClearAllShown) {
      added.addFirst({
        id: clearAllId,
        sysType: OxSystemActionType.SysTypeClearAllGrid,
        caption: panelCardGridStrings.clearAll,
        icon: 'mdi mdi-filter-remove',
        onAction: () => card.clearAll(),
      });
    } else if (card.filtersCount <= 0 && isClearAllShown) {
      list.shift();
    }
    // Editing may be switched on later, so this is tried on each update. The entries are added
    // once, while their visibility is set anew.
    if (grid.model.editable) {
      this.addPaste();
      added.find('PasteNew')!.hidden = grid.shouldHidePasteNew();
      added.find('PasteUpdate')!.hidden = grid.shouldHidePasteUpdate();
    }
    // Found by its type, not its id, so it can be an action of the screen under a name of its own.
    const deletion = list.find(({ sysType }) => sysType === 'delete');
    if (deletion) {
      deletion.disabled = !grid.rows.total;
    }
  }

  removeAll(): void {
    this.added.removeAll();
  }

  private addPaste(): void {
    const { card } = this;
    this.addMissing({
      id: 'PasteNew',
      sysType: OxSystemActionType.SysTypePasteNewGrid,
      caption: panelCardGridStrings.pasteNew,
      icon: 'mdi mdi-content-paste',
      onAction: () => card.grid?.pasteNew().subscribe(),
    });
    this.addMissing({
      id: 'PasteUpdate',
      sysType: OxSystemActionType.SysTypePasteUpdateGrid,
      caption: panelCardGridStrings.pasteUpdate,
      icon: 'mdi mdi-update',
      onAction: () => card.grid?.pasteUpdate().subscribe(),
    });
  }

  private createCopyAction(id: (typeof copyActions)[number]): OxActionItem {
    return {
      id,
      sysType: id,
      caption: panelCardGridStrings[id],
      icon: 'mdi mdi-content-copy',
      onAction: () => this.card.grid?.[id](),
    };
  }

  /**
   * Leaves an entry with the same id untouched, which makes repeated calls harmless.
   */
  private addMissing(action: OxActionItem): void {
    if (!this.added.find(action.id)) {
      this.added.add(action);
    }
  }
}
