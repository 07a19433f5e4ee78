/*
 * Lists the favourites of one action menu, narrows them by a search term and passes the chosen one
 * on through an output. The input model is shared with the menu's view model: it brings the
 * entries, the selection and the preference key, and a removal is written back to it. What is on
 * show is a separate list, computed anew from the model on each search or removal. Removals are
 * handed to ActionFavourites, which only notes them; the surrounding AppContextMenu triggers the
 * sending.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ViewEncapsulation,
  inject,
  input,
  output,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { filterByText } from '@platform/kit/list/list-navigation';
import { OxMenuStar } from '@platform/panels/menu-panel/menu-star';
import { multiLevelMenuStrings } from '@platform/panels/multi-level-menu/multi-level-menu-strings';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type { FavoritesInputModel } from '@client/data/context-menu-view-model';
import {
  ApprovalRequestsActionId,
  RetrieveActionId,
  WorkflowActionId,
} from '@client/data/enums/action-enums';
import { Notices } from '@client/data/notices';
import { appStrings } from '@client/strings/app-strings';
import { ActionFavourites } from './action-favourites';

/** The actions that need no selection. */
const columnChoosers: readonly (string | undefined)[] = [
  RetrieveActionId.ColumnChooser,
  WorkflowActionId.ColumnChooser,
  ApprovalRequestsActionId.ColumnChooser,
];

/** The user's favourites of an action menu, with a search. A press on a star takes one off the list. */
@Component({
  selector: 'app-menu-favorite',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxFocusKeeper, OxMenuStar, OxSearchBox],
  templateUrl: './app-menu-favorite.html',
  // Its rows look like those of the whole menu.
  styleUrl: '../../../platform/panels/multi-level-menu/multi-level-menu.scss',
})
export class AppMenuFavorite implements OnInit {
  readonly favsInputModel = input.required<FavoritesInputModel>();
  /** Tells which action the user wants. */
  readonly choose = output<OxMenuItem>();

  protected readonly strings = appStrings;
  protected readonly menuStrings = multiLevelMenuStrings;
  protected readonly searchModel: OxSearchBoxModel = {
    title: '',
    placeholder: appStrings.search,
    searchValue: '',
    // On a phone the keyboard would cover the list.
    autoFocus: !inject(OxFeatureDetectionService).browserIsMobile(),
    debounceTime: 300,
    onChange: (term) => this.filter(term),
  };
  protected shown: OxMenuItem[] = [];
  private readonly favourites = inject(ActionFavourites);
  private readonly notices = inject(Notices);

  /**
   * The first list is built here and not in the constructor, because a required input throws when
   * it is read before it has been set.
   */
  ngOnInit(): void {
    this.filter('');
  }

  protected run(item: OxMenuItem): void {
    const { data } = this.favsInputModel();
    // Only an empty array counts as a missing selection. With data of [] most actions ask the user
    // to select something, while data that isn't an array lets them through.
    const lacksSelection = Array.isArray(data) && !data.length;
    if (lacksSelection && !columnChoosers.includes(item.id)) {
      this.notices.askToSelect();
    } else {
      this.choose.emit(item);
    }
  }

  protected remove(item: OxMenuItem): void {
    const favsInputModel = this.favsInputModel();
    // The mark is taken off the entry first, since both the filter below and keep go by it. Of
    // three favourites, two stay in the model and are stored.
    item.favorite = false;
    favsInputModel.menuItems = favsInputModel.menuItems.filter(({ favorite }) => favorite);
    this.favourites.keep(favsInputModel.userPrefKey, favsInputModel.menuItems);
    // The search is emptied together with the list's filter, so that the box doesn't show a term
    // while all remaining favourites are listed.
    this.searchModel.searchTerm = '';
    this.filter('');
  }

  private filter(term: string): void {
    // An entry without a caption is searched as an empty text.
    this.shown = filterByText(this.favsInputModel().menuItems, term, ({ caption = '' }) => caption);
  }
}
