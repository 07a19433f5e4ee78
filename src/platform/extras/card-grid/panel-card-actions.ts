import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxSystemActionType } from '@platform/shell/actions/system-action-type';
import type { OxPanelCardGrid } from './panel-card-grid';
import { panelCardGridStrings } from './panel-card-grid-strings';

const copyActions = [
  'copyAll',
  'copyAllwithLabels',
  'copySelected',
  'copySelectedwithLabels',
] as const;
const clearAllId = 'filter';

/** What the card offers to do with its grid, beside the actions of the screen. */
export class OxPanelCardActions {
  private areAdded = false;

  constructor(private readonly card: OxPanelCardGrid) {}

  private get list(): OxActionItem[] {
    return (this.card.model.actionData ??= []);
  }

  /** To be called before the card is drawn. */
  addExport(): void {
    const { card } = this;
    const { model } = card;
    if (model.exportToExcelDisabled) {
      return;
    }
    const exportAll = () => card.exportGridToExcel();
    const exportSelected = () => card.exportGridToExcel(true);
    const icon = 'mdi mdi-file-excel';
    if (model.gridModel) {
      model.gridModel.exportExcel ??= { allPages: true };
    }
    this.addOrServe(exportAll, {
      id: 'exportToExcel',
      sysType: OxSystemActionType.SysExportToExcelGrid,
      caption: panelCardGridStrings.exportToExcel,
      icon,
      onAction: () => (model.handleExport ?? exportAll)(),
    });
    if (!model.hideExportSelected) {
      this.addOrServe(exportSelected, {
        id: 'exportSelectedRowsToExcel',
        sysType: OxSystemActionType.SysExportSelectedRowsToExcel,
        caption: panelCardGridStrings.exportSelectedRowsToExcel,
        icon,
        onAction: exportSelected,
      });
    }
  }

  /** Adds the actions that need the grid. */
  addOthers(): void {
    this.areAdded = true;
    const { card, list } = this;
    const { gridModel, copyOptionsDisabled } = card.model;
    const personalize: OxActionItem = {
      id: 'personalizeColumns',
      sysType: OxSystemActionType.SysTypePersonalizeColumns,
      caption: panelCardGridStrings.personalizeColumns,
      icon: 'mdi mdi-view-column',
      allowDesignModeClick: true,
      onAction: () => void card.personalization.open(),
    };
    const place = list.findIndex(({ id }) => id === personalize.id);
    if (place >= 0) {
      list[place] = personalize;
    } else {
      list.push(personalize);
      gridModel!.allowCopyOptions = !copyOptionsDisabled;
      if (!copyOptionsDisabled) {
        list.push(...copyActions.map((id) => this.createCopyAction(id)));
      }
    }
    this.addMissing({
      id: 'selectionOptions',
      caption: panelCardGridStrings.options,
      icon: 'mdi mdi-table-cog',
      hidden: true,
      onAction: () => card.selectionOptions.open(),
    });
    if (gridModel!.selectionOptions?.showSelectAll) {
      this.find('selectionOptions')!.hidden = false;
    }
  }

  /** Brings the list up to date with the grid. */
  update(): void {
    const { card, list } = this;
    const { grid } = card;
    if (!grid || !this.areAdded) {
      return;
    }
    const isClearAllShown = list[0]?.id === clearAllId;
    if (card.filtersCount > 0 && !isClearAllShown) {
      list.unshift({
        id: clearAllId,
        sysType: OxSystemActionType.SysTypeClearAllGrid,
        caption: panelCardGridStrings.clearAll,
        icon: 'mdi mdi-filter-remove',
        onAction: () => card.clearAll(),
      });
    } else if (card.filtersCount <= 0 && isClearAllShown) {
      list.shift();
    }
    if (grid.model.editable) {
      this.addPaste();
      this.find('PasteNew')!.hidden = grid.shouldHidePasteNew();
      this.find('PasteUpdate')!.hidden = grid.shouldHidePasteUpdate();
    }
    const deletion = list.find(({ sysType }) => sysType === 'delete');
    if (deletion) {
      deletion.disabled = !grid.rows.total;
    }
  }

  /** Takes the work from the actions, which may outlive the card. */
  stop(): void {
    this.list.forEach((action) => (action.onAction = undefined));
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

  private find(id: string): OxActionItem | undefined {
    return this.list.find((action) => action.id === id);
  }

  private addMissing(action: OxActionItem): void {
    if (!this.find(action.id)) {
      this.list.push(action);
    }
  }

  /** Lets the screen's own action do the work, where it has one; else adds that of the card. */
  private addOrServe(work: () => void, action: OxActionItem): void {
    const present = this.find(action.id);
    if (present) {
      present.onAction = work;
    } else {
      this.list.push(action);
    }
  }
}
