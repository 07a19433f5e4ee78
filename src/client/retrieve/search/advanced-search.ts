/*
 * Lets the user narrow a search by kind of item, content type, place and rows of field criteria.
 * The request itself belongs to the view model that the parent passes in; controls write to it
 * directly and then broadcast that it has changed. Other parts of the panel reach this one through
 * events, all subscribed to in the constructor. A kept search takes the opposite way: it is
 * emitted to the parent, whose request this component then reads back through its input. Answers
 * from the server may arrive after the user has moved on, so they are applied to the request as it
 * is by then.
 */
import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import { OxPanelCard } from '@platform/cards/panel-card';
import type { OxPanelCardModel } from '@platform/cards/panel-card-model';
import { OxPanelCardBody } from '@platform/cards/panel-card-templates';
import { OxButton } from '@platform/components/button/button';
import { OxCard } from '@platform/components/card/card';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxBackgroundColor } from '@platform/core/background-color';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { emptyGuid } from '@platform/core/utils/guid';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { OxShellService } from '@platform/shell/shell-service';
import { SearchEvents } from '@client/data/client-events';
import type { QuickSearchOptions } from '@client/data/constants/user-preferences';
import { getItemById } from '@client/data/conversions/record-lists';
import { ContainerType } from '@client/data/enums/client-enums';
import { VyrEventService } from '@client/data/event-service';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import { FolderService } from '@client/data/proxies/folder-service';
import type { FolderWithPath } from '@client/data/proxies/folder-service';
import { InboxSvc } from '@client/data/proxies/inbox-svc';
import { SearchService } from '@client/data/proxies/search-service';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { SlimInbox } from '@client/data/records/shared-records';
import { resultOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { ErrorLines } from '@client/shell/controls/error-lines';
import { FolderFilter } from '@client/shell/folder-filter/folder-filter';
import type { FolderFilterData } from '@client/shell/folder-filter/folder-filter';
import type { FolderFilterNode } from '@client/shell/folder-filter/folder-filter-node';
import { appStrings } from '@client/strings/app-strings';
import { FieldedCriteria } from './criteria/fielded-criteria';
import { FieldedCriteriaViewModel } from './criteria/fielded-criteria-view-model';
import type { KeptSearch, SearchRequestViewModel } from './search-request-view-model';

/** The part of the search panel that narrows a search beyond its text. */
@Component({
  selector: 'app-advanced-search',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    AppComboBox,
    ErrorLines,
    FieldedCriteria,
    OxButton,
    OxCard,
    OxCheckBox,
    OxFocusKeeper,
    OxPanelCard,
    OxPanelCardBody,
    OxTextBox,
  ],
  templateUrl: './advanced-search.html',
  styleUrl: './advanced-search.scss',
})
export class AdvancedSearch implements OnInit {
  /**
   * Has no value until the parent's binding is set, and reading it earlier throws. The constructor
   * therefore reads it inside event handlers alone; ngOnInit is the first place that may read it
   * directly.
   */
  readonly searchRequestVM = input.required<SearchRequestViewModel>();

  /** A kept search whose members the request is to have; without any it is a new one. */
  readonly updatedSearchRequestVM = output<KeptSearch>();

  protected readonly strings = appStrings;
  protected readonly OxBackgroundColor = OxBackgroundColor;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly advancedSearchModel: OxPanelCardModel = {
    title: oxStrKey(appStrings.$id, 'advanced'),
    animate: true,
    lazyLoadContent: false,
    keepItemContent: true,
    expanded: true,
  };
  /**
   * The constant assertion keeps the member names as literal types, so setEntityType accepts these
   * four flags of the request and no other string.
   */
  protected readonly entityTypes = [
    { id: 'advSearch-folder', text: 'folders', member: 'IncludeFolders' },
    { id: 'advSearch-inboxes', text: 'inboxes', member: 'IncludeInboxes' },
    { id: 'advSearch-documents', text: 'documents', member: 'IncludeDocuments' },
    { id: 'advSearch-packages', text: 'packages', member: 'IncludePackages' },
  ] as const;
  /**
   * Replaced as a whole through setComponents, not changed in place, so that listeners hear of
   * each added or removed row.
   */
  protected components: FieldedCriteriaViewModel[] = [];
  /** The fields that rows offer. */
  protected fields: readonly DatabaseField[] = [];
  protected contentTypes: readonly SlimInbox[] = [];
  protected readonly contentTypeModel: OxComboBoxModel = { keepsUnknownText: true };
  protected showTypeFilter = false;
  protected showContentType = false;
  protected showFolderFilter = false;
  /** The content types that the user may see. */
  private knownTypes: readonly SlimInbox[] = [];
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly contentTypeService = inject(ContentTypeService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly events = inject(VyrEventService);
  private readonly folderService = inject(FolderService);
  private readonly inboxSvc = inject(InboxSvc);
  private readonly searchService = inject(SearchService);
  private readonly shell = inject(OxShellService);
  /**
   * Each kind of question has its own object, so that isBusy here tells about the name of the
   * container and not about content types or fields.
   */
  private readonly containerQuestion = new ServerQuestion();
  private readonly contentTypeQuestion = new ServerQuestion();
  private readonly fieldsQuestion = new ServerQuestion();

  constructor() {
    // takeUntilDestroyed without an argument needs the injection context, so this helper works
    // during construction and would throw if it were called later.
    const on = <T>(event: string, react: (payload: T) => void) =>
      this.events.on<T>(event).pipe(takeUntilDestroyed()).subscribe(react);
    on(SearchEvents.Clear, () => this.clearFilter());
    on<KeptSearch>(SearchEvents.SearchChanged, (search) => this.loadSavedSearch(search));
    // Unlike a saved search, a recent one with field criteria also starts the search. The loading
    // comes first, so that its rows are in place when the search is asked for.
    on<KeptSearch>(SearchEvents.RecentSearchChanged, (search) => {
      this.loadSavedSearch(search);
      if (search.FieldedCriteria?.length) {
        this.events.broadcast(SearchEvents.Search);
      }
    });
    on(SearchEvents.SearchRemoved, () => this.clearFilter());
    on<QuickSearchOptions>(SearchEvents.UpdateSearchUserPref, (preferences) =>
      this.searchRequestVM().includePreferredKinds(preferences),
    );
    // The payload is the index of the row at the time of the event, not an id.
    on<number>(SearchEvents.FieldedCriteriaRemoved, (place) => this.removeFieldedCriteria(place));
    on<FolderFilterNode | undefined>(SearchEvents.FolderFilterChange, (node) =>
      this.onFolderFilterChange(node),
    );
    // Here and not in the rows, which may not be drawn yet.
    on(SearchEvents.FieldedCriteriaRefresh, () => {
      this.components.forEach((criteria) => criteria.setFieldValue());
      // The search is checked next, and what stops it may be out of sight.
      setTimeout(() => this.showFirstError());
    });
  }

  ngOnInit(): void {
    this.contentTypeQuestion
      .ask(this.contentTypeService.getContentTypesSlim())
      .subscribe((contentTypes) => {
        this.knownTypes = contentTypes ?? [];
        // A kept search may have been loaded before the types came, so its type is checked again
        // now that they are known.
        this.offerContentTypes(this.searchRequestVM().searchRequest);
      });
  }

  /** What stands for the place to look in. That of a kept search is asked for, and may be gone. */
  protected get containerName(): string {
    const { ContainerName, FolderId, InboxId } = this.searchRequestVM().searchRequest;
    // A known name is shown as it is, and no place at all gives an empty text. An id without a
    // name means that the name is still being fetched, or that it couldn't be found.
    if (ContainerName || !(FolderId || InboxId)) {
      return ContainerName ?? '';
    }
    return this.containerQuestion.isBusy ? appStrings.loadText : appStrings.notAvailable;
  }

  protected setEntityType(
    member: (typeof this.entityTypes)[number]['member'],
    isIncluded: boolean,
  ): void {
    const searchRequestVM = this.searchRequestVM();
    // The request is changed in place, so nothing tells the rest of the panel by itself. The model
    // is validated before the broadcast, so that listeners find its checks up to date.
    searchRequestVM.searchRequest[member] = isIncluded;
    searchRequestVM.validateModel();
    this.events.broadcast(SearchEvents.SearchRequestChanged);
  }

  protected onContentTypeChange(id: unknown): void {
    const contentType = this.contentTypes.find(({ Id }) => Id === id);
    const searchRequestVM = this.searchRequestVM();
    const { searchRequest } = searchRequestVM;
    searchRequest.ContentTypeId = contentType?.Id;
    searchRequest.ContentTypeTitle = contentType?.Name;
    // Text that matches no type arrives here as an id that isn't found: the request loses its type
    // and the model is marked, so the two cases can be told apart. An emptied box also clears the
    // type but isn't an error.
    searchRequestVM.isContentTypeUnknown = !!id && !contentType;
    searchRequestVM.validateModel();
    this.events.broadcast(SearchEvents.SearchRequestChanged);
  }

  protected typeFilter(): void {
    this.showTypeFilter = true;
    this.moveFocus('advSearch-folder');
  }

  protected contentType(): void {
    this.showContentType = true;
    this.moveFocus('advSearch-contentType');
  }

  protected folderFilter(): void {
    this.showFolderFilter = true;
    this.moveFocus('advSearch-lookContainer');
    // The panel opens after the focus has moved to the control that has just appeared, since the
    // button that was pressed is gone.
    this.lookInFoldersAndInboxes();
  }

  protected lookInFoldersAndInboxes(): void {
    // The choice doesn't come back from the panel call. It arrives as this event, which the
    // constructor passes on to onFolderFilterChange.
    const data: FolderFilterData = { event: SearchEvents.FolderFilterChange };
    const { ok, clear, cancel } = appStrings;
    this.shell.pushSlidePanel(
      FolderFilter,
      new SlidePanelModel({
        title: oxStrKey(appStrings.$id, 'folderFilter'),
        buttons: [
          { id: 'ok', labelText: ok },
          { id: 'clear', labelText: clear },
          { id: 'cancel', labelText: cancel },
        ],
        data,
      }),
    );
  }

  protected setIncludeSubFolders(isIncluded: boolean): void {
    this.searchRequestVM().searchRequest.IncludeSubFolders = isIncluded;
    this.events.broadcast(SearchEvents.SearchRequestChanged);
  }

  protected cancelFolderFilter(): void {
    // Hiding the control alone would leave the folder or inbox in the request, and the search
    // would still be limited to it.
    this.setContainer(undefined);
    this.showFolderFilter = false;
    this.moveFocus('advSearch-folderFilter');
  }

  /** Adds a row. */
  protected searchFields(): void {
    this.loadFields();
    // The new row goes to the end, so the places of the rows before it stay the same.
    this.setComponents([...this.components, new FieldedCriteriaViewModel()]);
  }

  private removeFieldedCriteria(place: number): void {
    // Rows behind the removed one move up: removing place 1 of three leaves the old places 0 and 2
    // as 0 and 1. A place that no row has leaves the content unchanged.
    this.setComponents(this.components.filter((_, index) => index !== place));
    if (!this.components.length) {
      this.moveFocus('advSearch-searchFields');
    }
  }

  /** Leads the keyboard on from a button that goes away, or off, when it is pressed. */
  private moveFocus(controlId: string): void {
    // The target may depend on a flag that was set just before, so it has to be rendered first;
    // otherwise the query would find nothing and the focus would be lost.
    this.changeDetector.detectChanges();
    this.element.querySelector<HTMLElement>(`#${controlId} :is(input, button)`)?.focus();
  }

  private showFirstError(): void {
    // Matches the first error list in document order that holds a message; empty ones have no
    // paragraph and are passed over.
    const error = this.element.querySelector('app-error-lines:has(p)');
    if (error) {
      this.advancedSearchModel.expanded = true;
      // The card must be drawn open before the scrolling, as the error has no place to scroll to
      // while it is folded away.
      this.changeDetector.detectChanges();
      error.scrollIntoView({ block: 'nearest' });
    }
  }

  private onFolderFilterChange(node: FolderFilterNode | undefined): void {
    this.setContainer(node);
    // Subfolders have a meaning for a folder alone, so choosing an inbox or clearing the choice
    // switches them off.
    if (node?.type !== ContainerType.Folder) {
      this.searchRequestVM().searchRequest.IncludeSubFolders = false;
    }
  }

  /** Searches in a folder or an inbox, or everywhere. */
  private setContainer(node: FolderFilterNode | undefined): void {
    const { searchRequest } = this.searchRequestVM();
    searchRequest.ContainerName = node?.text;
    // At most one of the two ids is set. Choosing an inbox clears the folder of an earlier choice,
    // and no node clears both, which means everywhere.
    searchRequest.FolderId = node?.type === ContainerType.Folder ? node.id : undefined;
    searchRequest.InboxId = node?.type === ContainerType.Inbox ? node.id : undefined;
    this.events.broadcast(SearchEvents.SearchRequestChanged);
  }

  /** Offers the fields that are known at once, and those that the server knows by now when they come. */
  private loadFields(): void {
    // Used for both answers, so the later one replaces the list of the earlier. An answer without
    // fields empties the list and doesn't keep the old one.
    const show = (fields: typeof this.fields | null | undefined) => (this.fields = fields ?? []);
    this.searchService.getFields().subscribe(show);
    this.fieldsQuestion.ask(this.searchService.getFields(true)).subscribe(show);
  }

  private setComponents(components: FieldedCriteriaViewModel[]): void {
    // The field is set before the broadcast, and listeners get the very same array, not a copy.
    this.components = components;
    this.events.broadcast(SearchEvents.FieldedCriteriaChanged, {
      comp: components,
      disable: false,
    });
  }

  private loadSavedSearch(search: KeptSearch): void {
    // Clearing first matters for a search without criteria, as the rows of the one before would
    // otherwise stay.
    this.clearFilter();
    // The empty id stands for no kept search: the parent gets an object without members, and the
    // filters stay cleared.
    if (search.Id === emptyGuid) {
      this.updatedSearchRequestVM.emit({});
      return;
    }
    // An empty id is truthy as a string, so it would count as a chosen type or place below. Turned
    // into undefined, it counts as none.
    const idOf = (id?: string) => (id === emptyGuid ? undefined : id);
    const request = {
      ...search,
      ContentTypeId: idOf(search.ContentTypeId),
      FolderId: idOf(search.FolderId),
      InboxId: idOf(search.InboxId),
    };
    const { IncludeDocuments, IncludeFolders, IncludeInboxes, IncludePackages } = request;
    // The kinds are shown as soon as one of the four isn't included, so that the user sees the
    // limit. With all four on, the section stays closed; a missing flag counts as off.
    this.showTypeFilter = ![
      IncludeDocuments,
      IncludeFolders,
      IncludeInboxes,
      IncludePackages,
    ].every(Boolean);
    this.showContentType = !!request.ContentTypeId;
    this.showFolderFilter = !!(request.FolderId || request.InboxId);
    this.advancedSearchModel.expanded = true;
    // Emitted before the name is asked for, because the answer is compared with the request that
    // the parent holds by then.
    this.updatedSearchRequestVM.emit(request);
    this.offerContentTypes(request);
    this.loadContainerName(request);
    if (search.FieldedCriteria?.length) {
      this.loadFields();
      this.setComponents(
        search.FieldedCriteria.map((saved) => new FieldedCriteriaViewModel(saved)),
      );
    }
  }

  /** The type of a kept search is among them, also when it is gone or hidden from the user. */
  private offerContentTypes({ ContentTypeId: Id }: KeptSearch): void {
    const { knownTypes } = this;
    const { notAvailable: Name } = appStrings;
    const isListed = !Id || knownTypes.some((contentType) => contentType.Id === Id);
    // With known types A and B, a search for B gets the list as it is, while one for C gets C,
    // named as not available, followed by A and B. Without this the box would have no entry for
    // the id that the request still has.
    this.contentTypes = isListed ? knownTypes : [new SlimInbox({ Id, Name }), ...knownTypes];
  }

  /** A kept search has only the id of its folder or inbox. */
  private loadContainerName({ FolderId, InboxId }: KeptSearch): void {
    // The folder goes first if both are given, and the check in the answer below uses the same
    // order, so the two ids can be compared.
    const id = FolderId ?? InboxId;
    if (!id) {
      return;
    }
    const folders = {
      FolderIds: [FolderId],
      IncludePaths: true,
      SuppressSecurityExceptions: true,
    };
    // A folder is asked for by its id, whereas for an inbox the whole list is fetched and searched
    // for the id.
    const containers: Observable<readonly FolderWithPath[]> = FolderId
      ? this.folderService.getFoldersWithPath(folders)
      : this.inboxSvc.getAllInboxes();
    this.containerQuestion.ask(containers).subscribe((answer) => {
      const { searchRequest } = this.searchRequestVM();
      // The user may look elsewhere by now.
      if (id === (searchRequest.FolderId ?? searchRequest.InboxId)) {
        // If the container isn't found, the name becomes undefined, and containerName then shows
        // that it is not available. The id stays in the request.
        searchRequest.ContainerName = getItemById(resultOf(answer) ?? [], id)?.Name;
      }
    });
  }

  /**
   * Resets what this component shows, not the request itself, whose members are left to its owner.
   */
  private clearFilter(): void {
    this.setComponents([]);
    this.contentTypes = this.knownTypes;
    this.showTypeFilter = this.showContentType = this.showFolderFilter = false;
  }
}
