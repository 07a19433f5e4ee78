import type { Locator, Page } from '@playwright/test';
import { expect, isPhone } from '../fixtures.ts';
import { Button, SearchBox } from './fields.ts';
import type { Place } from './fields.ts';
import { pressLong } from './finger.ts';
import { SlideOut } from './panels.ts';
import type { PanelCard } from './panels.ts';

/** The entries of the menu that is open. */
function entriesOn(page: Page): Locator {
  return page.locator('ox-menu').getByRole('menuitem');
}

/**
 * The actions in the header of a card, or of the screen, which has them on a phone in the bar at the
 * top.
 */
export class Toolbar {
  readonly element: Locator;

  constructor(page: Page, card?: PanelCard) {
    const bar = page.locator(isPhone() ? 'ox-mobile-menu-bar' : '#ox-view-header');
    this.element = (card?.element ?? bar).locator('ox-actions');
  }

  /** Runs an action, whether it has a button or stands in the list of those without room. */
  async choose(action: string): Promise<void> {
    const button = this.element.getByRole('button', { name: action, exact: true });
    const more = this.element.getByRole('button', { name: 'More actions' });
    await expect(button.or(more).first()).toBeVisible();
    if (await button.isVisible()) {
      await button.click();
    } else {
      await more.click();
      await entriesOn(this.element.page()).getByText(action, { exact: true }).click();
    }
  }
}

/** The slide-out with the actions of a list or document, or with the user's favourites among them. */
export class ActionMenu {
  readonly element: Locator;
  readonly entries: Locator;
  private readonly title: string;

  constructor(page: Page, title: 'Actions' | 'Favorites') {
    this.title = title;
    this.element = new SlideOut(page, title).element;
    this.entries = this.element.getByRole('listitem');
  }

  async open(): Promise<void> {
    await new Toolbar(this.element.page()).choose(this.title);
    await expect(this.element).toBeVisible();
  }

  /** Opens the menu and runs an action, with the groups that lead to it before. */
  async run(...path: string[]): Promise<void> {
    await this.open();
    for (const text of path) await this.choose(text);
  }

  /** Runs an action, or opens a group of them. */
  async choose(text: string): Promise<void> {
    await this.element.getByRole('button', { name: new RegExp(`^${text}\\b`) }).click();
  }

  /** Makes an action a favourite, or no longer one. */
  async mark(action: string): Promise<void> {
    await new Button(this.element, `Favorite ${action}`).press();
  }
}

/** A button with a menu of further things to do beside it. */
export class SplitButton {
  /** The main part. */
  readonly element: Locator;
  readonly toggle: Locator;
  readonly entries: Locator;

  constructor(place: Place, name: string) {
    this.element = place.getByRole('button', { name, exact: true });
    this.toggle = place.getByRole('button', { name: `${name} More actions`, exact: true });
    this.entries = entriesOn(this.element.page());
  }

  /** Presses as slowly as a finger does. */
  async press(): Promise<void> {
    await this.element.click({ delay: 100 });
  }

  async choose(text: string): Promise<void> {
    await this.toggle.click();
    await this.entries.getByText(text, { exact: true }).click();
  }
}

/** A button with a list of entries, some of them below others. */
export class DropDownButton {
  readonly element: Locator;
  private readonly entries: Locator;

  constructor(place: Place, name: string) {
    const triggers = place.locator('ox-dropdown-trigger');
    this.element = triggers.getByRole('button', { name, exact: true });
    this.entries = entriesOn(this.element.page());
  }

  /** Chooses an entry, with those that lead to it before. */
  async choose(...path: string[]): Promise<void> {
    await this.element.click();
    for (const text of path) await this.entries.getByText(text, { exact: true }).click();
  }
}

export class ContextMenu {
  readonly entries: Locator;
  private readonly target: Locator;

  constructor(target: Locator) {
    this.target = target;
    this.entries = entriesOn(target.page());
  }

  /** Opens it by the right mouse button or, on a phone, by a long press. */
  async open(): Promise<void> {
    if (isPhone()) {
      await pressLong(this.target, this.entries.first());
    } else {
      await this.target.click({ button: 'right' });
    }
  }

  async choose(text: string): Promise<void> {
    await this.open();
    await this.entries.getByText(text, { exact: true }).click();
  }
}

/** Slides in at the left with the panels of the menu bar or, on a phone, of the menu. */
export class SideBar {
  private readonly page: Page;

  constructor(page: Page) {
    this.page = page;
  }

  async open(panel: string): Promise<void> {
    let bar = this.page.getByRole('navigation');
    if (isPhone()) {
      await this.page.getByRole('banner').getByRole('button', { name: 'Menu' }).click();
      bar = this.page.locator('ox-shell-mobile-menu-panel');
    }
    await bar.getByRole('button', { name: panel, exact: true }).click();
  }
}

export class MenuPanel {
  readonly element: Locator;
  readonly searchBox: SearchBox;

  constructor(page: Page) {
    this.element = page.locator('ox-shell-menu-panel');
    this.searchBox = new SearchBox(this.element);
  }

  async open(): Promise<void> {
    await new SideBar(this.element.page()).open('Menu');
    await expect(this.searchBox.element).toBeInViewport();
  }

  /** Opens an entry, with the folders that lead to it before. A search may still change the list. */
  async choose(...path: string[]): Promise<void> {
    for (const text of path) {
      const entry = this.element.getByText(text, { exact: true }).filter({ visible: true });
      await expect(() => entry.click({ timeout: 5000 })).toPass();
    }
  }
}
