/*
 * Lets the user save the panel's search under a name, load a saved one, or delete it. The combo
 * box holds either the id of a listed search or a typed name, and most decisions here start from
 * which of the two it is. Events from the rest of the panel keep the picked entry, the criteria
 * rows and the changed mark up to date. Saving checks the name and the request, asks before it
 * replaces another search of that name, then creates or updates. After a save or a deletion the
 * list is read again from the server.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { emptyGuid } from '@platform/core/utils/guid';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { SearchEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import { Utilities } from '@client/data/conversions/utilities';
import { SavedSearchType } from '@client/data/enums/search-enums';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { SearchService } from '@client/data/proxies/search-service';
import { SavedSearchPackage } from '@client/data/records/search-records';
import { isTrue, resultOf } from '@client/data/server/answers';
import { ServerChange } from '@client/data/server/server-requests';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { ErrorLines } from '@client/shell/controls/error-lines';
import { askToDrop } from '@client/shell/dialogs/ask-to-drop';
import { appStrings } from '@client/strings/app-strings';
import { createSavedColumns } from '../retrieve-columns';
import { areComplete } from './criteria/fielded-criteria-view-model';
import type { FieldedCriteriaViewModel } from './criteria/fielded-criteria-view-model';
import { includesAnything } from './search-request-view-model';
import type { KeptSearch, SearchRequestViewModel } from './search-request-view-model';

/** Keeps searches under a name, and takes them up again. */
@Component({
  selector: 'app-saved-search',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, ErrorLines, OxButton, OxCheckBox],
  templateUrl: './saved-search.html',
  styleUrl: './saved-search.scss',
})
export class AppSavedSearch {
  readonly searchRequestVM = input.required<SearchRequestViewModel>();

  protected readonly strings = appStrings;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly savedSearchModel: OxComboBoxModel = {
    allowCustom: true,
    // A typed name is only a name: loading the search of that name would cost what stands in the panel.
    choosesOnlyInList: true,
    suggest: false,
  };
  protected savedSearchData: KeptSearch[] = [];
  /** The id of the picked search, or the name that was typed in its place. */
  protected picked: string | undefined = emptyGuid;
  /** Whether there may be something to save. */
  protected isChanged = false;
  protected includeColumn = false;
  protected errors: string[] = [];
  /** A search is saved or deleted. */
  protected readonly change = new ServerChange();
  /**
   * The latest rows announced by FieldedCriteriaChanged. Saving checks and stores these, not the
   * FieldedCriteria that the request itself carries.
   */
  private components: readonly FieldedCriteriaViewModel[] = [];
  private readonly dialogs = inject(OxDialogService);
  private readonly events = inject(VyrEventService);
  private readonly preferences = inject(UserPreferenceService);
  private readonly searchService = inject(SearchService);

  constructor() {
    const on = <T>(event: string, react: (payload: T) => void) =>
      this.events.on<T>(event).pipe(takeUntilDestroyed()).subscribe(react);
    on(SearchEvents.Clear, () => this.reset());
    on(SearchEvents.RecentSearchChanged, () => this.reset());
    // The component's own broadcast in onSavedSearchChange comes through here as well, and ends
    // with the same id picked.
    on<KeptSearch>(SearchEvents.SearchChanged, ({ Id }) => {
      this.reset();
      // A search that isn't in the list, such as a recent one, or one that arrives before the list
      // has been read, is shown as a new search.
      this.picked = this.savedSearchData.some((search) => search.Id === Id) ? Id : emptyGuid;
    });
    on(SearchEvents.SearchRequestChanged, () => this.noteChange());
    on<{ comp: readonly FieldedCriteriaViewModel[] }>(
      SearchEvents.FieldedCriteriaChanged,
      ({ comp }) => {
        this.components = comp;
        this.noteChange();
      },
    );
    // The entry for a new search is a text.
    on(OxEvents.OxLocaleLoaded, () => this.readSavedSearches());
    this.readSavedSearches();
  }

  /**
   * Undefined while a typed name is in the box, as no id equals it. The entry for a new search
   * does count as picked, because it is in the list under the empty guid.
   */
  protected get pickedSearch(): KeptSearch | undefined {
    return this.savedSearchData.find(({ Id }) => Id === this.picked);
  }

  protected get canSave(): boolean {
    return this.isChanged && !this.change.isBusy;
  }

  /**
   * The entry for a new search is in the list too, but there is nothing on the server to delete
   * for it.
   */
  protected get canDelete(): boolean {
    return !!this.pickedSearch && this.picked !== emptyGuid && !this.change.isBusy;
  }

  protected onSavedSearchChange(idOrName: unknown): void {
    this.picked = idOrName as string | undefined;
    const search = this.pickedSearch;
    if (search) {
      this.events.broadcast(SearchEvents.SearchChanged, search);
    }
    // A search just loaded has nothing to save yet, while a typed name is itself a change. This
    // comes after the broadcast, so it has the last word over marks set while the search was being
    // loaded.
    this.isChanged = !search;
  }

  /** A new search needs a name before it can be saved. */
  protected noteChange(): void {
    // Once set, the mark stays until a reset, a pick from the list or a save clears it.
    this.isChanged ||= this.picked !== emptyGuid;
  }

  /** Lets a name take the place of what stands for a new search. */
  protected beginName(target: HTMLInputElement): void {
    // Browsers may place the caret after the press.
    setTimeout(() => target.value === appStrings.newTitle && target.select());
  }

  /** Elsewhere in the panel the key searches. */
  protected saveByEnter(event: Event): void {
    // The list of the box has it first.
    if (!event.defaultPrevented) {
      // Done even when nothing can be saved, so that the key has no further default effect in this
      // box.
      event.preventDefault();
      if (this.canSave) {
        this.saveSearch();
      }
    }
  }

  protected saveSearch(): void {
    const { errors, searchRequest } = this.searchRequestVM();
    // A listed search is saved under its own name, otherwise the typed text is the name. A cleared
    // box gives an empty name, which the check below reports.
    const name = this.pickedSearch?.Name ?? this.picked ?? '';
    // Goes out before the rows are checked and packed further down, so that they can be brought up
    // to date first.
    this.events.broadcast(SearchEvents.FieldedCriteriaRefresh);
    this.errors = [];
    if (!name.trim()) {
      this.errors.push(appStrings.nameEmptyWarning);
    } else if (name.trim() === appStrings.newTitle) {
      this.errors.push(Utilities.FormatString(appStrings.newNameWarning, appStrings.newTitle));
    }
    // Not an else branch: a missing name and a request without any kind of result are reported
    // together.
    if (!includesAnything(searchRequest)) {
      this.errors.push(appStrings.specifyEntity);
    }
    if (!areComplete(this.components) || !errors.isValidModel || this.errors.length) {
      return;
    }
    // Typing a new name over a loaded search keeps this id, so saving renames that search instead
    // of adding a second one. For a new or recent search it is undefined, and a new one is
    // created.
    const id = this.loadedId;
    // The search being saved is no namesake of itself, so saving it again under its own name asks
    // nothing.
    const namesake = this.savedSearchData.find(
      (search) => search.Id !== id && isSameName(search.Name, name),
    );
    if (namesake) {
      const question = Utilities.FormatString(appStrings.confirmReplaceSearch, namesake.Name);
      // With the user's consent the namesake's id is used, so its content is overwritten. The
      // search that was loaded before stays on the server as it was.
      askToDrop(this.dialogs, question).subscribe(
        (isAgreed) => isAgreed && this.createOrUpdateSearch(name, namesake.Id),
      );
    } else {
      this.createOrUpdateSearch(name, id);
    }
  }

  protected askToDelete(): void {
    // Needs a picked search, which canDelete tells. It is held here so that the answer to the
    // question still applies to the search it named, even if another is picked meanwhile.
    const search = this.pickedSearch!;
    const question = Utilities.FormatString(appStrings.confirmDeleteSearch, search.Name);
    askToDrop(this.dialogs, question).subscribe((isAgreed) => isAgreed && this.delete(search));
  }

  private delete({ Id, Name }: KeptSearch): void {
    this.change.run(this.searchService.deleteSavedSearch(Id!)).subscribe((answer) => {
      if (isTrue(answer)) {
        this.readSavedSearches();
        this.reset();
        // The panel starts a new request on this, and the recent searches delete their entry of
        // the same name.
        this.events.broadcast(SearchEvents.SearchRemoved, Name);
      }
    });
  }

  /** The id of the saved search that the panel holds. One of the recent searches stays what it is. */
  private get loadedId(): string | undefined {
    const { Id, SavedSearchType: type } = this.searchRequestVM().searchRequest;
    return type === SavedSearchType.UserDefined ? Id : undefined;
  }

  /**
   * Updates when there is an id and creates otherwise. Both answers are brought to one form: the
   * id of the saved search, or undefined when it failed.
   */
  private createOrUpdateSearch(name: string, savedId?: string): void {
    const searchRequestVM = this.searchRequestVM();
    const search = this.createPackage(name, savedId);
    const answer: Observable<string | undefined> = search.Id
      ? this.searchService
          .updateSavedSearch(search)
          .pipe(map((answer) => (isTrue(answer) ? search.Id : undefined)))
      : this.searchService.createSavedSearch(search).pipe(map((answer) => resultOf(answer)?.Id));
    let isSaved = false;
    // Cleared before the request goes out, so that edits made while it runs set the mark again and
    // aren't lost from view when the save succeeds.
    this.isChanged = false;
    // When the save fails or ends without an answer, the mark comes back and the user can try
    // again. After a success it stays as later edits left it.
    this.change
      .run(answer)
      .pipe(finalize(() => (this.isChanged ||= !isSaved)))
      .subscribe((id) => {
        isSaved = !!id;
        this.readSavedSearches();
        // By now the panel may hold another search.
        if (id && searchRequestVM === this.searchRequestVM()) {
          const { Name, Columns, SavedSearchType } = search;
          // The live request takes over the id and type, so the next save updates this search
          // instead of creating another. The other members are left alone, as the user may have
          // gone on editing them.
          Object.assign(searchRequestVM.searchRequest, { Id: id, Name, Columns, SavedSearchType });
          this.picked = id;
          this.includeColumn = false;
        }
      });
  }

  /**
   * The request is spread first, so the members listed after it win. A recent search thus becomes
   * a user-defined one, with a new date and the current rows. Without the tick for columns, those
   * stored earlier are replaced by null.
   */
  private createPackage(name: string, Id: string | undefined): SavedSearchPackage {
    const { searchRequest } = this.searchRequestVM();
    const search = new SavedSearchPackage({
      ...searchRequest,
      Id,
      Name: name,
      Category: '',
      Columns: this.includeColumn ? this.readColumns() : null,
      SavedSearchType: SavedSearchType.UserDefined,
      EntryDate: new Date(),
      FieldedCriteria: this.components.map(({ fieldedCriteria }) => fieldedCriteria),
    });
    // Set again from the request, so that these two hold its values whatever the constructor makes
    // of them.
    search.IncludeSubFolders = searchRequest.IncludeSubFolders;
    search.ContainerName = searchRequest.ContainerName;
    return search;
  }

  /**
   * Takes the first that exists: the request's own columns, those the user has stored, or the
   * default set as JSON text.
   */
  private readColumns(): unknown {
    return (
      this.searchRequestVM().searchRequest.Columns ??
      this.preferences.storedValue(userPreferences.searchColumns.key) ??
      JSON.stringify(createSavedColumns())
    );
  }

  private readSavedSearches(): void {
    this.searchService.getSavedSearches().subscribe((searches) => {
      // The empty guid stands for a new search. Its entry must be in the list for the box to show
      // it after a reset.
      this.savedSearchData = [
        { Id: emptyGuid, Name: appStrings.newTitle },
        ...searches.filter(({ SavedSearchType: type }) => type === SavedSearchType.UserDefined),
      ];
    });
  }

  private reset(): void {
    this.picked = emptyGuid;
    this.isChanged = this.includeColumn = false;
    this.errors = [];
  }
}

/**
 * Ignores case and outer spaces, so " Oak" and "oak" are the same name. A missing name counts as
 * empty.
 */
function isSameName(one = '', other = ''): boolean {
  return one.trim().toLowerCase() === other.trim().toLowerCase();
}
