/*
 * Checks how folder nodes get their keys and paths from their parents, and when their children
 * count as unknown.
 */
import { ContainerType } from '@client/data/enums/client-enums';
import { createFolders, createRoot, isUnknown } from './folder-filter-node';

describe('Nodes of the folder filter', () => {
  it('know their place and, below the top folders, their path', () => {
    const [finance] = createFolders(
      [{ Id: 'f', Name: 'Finance' }],
      createRoot(ContainerType.Folder),
    );
    // The nameless folder takes place 0, so that Invoices gets place 1.
    const [, invoices] = createFolders([{ Id: 'b' }, { Id: 'i', Name: 'Invoices' }], finance);
    const [quarter] = createFolders([{ Id: 'q', Name: 'Q1' }], invoices);

    expect([finance, invoices, quarter].map(({ path }) => path)).toEqual([
      undefined,
      'Finance\\Invoices',
      'Finance\\Invoices\\Q1',
    ]);
    // Root 1, Finance at 0, Invoices at 1, Q1 at 0.
    expect(quarter.expandKey).toBe('1_0_1_0');
  });

  it('are unknown until the folders in them have come', () => {
    const [folder] = createFolders(
      [{ Id: 'f', Name: 'Finance' }],
      createRoot(ContainerType.Folder),
    );
    // A new folder holds just a placeholder without an id.
    expect(isUnknown(folder)).toBe(true);
    folder.children = createFolders([{ Id: 'i', Name: 'Invoices' }], folder);
    expect(isUnknown(folder)).toBe(false);
  });
});
