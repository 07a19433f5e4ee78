/*
 * Tests selection and viewer navigation on a list of a package, a document and a folder. Router,
 * shell and toast port are replaced, so navigation and warnings can be read from mocks.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxShellService } from '@platform/shell/shell-service';
import { EntityType } from '@client/data/enums/entity-enums';
import { SearchGridResultService } from './search-grid-result-service';

describe('SearchGridResultService', () => {
  const navigate = vi.fn();
  const show = vi.fn();
  let service: SearchGridResultService;
  const version = (id: string) => [{ Key: 'versionId', Value: [id] }];

  beforeEach(() => {
    // The mocks are shared by the tests, so calls from one would otherwise count in the next.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: Router, useValue: { navigate } },
        { provide: OxShellService, useValue: { collapseSlidingPanel: vi.fn() } },
        { provide: OX_TOAST_PORT, useValue: { show } },
      ],
    });
    service = TestBed.inject(SearchGridResultService);
    // The document has no type, which counts as a document; the folder has no version, so the
    // viewer can't show it.
    service.setModel([
      { Id: 'package', Type: EntityType.Package, DynamicFields: version('p1') },
      { Id: 'document', DynamicFields: [...version('v1'), { Key: 'wfDocId', Value: ['w1'] }] },
      { Id: 'folder', Type: EntityType.Folder },
    ]);
  });

  it('tells what is selected', () => {
    service.flagSelectedRow(['document', 'folder']);
    const ids = ['folder', 'package', 'document'];
    // Follows the order of the ids, not of the list, and drops the unselected package.
    expect(service.getSelectedRow(ids)?.map(({ Id }) => Id)).toEqual(['folder', 'document']);
    // True although the package isn't selected: being in the list is enough.
    expect(service.gridHasSelectedRows(['package'])).toBe(true);
    expect([...service.getDynamicData()]).toEqual([
      ['document', 'documentsInQS'],
      ['v1', 'versionId'],
      ['w1', 'wfDocId'],
      ['folder', 'foldersInQS'],
    ]);
    service.flagSelectedRow([]);
    expect(service.getSelectedRow()).toEqual([]);
    // Without a list the answer is null, not the empty array of a list with nothing selected.
    service.setModel();
    expect(service.getSelectedRow()).toBeNull();
  });

  it('opens the selection at its first document, and warns when there is none', () => {
    service.showSelectedItems();
    expect(show.mock.calls[0][0].message).toBe('<p>Please select at least 1 Item.</p>');

    service.flagSelectedRow(['package', 'document']);
    service.showSelectedItems();
    const selection = [
      { id: 'p1', type: EntityType.Package },
      { id: 'v1', type: EntityType.DocumentVersion },
    ];
    // The package comes first in the selection, but the viewer opens at a document version, so
    // `Id` is v1 and not p1.
    expect(navigate).toHaveBeenCalledWith(['viewer/documentversion'], {
      queryParams: { Id: 'v1' },
      state: { selection },
    });
  });
});
