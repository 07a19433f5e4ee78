/*
 * Sets up the fixed lists of places when the module loads, with ids that follow from each entry's
 * position. The folder tree is built by a loop that calls addFolder, which appends to the shared
 * folders list; byName then looks entries up by name.
 */
import { idOf } from './ids.ts';
import { customers, employees, suppliers } from './partners.ts';
import { userId } from './people.ts';
import { named, type Named } from './permissions.ts';

function list(kind: Parameters<typeof idOf>[0], names: string[]): Named[] {
  // Ids count from 1, so an entry put in the middle changes the ids of all after it.
  return names.map((name, index) => named(idOf(kind, index + 1), name));
}

export const securityClasses = list('securityClass', ['Company', 'Accounts', 'Sales', 'Personnel']);

export const recordCategories = list('recordCategory', [
  'Tax records, ten years',
  'Business letters, six years',
  'Personnel, until three years after leaving',
]);

export const inboxes = list('inbox', [
  'Incoming Mail',
  'Invoices to Check',
  'Contracts to Sign',
  'Goods Received',
  'Personnel Office',
]);

export const freezes = list('freeze', ['Tax audit', 'Claim against Kestrel Machine Tools']);

export interface Folder extends Named {
  ParentId: string | null;
}

const tree: Record<string, string[]> = {
  Suppliers: suppliers.map((supplier) => supplier.name),
  Customers: customers.map((customer) => customer.name),
  Deliveries: ['Outgoing', 'Returns'],
  Personnel: employees,
  Letters: ['Authorities', 'Insurance'],
};

/** All folders as they are before anybody has moved one, each after its parent. */
export const folders: Folder[] = [];
// Runs after folders exists, because addFolder appends to it. Suppliers gets number 1, its eight
// children 2 to 9, and Customers 10.
for (const [parentName, childNames] of Object.entries(tree)) {
  const parent = addFolder(parentName, null);
  for (const name of childNames) addFolder(name, parent);
}

function addFolder(name: string, parent: Folder | null): Folder {
  // The number is taken before the folder is appended, so the first is 1.
  const folder = {
    ...named(idOf('folder', folders.length + 1), name),
    ParentId: parent?.Id ?? null,
  };
  folders.push(folder);
  return folder;
}

/** Who is told of what happens in which folder. */
export const folderWatchers = [
  { FolderId: byName(folders, 'Suppliers').Id, UserId: userId('Anna Keller') },
];

/** Finds an entry of a fixed list; a wrong name is a mistake in the tables. */
export function byName<T extends { Name: string }>(list: readonly T[], name: string): T {
  // The first match wins if a name occurs twice.
  const found = list.find((entry) => entry.Name === name);
  if (!found) throw new Error(`No entry is named ${name}.`);
  return found;
}
