/*
 * Runs the preferences screen: it reads the entries of the user or the company, builds the tabs
 * from them, loads them into one form and sends back what is to be stored. Every successful read
 * ends in show, which replaces tabs and form together. Recognition options and the current user
 * are asked for separately and may arrive before or after the preferences. Leaving, switching the
 * scope and saving meet in mayLeave and store, so that a running save isn't started twice. Edits
 * left undecided when the screen is destroyed are kept and resumed on the next load.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, finalize, firstValueFrom, fromEvent, map, of, shareReplay, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxPanelCard } from '@platform/cards/panel-card';
import { OxPanelCardBodyDirective } from '@platform/cards/panel-card-templates';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import { SearchEvents, UiLayoutEvents } from '@client/data/client-events';
import type { StoredPreference } from '@client/data/constants/preference-forms';
import { userPreferences } from '@client/data/constants/user-preferences';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { UserFlags } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import type { KeyValueEntry } from '@client/data/key-value-list';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import { UserService } from '@client/data/proxies/user-service';
import type { Sent } from '@client/data/records/record';
import type { RecognitionOptions } from '@client/data/records/session-records';
import { requireAnswer, resultOf } from '@client/data/server/answers';
import { ServerChange, ServerQuestion } from '@client/data/server/server-requests';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { askBeforeLeaving, askBeforeReload } from '@client/shell/ask-before-leaving';
import { askToSave } from '@client/shell/ask-to-save';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { NotLoaded } from '@client/shell/controls/not-loaded';
import { CutOffEdits } from '@client/shell/cut-off-edits';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { appStrings } from '@client/strings/app-strings';
import { CompanyDefaults } from './company-defaults';
import { DefaultCompany } from './default-company';
import { InfoButton } from './info-button';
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

/**
 * One entry of the box that says whose preferences are edited; the id also decides which question
 * goes to the server.
 */
interface Scope {
  id: 'own' | 'company';
  name: string;
}

/** What the user had changed when the session ended. */
interface CutOffChanges {
  /**
   * Changes are resumed only in the scope they were made in, so edits of the company's defaults
   * can't end up among the user's own.
   */
  scopeId: Scope['id'];
  changes: ReadonlyMap<string, unknown>;
}

/**
 * The key under which undecided edits are kept and found again.
 */
const screenAddress = '/user-preferences';

/** Lets users change what the server keeps for them. */
@Component({
  selector: 'app-user-preferences',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    AppComboBox,
    InfoButton,
    NotLoaded,
    OxButton,
    OxCheckBox,
    OxPanelCard,
    OxPanelCardBodyDirective,
    OxSearchBox,
    OxView,
    PreferenceFields,
  ],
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
    // The first focus is the search box's, except on phones, where it would open the keyboard.
    autoTabIndex: !inject(OxFeatureDetectionService).browserIsMobile(),
  };
  /**
   * One form serves all tabs. Its isCompanyDefault says whose preferences are really loaded; the
   * scope field below follows the box and can be ahead of it for a while.
   */
  protected readonly form = new PreferenceForm();
  protected readonly loading = new ServerQuestion();
  protected readonly saving = new ServerChange();
  /** The answer to the save that is running, if there is one. */
  private runningSave?: Observable<boolean>;
  /** Whether the user is on the way to another screen, as soon as that save has succeeded. */
  private isLeaving = false;
  /** Whether the user has said what becomes of the edits. */
  private isDecided = false;
  /** Whose preferences can be changed: the company's only by its administrators. */
  protected readonly scopes: Scope[] = [
    { id: 'own', name: appStrings.myAccount },
    { id: 'company', name: appStrings.companyDefault },
  ];
  /**
   * Begins with the own preferences. On a change it takes the new choice at once and is set back
   * by showScope if the switch doesn't come about.
   */
  protected scope = this.scopes[0];
  /**
   * Stays false until the current user is known and turns out to be an administrator.
   */
  protected mayEditDefaults = false;
  /** None until the preferences are here: whoever saved the rows without them would lose them all. */
  protected tabs: PreferenceTab[] = [];
  /** The open tab, if there is one. */
  protected openTab?: PreferenceTab['id'];
  /** What was found by the search box, while it holds a text. */
  protected foundTabs?: PreferenceTab[];
  /** Whether the tabs stand beside what they hold; on a phone each holds it beneath its title. */
  protected isWide: boolean;
  /**
   * Kept trimmed, so that the search can be repeated when the tabs are replaced.
   */
  private searchText = '';
  /** What the server can read from images; it is asked once. */
  private recognitionOptions?: Sent<RecognitionOptions>;
  private readonly browserSteps = inject(OxBrowserSteps);
  private readonly companyDefaults = inject(CompanyDefaults);
  private readonly cutOffEdits = inject(CutOffEdits);
  private readonly destroyRef = inject(DestroyRef);
  private readonly documentService = inject(DocumentService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly events = inject(VyrEventService);
  private readonly injector = inject(Injector);
  private readonly lists = inject(PreferenceLists);
  private readonly recognitionQuestion = new ServerQuestion();
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);
  private readonly userQuestion = new ServerQuestion();
  private readonly userService = inject(UserService);

  /**
   * Sets up the guards before anything is loaded, then asks three questions that don't wait for
   * each other.
   */
  constructor() {
    const wideScreen = window.matchMedia('(min-width: 768px)');
    this.isWide = wideScreen.matches;
    // Turning a phone or resizing the window changes the layout without a reload; the query
    // matches from a width of 768 pixels.
    fromEvent(wideScreen, 'change')
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.isWide = wideScreen.matches));
    // Remembers whether the user has settled the edits. Once leaving is allowed they were saved or
    // given up, and the destroy hook must not keep them. Switching the scope calls mayLeave
    // without this step, because the screen stays.
    askBeforeLeaving(() => this.mayLeave().pipe(tap((isAllowed) => (this.isDecided = isAllowed))));
    // When the screen goes away without the question above, as at the end of a session, the edits
    // are still undecided and are kept here.
    this.destroyRef.onDestroy(() => this.keepUndecidedEdits());
    askBeforeReload(() => this.form.isEdited);
    this.load();
    this.recognitionQuestion
      .ask(this.documentService.getRecognitionOptions())
      .subscribe((options) => this.takeRecognitionOptions(resultOf(options)));
    this.userQuestion.ask(this.userService.getCurrentUser()).subscribe((answer) => {
      const user = resultOf(answer);
      // Without a user the answer is false. Being an administrator of the instance or having the
      // super admin flag is enough.
      this.mayEditDefaults =
        !!user && (!!user.InstanceAdmin || FlagUtils.hasFlag(user.Flags, UserFlags.SuperAdmin));
    });
  }

  /**
   * Reads the preferences for the first display, in the scope of the edits that were cut off, if
   * there are any. Were the company's edits waiting while the own preferences loaded, the scopes
   * would not match and nothing would be resumed.
   */
  protected load(): void {
    const id = this.cutOffChanges?.scopeId ?? 'own';
    this.loading.load(this.readPreferences(id)).subscribe((entries) => this.show(entries, id));
  }

  /** Shows the own preferences or the company's, unless edits are to stay or the server has none. */
  protected choose(scope: Scope | undefined): void {
    // Without a choice the box is put back to what the form holds.
    if (!scope) {
      this.showScope();
      return;
    }
    // Taking the new scope before asking makes a later reset a real change for the box.
    this.scope = scope;
    // Unsaved edits belong to the old scope, so they are settled before the form is loaded anew.
    this.mayLeave().subscribe((isAllowed) => {
      if (isAllowed) {
        this.loadScope(scope);
      } else {
        this.showScope();
      }
    });
  }

  /**
   * Loads another scope and leaves the old one in the form if that fails. Two cases lead back to
   * it: an error, caught in the tap, and an answer without entries, for which show returns false.
   * On success show has already updated the box itself.
   */
  private loadScope({ id }: Scope): void {
    this.loading
      .ask(this.readPreferences(id).pipe(tap({ error: () => this.showScope() })))
      .subscribe((entries) => this.show(entries, id) || this.showScope());
  }

  private readPreferences(id: Scope['id']): Observable<KeyValueEntry[]> {
    const { userService } = this;
    return id === 'company' ? userService.getDefaultPreferences() : userService.getPreferences();
  }

  /** Lets the box say whose preferences the form holds. */
  private showScope(): void {
    // This finds an entry in any case, because shownScopeId gives one of the two ids in the list.
    const shown = this.scopes.find(({ id }) => id === this.shownScopeId);
    // The box sees a new object only.
    this.scope = { ...shown! };
  }

  /**
   * Opens or closes a tab; without a second argument it flips the tab's state. One id is held, so
   * opening a tab closes the one that was open.
   */
  protected toggle(id: PreferenceTab['id'], isOpen = this.openTab !== id): void {
    this.openTab = isOpen ? id : undefined;
    if (isOpen && !this.isWide) {
      // The open card and its title can be looked up only after the new state has been rendered.
      // The injector is passed because this runs outside of an injection context.
      afterNextRender({ read: () => this.holdTitle() }, { injector: this.injector });
    }
  }

  /** The card above folds meanwhile, and would take the title of the open one out of sight. */
  private holdTitle(): void {
    const title = this.element.querySelector('.ox-state-expanded header');
    const cards = title?.closest('.cards');
    if (title && cards) {
      // Each change in the size of the cards brings the title back into view. With 'nearest'
      // nothing scrolls while it is still fully visible.
      const sizes = new ResizeObserver(() => title.scrollIntoView({ block: 'nearest' }));
      sizes.observe(cards);
      // Collects a promise for every animation now running in the cards. They are awaited with
      // allSettled because a cancelled animation rejects its promise, and the observer has to be
      // removed then too.
      const folding = cards.getAnimations({ subtree: true }).map(({ finished }) => finished);
      // Watching ends in the frame after the last animation, or in the next one if none was
      // running. If it went on, later changes in size would pull users back to the title while
      // they scroll.
      void Promise.allSettled(folding).then(() => requestAnimationFrame(() => sizes.disconnect()));
    }
  }

  /** Shows the rows of all tabs whose labels hold the text. */
  protected search(text = this.searchText): void {
    this.searchText = text.trim();
    // A blank text gives undefined and not an empty list, which tells a search without matches
    // from no search at all.
    this.foundTabs = this.searchText ? findRows(this.tabs, this.searchText, this.form) : undefined;
  }

  /**
   * Saves and then leaves the screen, or, for the company's defaults, goes on to ask whom they are
   * to reach. When the save fails store emits nothing, so the user stays with the edits.
   */
  protected save(): void {
    this.store().subscribe(() => {
      // If the user already set out for another screen during the save, that navigation goes on by
      // itself; going back as well would lead somewhere else.
      if (this.isLeaving || this.destroyRef.destroyed) {
        return;
      }
      if (this.form.isCompanyDefault) {
        this.showUsers();
      } else {
        this.goBack();
      }
    });
  }

  protected cancel(): void {
    // Has to come before going back, or the guard would ask about edits the user has just given
    // up.
    this.form.forgetChanges();
    this.goBack();
  }

  protected reset(): void {
    askToConfirm(this.shell, {
      title: this.strings.reset,
      message: this.strings.confirmUserPreferenceReset,
      run: () => this.resetToDefaults(),
    });
  }

  /**
   * Says whether the edits may be left behind, asking the user if necessary. Without edits it says
   * yes at once.
   */
  private mayLeave(): Observable<boolean> {
    // A save under way is waited for instead of asking or saving again. The flag keeps save from
    // going back on its own, and it is cleared when the answer ends, with or without success.
    if (this.runningSave) {
      this.isLeaving = true;
      return this.runningSave.pipe(finalize(() => (this.isLeaving = false)));
    }
    // A store that fails or is refused ends without a value, which firstValueFrom would turn into
    // an error; the default makes it false, so the user stays.
    return this.form.isEdited
      ? askToSave(this.shell, () => firstValueFrom(this.store(), { defaultValue: false }))
      : of(true);
  }

  /**
   * Deletes what the user has stored and then shows the company's defaults as the user's own.
   */
  private resetToDefaults(): void {
    const deletion = this.userService.deleteAllPreferences().pipe(map(requireAnswer));
    this.saving.run(deletion).subscribe(() => {
      this.form.forgetSaved();
      // The deletion may finish after the screen is gone; there is then no form to fill, and the
      // second question is spared.
      if (!this.destroyRef.destroyed) {
        this.loading
          .ask(this.userService.getDefaultPreferences())
          .subscribe((entries) => this.show(entries, 'own', true));
      }
    });
  }

  /** Saves what the user has changed. Emits true once it is saved, and nothing otherwise. */
  private store(): Observable<boolean> {
    // Refused before anything is sent, for the company's defaults as well as for the own
    // preferences.
    if (!isAnythingSearched(this.form)) {
      const { includeInQS, specifyEntity } = this.strings;
      this.notices.fail(`${includeInQS}: ${specifyEntity}.`);
      return EMPTY;
    }
    const { form } = this;
    const rows = rowsOf(this.tabs);
    // The company's defaults are sent with all rows, a user's preferences with just the changed
    // ones, so that untouched ones aren't stored as the user's own choice.
    const entries = form.isCompanyDefault ? form.toEntries(rows) : form.toChangedEntries(rows);
    // The form is marked as saved before the callers hear of it, so going back afterwards finds no
    // edits and asks nothing. Sharing the answer with replay lets save, mayLeave and the
    // subscription below listen to one and the same request, even when one of them comes late.
    const answer = this.saving.run(this.send(entries).pipe(map(requireAnswer))).pipe(
      map(() => true),
      tap(() => {
        form.takeAsSaved();
        this.notices.succeed(this.strings.changesSavedSuccess);
      }),
      finalize(() => (this.runningSave = undefined)),
      shareReplay(1),
    );
    // Set before the subscription, since an answer without a request can end at once. In the
    // reverse order finalize would clear the field first and this line would fill it for good, and
    // mayLeave would take the save for a running one.
    this.runningSave = answer;
    // Starts the save even if the caller doesn't subscribe.
    answer.subscribe();
    // The company's defaults aren't announced, because they aren't the settings this user is
    // working with.
    if (!form.isCompanyDefault) {
      this.announce(entries);
    }
    return answer;
  }

  /**
   * Picks the receiver by what the form holds, not by what the box shows.
   */
  private send(entries: KeyValueEntry[]): Observable<unknown> {
    if (this.form.isCompanyDefault) {
      return this.companyDefaults.save(entries);
    }
    // With nothing changed no request is made, yet the save counts as a success, so the user gets
    // the message and leaves the screen as usual.
    return entries.length ? this.userService.setPreferences(entries) : of(true);
  }

  /** Lets the administrator choose for whom the new defaults are to hold at once. */
  private showUsers(): void {
    const { cancel, ok } = this.strings;
    const model = new SlidePanelModel({
      buttons: [
        { id: 'ok', labelText: ok },
        { id: 'cancel', labelText: cancel },
      ],
      // A click beside the panel doesn't close it; it takes one of the buttons or another explicit
      // way.
      collapseOnOutsideClick: () => false,
    });
    this.shell.showSlidePanel(DefaultCompany, model);
  }

  private goBack(): void {
    this.browserSteps.goBack();
  }

  /** Lets the search panel and the menus follow at once. */
  private announce(entries: readonly KeyValueEntry[]): void {
    // Looks for two keys among the saved entries and passes over the others. The quick search is
    // sent in its read form, the layout tabs just as they are stored, so the listeners get
    // different kinds of values.
    const { layoutTabs, quickSearch } = userPreferences;
    for (const { Key, Value } of entries) {
      if (Key === quickSearch.key) {
        this.events.broadcast(SearchEvents.UpdateSearchUserPref, quickSearch.read(Value));
      } else if (Key === layoutTabs.key) {
        this.events.broadcast(UiLayoutEvents.RefreshUiLayoutSettings, Value);
      }
    }
  }

  /** Takes preferences into the form; false when there are none. */
  private show(
    entries: KeyValueEntry[],
    scope: Scope['id'],
    areDefaults = scope === 'company',
  ): boolean {
    // Checked before anything is touched: after a failed switch the former tabs and edits are
    // still whole, and on the first load the tabs stay empty.
    if (!Array.isArray(entries) || !entries.length) {
      return false;
    }
    const preferences = new Map<string, StoredPreference>();
    for (const { Key, Value } of entries) {
      // If a key occurs twice the first entry counts, and entries without a key are skipped.
      if (Key !== undefined && !preferences.has(Key)) {
        preferences.set(Key, Value);
      }
    }
    // The order matters from here on. The form needs the rows of the new tabs, showScope and
    // resumeEdits need the form's new scope, and kept edits are laid over the loaded values. The
    // search comes last because it looks through the final tabs and form; the results found before
    // belong to the old tabs.
    this.tabs = this.createTabs(preferences);
    this.form.load(preferences, rowsOf(this.tabs), areDefaults);
    this.form.isCompanyDefault = scope === 'company';
    this.showScope();
    this.showOcrLanguage();
    this.resumeEdits();
    this.search();
    return true;
  }

  private keepUndecidedEdits(): void {
    // Edits that were saved or given up are left out, or they would turn up again on the next
    // visit.
    if (this.form.isEdited && !this.isDecided) {
      const { changes } = this.form;
      const edits: CutOffChanges = { scopeId: this.shownScopeId, changes };
      this.cutOffEdits.set(screenAddress, edits);
    }
  }

  private resumeEdits(): void {
    const edits = this.cutOffChanges;
    // Edits of the other scope stay where they are until that scope is shown.
    if (edits?.scopeId === this.shownScopeId) {
      // Removed as they are taken, so that they are resumed once and not again after each load.
      this.cutOffEdits.delete(screenAddress);
      this.form.resume(edits.changes, rowsOf(this.tabs));
    }
  }

  private get cutOffChanges(): CutOffChanges | undefined {
    return this.cutOffEdits.get(screenAddress) as CutOffChanges | undefined;
  }

  private get shownScopeId(): Scope['id'] {
    // Derived from the form, because the box may already show a scope that hasn't been loaded.
    return this.form.isCompanyDefault ? 'company' : 'own';
  }

  private takeRecognitionOptions(options: Sent<RecognitionOptions> | undefined): void {
    if (options) {
      this.recognitionOptions = options;
      // Just the viewer tab depends on the options; the others and the form with its edits are
      // left alone. If the preferences aren't here yet the list is empty and stays so, and
      // createTabs uses the kept options later.
      this.tabs = this.tabs.map((tab) =>
        tab.id === viewerTabId ? createViewerTab(this.lists, options) : tab,
      );
      this.showOcrLanguage();
      // Repeats the search, since results found earlier would still hold the viewer rows without
      // the new choices.
      this.search();
    }
  }

  /** The server has a language of its own, which stands in place of the stored one. */
  private showOcrLanguage(): void {
    const language = this.recognitionOptions?.OcrLanguageCode;
    // A language the user has just chosen is not overwritten. This runs after each load and when
    // the options arrive, because either can come first.
    if (language && !this.form.isChanged(ocrLanguageId)) {
      this.form.correct(ocrLanguageId, language);
    }
  }

  /** The tabs in the order of their titles in the user's language. */
  private createTabs(preferences: ReadonlyMap<string, StoredPreference>): PreferenceTab[] {
    const { defaultLandingPage } = userPreferences;
    // Read straight from the entries, since the environment tab needs the stored page for its
    // choices and the form is loaded only after the tabs exist.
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
