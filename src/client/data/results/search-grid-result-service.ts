import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OxShellService } from '@platform/shell/shell-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { EntityType } from '@client/data/enums/entity-enums';
import { Notices } from '@client/data/notices';
import { firstValueOfField, typeOf } from './result-row';
import type { ResultRow } from './result-row';

/** An entity that the viewer can show, alone or as one of a selection. */
export interface ViewerEntry {
  /** The version's id. */
  id: string;
  type: EntityType;
}

const kindNames: Partial<Record<EntityType, string>> = {
  [EntityType.Document]: AppConstants.QUICKSEARCH_DOCUMENTS,
  [EntityType.Inbox]: AppConstants.QUICKSEARCH_INBOXES,
  [EntityType.Folder]: AppConstants.QUICKSEARCH_FOLDERS,
  [EntityType.Package]: AppConstants.QUICKSEARCH_PACKAGES,
};

/** The rows of the result list on screen, and which of them are selected, for all who act on them. */
@Injectable({ providedIn: 'root' })
export class SearchGridResultService {
  searchGridDataModel?: ResultRow[] = [];
  private readonly notices = inject(Notices);
  private readonly router = inject(Router);
  private readonly shell = inject(OxShellService);

  setModel(rows?: ResultRow[]): void {
    this.searchGridDataModel = rows;
  }

  getModel(): ResultRow[] | undefined {
    return this.searchGridDataModel;
  }

  resetViewModel(): void {
    this.searchGridDataModel = [];
  }

  /** The selected rows; with ids, those of them that are selected, in the order of the ids. */
  getSelectedRow(ids?: readonly unknown[]): ResultRow[] | null {
    const selected = this.searchGridDataModel?.filter((row) => row.isRowSelected);
    if (!selected || !ids?.length) {
      return selected ?? null;
    }
    const rowsById = new Map<unknown, ResultRow>(selected.map((row) => [row.Id, row]));
    return ids.map((id) => rowsById.get(id)).filter((row) => row !== undefined);
  }

  /** Selects exactly the rows with the ids. */
  flagSelectedRow(ids: readonly unknown[]): void {
    const wanted = new Set(ids);
    this.searchGridDataModel?.forEach((row) => (row.isRowSelected = wanted.has(row.Id)));
  }

  /** Whether the list has a row with one of the ids, selected or not; nothing without list or ids. */
  gridHasSelectedRows(ids: readonly unknown[]): boolean | undefined {
    const wanted = new Set(ids);
    return wanted.size ? this.searchGridDataModel?.some((row) => wanted.has(row.Id)) : undefined;
  }

  getVersionId(rowId: string): unknown {
    return this.readField(rowId, AppConstants.VERSIONID);
  }

  getModifiedTicks(rowId: string): unknown {
    return this.readField(rowId, AppConstants.DF_MODIFIED_TICKS);
  }

  /** What the ids of the selected rows stand for, those of their versions and workflow items included. */
  getDynamicData(): Map<unknown, string> {
    const kinds = new Map<unknown, string>();
    for (const row of this.getSelectedRow()?.filter(({ Id }) => Id) ?? []) {
      const kind = kindNames[typeOf(row)];
      if (kind) {
        kinds.set(row.Id, kind);
      }
      for (const key of [AppConstants.VERSIONID, AppConstants.WFDOCID]) {
        const id = firstValueOfField(row, key);
        if (id) {
          kinds.set(id, key);
        }
      }
    }
    return kinds;
  }

  /** What the viewer can show of some rows, or of those that are selected now. */
  generateViewerData(rows: readonly ResultRow[] = this.getSelectedRow() ?? []): ViewerEntry[] {
    return rows.flatMap((row) => {
      const id = firstValueOfField(row, AppConstants.VERSIONID) as string | undefined;
      const type = typeOf(row);
      return id
        ? [{ id, type: type === EntityType.Document ? EntityType.DocumentVersion : type }]
        : [];
    });
  }

  /** Opens a selection, or else the present one, in the viewer, at its first document. */
  showSelectedItems(selection: readonly ViewerEntry[] = this.generateViewerData()): void {
    const first = selection.find(({ type }) => type === EntityType.DocumentVersion);
    if (first) {
      void this.router.navigate(['viewer/documentversion'], {
        queryParams: { Id: first.id },
        state: { selection },
      });
      this.shell.collapseSlidingPanel();
    } else {
      this.notices.askToSelect();
    }
  }

  private readField(rowId: string, key: string): unknown {
    const row = this.searchGridDataModel?.findLast(({ Id }) => Id === rowId);
    return row && firstValueOfField(row, key);
  }
}
