import { ServerError } from '../protocol.ts';
import { slim, type Named } from './permissions.ts';
import { folders, type Folder } from './places.ts';

/** A folder with the levels below it, as far as they were asked for. */
export interface FolderBranch extends Named {
  Children: FolderBranch[];
}

/** The folders, which users can move. */
export class FolderTree {
  all: readonly Folder[] = folders.map((folder) => ({ ...folder }));

  get(id: unknown): Folder {
    const folder = this.all.find((candidate) => candidate.Id === id);
    if (!folder) throw new ServerError(`There is no folder with the id ${id}.`);
    return folder;
  }

  /** The folders in a folder, or those at the top, with further levels below each. */
  branches(parentId: string | null, depth = Infinity): FolderBranch[] {
    if (depth <= 0) return [];
    return this.all
      .filter((folder) => folder.ParentId === parentId)
      .map((folder) => ({ ...slim(folder), Children: this.branches(folder.Id, depth - 1) }));
  }

  /** The names from the top down: "Suppliers\Nordwald Timber". */
  pathOf(folder: Folder): string {
    return folder.ParentId
      ? `${this.pathOf(this.get(folder.ParentId))}\\${folder.Name}`
      : folder.Name;
  }

  /** The ids of a folder and of all folders below it. */
  idsFrom(id: string): string[] {
    const children = this.all.filter((folder) => folder.ParentId === id);
    return [id, ...children.flatMap((folder) => this.idsFrom(folder.Id))];
  }

  remove(ids: readonly string[]): void {
    this.all = this.all.filter(({ Id }) => !ids.includes(Id));
  }

  /** Moves a folder with all that it holds into another, or to the top. */
  move(id: string, parentId: string | null): void {
    const folder = this.get(id);
    const parent = parentId && this.get(parentId);
    if (parent && this.idsFrom(id).includes(parent.Id)) {
      throw new ServerError(`${folder.Name} can't be moved into itself or a folder below it.`);
    }
    folder.ParentId = parentId;
  }
}
