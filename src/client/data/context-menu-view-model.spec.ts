import { ContextMenuViewModelBase } from './context-menu-view-model';

class TestMenu extends ContextMenuViewModelBase {
  override initialize(): void {
    this.menuModel.items = [
      { id: 'mail', caption: 'Email', parentId: 'send' },
      { id: 'delete', caption: 'Delete', parentId: '1' },
    ];
  }
}

describe('ContextMenuViewModelBase', () => {
  it('marks the saved favourites and lists only them', () => {
    const menu = new TestMenu();
    menu.showFavoritesOnly = true;
    menu.fillMenuItems([{ id: 'mail', favorite: true }]);
    expect(menu.favsInputModel.menuItems).toEqual([]);

    menu.initialize();
    menu.fillMenuItems([
      { id: 'mail', favorite: true },
      { id: 'unknown', favorite: true },
    ]);
    expect(menu.favsInputModel.menuItems).toEqual([
      { id: 'mail', caption: 'Email', parentId: '1', favorite: true },
    ]);
  });
});
