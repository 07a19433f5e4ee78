import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import { listPreference } from '@client/data/constants/preference-forms';
import type { StoredFavourite } from '@client/data/constants/user-preferences';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { UserService } from '@client/data/proxies/user-service';

/** The actions that the user marked in the action menus, each menu under the key of a preference. */
@Injectable({ providedIn: 'root' })
export class ActionFavourites {
  private readonly preferences = inject(UserPreferenceService);
  private readonly userService = inject(UserService);
  /** The keys of the menus whose favourites the server doesn't know yet. */
  private readonly changed = new Set<string>();
  /** The keys of the menus that were read before the preferences had come. */
  private readonly unknown = new Set<string>();

  constructor() {
    inject(OxSessionScope).onClear(() => {
      this.changed.clear();
      this.unknown.clear();
    });
  }

  read(key: string): readonly StoredFavourite[] {
    if (this.preferences.isLoaded) {
      this.unknown.delete(key);
    } else {
      this.unknown.add(key);
    }
    return this.preferences.read(listPreference<StoredFavourite>(key));
  }

  /** Keeps the marked ones of a menu's entries. The server gets them from `saveActionsFavorites`. */
  keep(key: string, items: readonly OxMenuItem[]): void {
    if (this.unknown.has(key)) {
      return;
    }
    const marked = items.filter(({ favorite }) => favorite);
    const value = JSON.stringify(marked.map(({ id, favorite }) => ({ id, favorite })));
    this.preferences.setUserPreferenceLocal(key, value);
    this.changed.add(key);
  }

  /** Sends the favourites of a menu if they were changed; after a failure the next time tries again. */
  saveActionsFavorites(key: string): void {
    if (this.changed.delete(key)) {
      const favourites = { Key: key, Value: this.preferences.storedValue(key) };
      this.userService
        .setPreferences([favourites], false)
        .pipe(tap({ error: () => this.changed.add(key) }))
        .subscribe();
    }
  }
}
