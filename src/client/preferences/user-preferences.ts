import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { OxPanelCard } from '@platform/cards/panel-card';
import { OxPanelCardBodyDirective } from '@platform/cards/panel-card-templates';
import { OxButton } from '@platform/components/button/button';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import type { StoredPreference } from '@client/data/constants/preference-forms';
import type { KeyValueEntry } from '@client/data/key-value-list';
import { UserService } from '@client/data/proxies/user-service';
import { isTrue } from '@client/data/server/answers';
import { ServerChange, ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';
import { PreferenceFields } from './preference-fields';
import { PreferenceForm } from './preference-form';
import { rowsOf } from './preference-table';
import type { PreferenceTab } from './preference-table';
import { createCaptureTab } from './tabs/capture-tab';

/** Lets users change what the server keeps for them. */
@Component({
  selector: 'app-user-preferences',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxPanelCard, OxPanelCardBodyDirective, OxView, PreferenceFields],
  templateUrl: './user-preferences.html',
  styleUrl: './user-preferences.scss',
})
export class UserPreferences {
  protected readonly strings = appStrings;
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'userPreferences'),
    showActions: false,
  };
  protected readonly form = new PreferenceForm();
  protected readonly saving = new ServerChange();
  protected tabs = this.createTabs();
  /** The open tab, if there is one. */
  protected openTab?: PreferenceTab['id'];
  /** Whether the tabs stand beside what they hold; on a phone each holds it beneath its title. */
  protected isWide: boolean;
  private readonly browserSteps = inject(OxBrowserSteps);
  private readonly destroyRef = inject(DestroyRef);
  private readonly loading = new ServerQuestion();
  private readonly userService = inject(UserService);

  constructor() {
    const wideScreen = window.matchMedia('(min-width: 768px)');
    this.isWide = wideScreen.matches;
    fromEvent(wideScreen, 'change')
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.isWide = wideScreen.matches));
    this.load();
  }

  protected toggle(id: PreferenceTab['id'], isOpen = this.openTab !== id): void {
    this.openTab = isOpen ? id : undefined;
  }

  protected save(): void {
    const entries = this.form.toEntries(rowsOf(this.tabs));
    this.saving.run(this.userService.setPreferences(entries)).subscribe((answer) => {
      if (isTrue(answer) && !this.destroyRef.destroyed) {
        this.goBack();
      }
    });
  }

  protected goBack(): void {
    this.browserSteps.goBack();
  }

  private load(): void {
    this.loading.ask(this.userService.getPreferences()).subscribe((entries) => this.show(entries));
  }

  private show(entries: KeyValueEntry[]): void {
    if (!Array.isArray(entries) || !entries.length) {
      return;
    }
    const preferences = new Map<string, StoredPreference>();
    for (const { Key, Value } of entries) {
      if (Key !== undefined && !preferences.has(Key)) {
        preferences.set(Key, Value);
      }
    }
    this.tabs = this.createTabs();
    this.form.load(preferences, rowsOf(this.tabs));
  }

  /** The tabs in the order of their titles in the user's language. */
  private createTabs(): PreferenceTab[] {
    return [createCaptureTab()].sort((a, b) => (a.title < b.title ? -1 : 1));
  }
}
