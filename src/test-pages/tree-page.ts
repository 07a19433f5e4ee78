/*
 * Sets two trees side by side that get their nodes in different ways. The archive tree is handed a
 * finished array of nested records, while the departments tree builds its nodes from the rows of a
 * data view that the constructor registers under the name its bindings use. The buttons act on
 * that data view and not on the tree, so they show whether the tree follows changes of its rows
 * and of its current row.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataView } from '@platform/data/views/data-view';
import type {
  OxTreeNodeEventArgs,
  OxTreeRecord,
  OxTreeViewModel,
} from '@platform/views/tree/tree-model';
import { OxTreeView } from '@platform/views/tree/tree-view';

const years = 10;
const foldersPerYear = 50;
const documentsPerFolder = 9;

/** 10 years of 50 folders with 9 documents each: 5,010 nodes. */
function createArchive(): OxTreeRecord[] {
  // Calls create with the places 0 to count - 1, so ids count from 0 while the texts add 1.
  const list = <T>(count: number, create: (place: number) => T) =>
    Array.from({ length: count }, (_, place) => create(place));
  // Ids carry the ids of their parents, as in "2-3-0" for the first document of the fourth folder
  // in 2019. That keeps them unique over all levels, which expandBy and selectBy need. Folders
  // with place 3, 10, 17 and so on get the long name, since their remainder by 7 is 3.
  return list(years, (year) => ({
    id: `${year}`,
    text: `Year ${2017 + year}`,
    iconClass: 'mdi mdi-archive-outline',
    nodes: list(foldersPerYear, (folder) => ({
      id: `${year}-${folder}`,
      text: `Folder ${folder + 1}${folder % 7 === 3 ? ' with a long name that tells what all of its documents are about' : ''}`,
      iconClass: 'mdi mdi-folder-outline',
      nodes: list(documentsPerFolder, (document) => ({
        id: `${year}-${folder}-${document}`,
        text: `Document ${document + 1}`,
        iconClass: 'mdi mdi-file-document-outline',
      })),
    })),
  }));
}

/** Shows a tree over records of its own and one over the rows of data views. */
@Component({
  selector: 'app-test-tree-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTreeView],
  template: `
    <div class="ox-view-content test-trees">
      <section aria-label="Archive"><ox-tree-view [model]="archive" /></section>
      <section aria-label="Departments"><ox-tree-view [model]="departments" /></section>
    </div>
    <p class="test-tools">
      <button type="button" (click)="addUnit()">Add unit</button>
      <button type="button" (click)="moveToNextUnit()">Next unit</button>
      <output>{{ chosen }}</output>
    </p>
  `,
  styles: `
    .test-trees {
      display: flex;
      flex-wrap: wrap;
      gap: 16px;
      padding: 16px;
    }

    .test-tools {
      padding: 0 16px;
    }

    section {
      flex: 1 1 320px;
      height: 360px;
      overflow: auto;
      border: 1px solid var(--ox-color-border);
      background: var(--ox-color-surface);
    }
  `,
})
export class TestTreePage {
  protected chosen = '';
  protected readonly archive: OxTreeViewModel = {
    id: 'archive',
    labelText: 'Archive',
    nodes: createArchive(),
    textField: 'text',
    childrenField: 'nodes',
    expandBy: 'id',
    selectBy: 'id',
    showBaseTools: true,
    isDraggableItems: true,
    isDroppableItems: true,
    oxOnSelectionChange: ({ event }: OxTreeNodeEventArgs) => {
      this.chosen = `${event.index} ${event.dataItem['text']}`;
    },
  };
  /**
   * Both bindings read the same rows. The team binding names itself as its child, so units can
   * nest to any depth without a binding for each level.
   */
  protected readonly departments: OxTreeViewModel = {
    id: 'departments',
    labelText: 'Departments',
    enableAutoSelect: true,
    showBaseTools: true,
    treeBindings: [
      {
        id: 'department',
        oxBinding: 'Departments',
        displayColumns: ['Name'],
        topLevelFilter: "ParentID = ''",
        iconClass: 'mdi mdi-domain',
        titleNodeText: 'All departments',
        expandFirstLevel: true,
        showCount: true,
        selectOnLoad: true,
        childBindings: [{ childBindingId: 'team', filter: "ParentID = '?{SysRowID}'" }],
      },
      {
        id: 'team',
        oxBinding: 'Departments',
        displayColumns: ['Name'],
        sort: 'Name',
        iconClass: 'mdi mdi-account-group-outline',
        childBindings: [{ childBindingId: 'team', filter: "ParentID = '?{SysRowID}'" }],
      },
    ],
  };

  private readonly units: OxDataView;

  constructor() {
    // From place 5 on, eight rows in a row share a parent: 5 to 12 lie below row-0, 13 to 20 below
    // row-1, and 4999 below row-624. A parent's place is lower than its child's, so no circle can
    // arise.
    const rows = Array.from({ length: 5000 }, (_, place) => ({
      SysRowID: `row-${place}`,
      ParentID: place < 5 ? '' : `row-${Math.floor((place - 5) / 8)}`,
      Name: `Unit ${place + 1}`,
    }));
    this.units = inject(OxDataViewModelService).add('Departments', rows);
  }

  /** Adds a unit below the current one. */
  protected addUnit(): void {
    // Places count from 0, so the count is the next free number: the first unit added to the 5000
    // rows becomes row-5000.
    const SysRowID = `row-${this.units.table.count}`;
    // The parent's id is read before addRow runs, so it is that of the row that was current at the
    // click.
    this.units.addRow({ SysRowID, ParentID: this.units.get('SysRowID'), Name: 'New unit' });
  }

  protected moveToNextUnit(): void {
    this.units.row++;
  }
}
