import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { OxPanelCard } from '@platform/cards/panel-card';
import { OxPanelCardBodyDirective } from '@platform/cards/panel-card-templates';
import { OxButton } from '@platform/components/button/button';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { oxStrKey } from '@platform/core/utils/text';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import { SearchEvents, UiLayoutEvents } from '@client/data/client-events';
import type { StoredPreference } from '@client/data/constants/preference-forms';
import { userPreferences } from '@client/data/constants/user-preferences';
import { VyrEventService } from '@client/data/event-service';
import type { KeyValueEntry } from '@client/data/key-value-list';
import { DocumentService } from '@client/data/proxies/document-service';
import { UserService } from '@client/data/proxies/user-service';
import type { Sent } from '@client/data/records/record';
import type { RecognitionOptions } from '@client/data/records/session-records';
import { isTrue, resultOf } from '@client/data/server/answers';
import { ServerChange, ServerQuestion } from '@client/data/server/server-requests';
import { ToastMessageService } from '@client/data/toast-message-service';
import { appStrings } from '@client/strings/app-strings';
import { PreferenceFields } from './preference-fields';
import { PreferenceForm } from './preference-form';
import { PreferenceLists } from './preference-lists';
import { findRows, rowsOf } from './preference-table';
import type { PreferenceTab } from './preference-table';
import { createCaptureTab } from './tabs/capture-tab';
import { createEnvironmentTab } from './tabs/environment-tab';
import { createLayoutTab } from './tabs/layout-tab';
import { createSearchTab, isAnythingSearched } from './tabs/search-tab';
import { createSettingsTab } from './tabs/settings-tab';
import { createViewerTab, ocrLanguageId, viewerTabId } from './tabs/viewer-tab';
import { createWorkflowTab } from './tabs/workflow-tab';

/** Lets users change what the server keeps for them. */
@Component({
  selector: 'app-user-preferences',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxPanelCard, OxPanelCardBodyDirective, OxSearchBox, OxView, PreferenceFields],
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
  protected tabs: PreferenceTab[];
  /** The open tab, if there is one. */
  protected openTab?: PreferenceTab['id'];
  /** What was found by the search box, while it holds a text. */
  protected foundTabs?: PreferenceTab[];
  /** Whether the tabs stand beside what they hold; on a phone each holds it beneath its title. */
  protected isWide: boolean;
  private searchText = '';
  /** What the server can read from images; it is asked once. */
  private recognitionOptions?: Sent<RecognitionOptions>;
  private readonly browserSteps = inject(OxBrowserSteps);
  private readonly destroyRef = inject(DestroyRef);
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly lists = inject(PreferenceLists);
  private readonly loading = new ServerQuestion();
  private readonly recognitionQuestion = new ServerQuestion();
  private readonly toasts = inject(ToastMessageService);
  private readonly userService = inject(UserService);

  constructor() {
    const wideScreen = window.matchMedia('(min-width: 768px)');
    this.isWide = wideScreen.matches;
    fromEvent(wideScreen, 'change')
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.isWide = wideScreen.matches));
    this.tabs = this.createTabs(new Map());
    this.load();
    this.recognitionQuestion
      .ask(this.documentService.getRecognitionOptions())
      .subscribe((options) => this.takeRecognitionOptions(resultOf(options)));
  }

  protected toggle(id: PreferenceTab['id'], isOpen = this.openTab !== id): void {
    this.openTab = isOpen ? id : undefined;
  }

  /** Shows the rows of all tabs whose labels hold the text. */
  protected search(text = this.searchText): void {
    this.searchText = text.trim();
    this.foundTabs = this.searchText ? findRows(this.tabs, this.searchText) : undefined;
  }

  protected save(): void {
    if (!isAnythingSearched(this.form)) {
      const { includeInQS, specifyEntity } = this.strings;
      this.toasts.showToastMessage(`<p>${includeInQS}: ${specifyEntity}.</p>`, OxToastType.Error);
      return;
    }
    const entries = this.form.toEntries(rowsOf(this.tabs));
    this.saving.run(this.userService.setPreferences(entries)).subscribe((answer) => {
      if (isTrue(answer) && !this.destroyRef.destroyed) {
        this.goBack();
      }
    });
    this.announce(entries);
  }

  protected goBack(): void {
    this.browserSteps.goBack();
  }

  /** Lets the search panel and the menus follow at once. */
  private announce(entries: readonly KeyValueEntry[]): void {
    const { layoutTabs, quickSearch } = userPreferences;
    const textOf = (key: string) => entries.find(({ Key }) => Key === key)?.Value;
    this.events.broadcast(
      SearchEvents.UpdateSearchUserPref,
      quickSearch.read(textOf(quickSearch.key)),
    );
    this.events.broadcast(UiLayoutEvents.RefreshUiLayoutSettings, textOf(layoutTabs.key));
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
    this.tabs = this.createTabs(preferences);
    this.form.load(preferences, rowsOf(this.tabs));
    this.showOcrLanguage();
    this.search();
  }

  private takeRecognitionOptions(options: Sent<RecognitionOptions> | undefined): void {
    if (options) {
      this.recognitionOptions = options;
      this.tabs = this.tabs.map((tab) =>
        tab.id === viewerTabId ? createViewerTab(this.lists, options) : tab,
      );
      this.showOcrLanguage();
      this.search();
    }
  }

  /** The server has a language of its own, which stands in place of the stored one. */
  private showOcrLanguage(): void {
    const language = this.recognitionOptions?.OcrLanguageCode;
    if (language && !this.form.isChanged(ocrLanguageId)) {
      this.form.set(ocrLanguageId, language);
    }
  }

  /** The tabs in the order of their titles in the user's language. */
  private createTabs(preferences: ReadonlyMap<string, StoredPreference>): PreferenceTab[] {
    const { defaultLandingPage } = userPreferences;
    const landingPage = defaultLandingPage.read(preferences.get(defaultLandingPage.key));
    return [
      createCaptureTab(),
      createEnvironmentTab(this.lists, landingPage),
      createLayoutTab(),
      createSearchTab(this.lists),
      createSettingsTab(),
      createViewerTab(this.lists, this.recognitionOptions),
      createWorkflowTab(),
    ].sort((a, b) => (a.title < b.title ? -1 : 1));
  }
}
