import type { Preference } from '@client/data/constants/preference-forms';
import type { StoredFavourite } from '@client/data/constants/user-preferences';
import { ContextMenuViewModelBase } from '@client/data/context-menu-view-model';
import type { MenuEntry } from '@client/data/context-menu-view-model';
import type { MenuActionsPort } from '@client/data/ports/menu-actions-port';
import type { ResultRow } from '@client/data/results/result-row';
import type { ActionMenuData } from './app-context-menu';

/** What the actions of result lists work on. */
export interface ResultsMenuData extends ActionMenuData {
  gridSelectedRows: ResultRow[];
}

/** The actions on the selected rows of a result list. */
export abstract class ResultActionsMenuModel<Id extends string> extends ContextMenuViewModelBase {
  protected abstract readonly menuSetId: string;
  protected abstract readonly entries: readonly MenuEntry<Id>[];
  /** Where the user's favourites among them are kept. */
  protected abstract readonly favourites: Preference<readonly StoredFavourite[]>;

  constructor(private readonly actions: MenuActionsPort) {
    super();
  }

  override initialize({ gridSelectedRows }: ResultsMenuData): void {
    this.menuModel = {
      menuSetId: this.menuSetId,
      rootMenuId: this.rootMenuItem.id,
      items: this.createItems(this.entries, (id) => this.isHidden(id, gridSelectedRows)),
      onAction: ({ id }) => this.actions.triggerAction(id!, gridSelectedRows),
    };
    this.favsInputModel.userPrefKey = this.favourites.key;
    this.favsInputModel.data = gridSelectedRows;
  }

  /** Without a say of its own, a menu shows all actions; they tell what they can't work on. */
  protected isHidden(_id: Id, _rows: readonly ResultRow[]): boolean {
    return false;
  }
}
