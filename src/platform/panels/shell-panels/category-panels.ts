/*
 * Renders three side panels that differ in little more than a heading and a source of data: each
 * shows categories of entries as selection lists. The shared template reads contents, which every
 * concrete panel maps to its own field of the model, and narrows the lists by searchText. That
 * text is the one piece of state that changes here; the search box writes it through the onChange
 * made in createSearch. A click travels back from a list to the application's oxOnListItemClick,
 * together with its category.
 */
import { ChangeDetectionStrategy, Component, Directive, ViewEncapsulation } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { IOxSelectionListMode } from '@platform/core/enums/control-enums';
import {
  shellAddPanelStrings,
  shellHistoryPanelStrings,
  shellSearchPanelStrings,
} from '@platform/core/strings/shell-panel-strings';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import type { OxShellFavoritesFolder } from '@platform/shell/application-menu/menu-panel-model';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import type { OxWidePanelModel } from '@platform/shell/side-bar/panel-models';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';
import { OxShellPanelListFilterPipe } from '../menu-panel/panel-list-filter';

type Category = Pick<OxShellFavoritesFolder, 'category' | 'items' | 'limit'>;

/** What an application lists in the panel. */
export interface OxCategoryListModel extends OxWidePanelModel {
  lists?: Category[];
  /**
   * Receives the category as the filter pipe yielded it, since the template passes its loop
   * variable and not an index into lists.
   */
  oxOnListItemClick?: (args: OxComponentEventArgs, category: Category) => void;
}

/**
 * One model type serves all three panels, but each reads just the field that its contents getter
 * names; filling another field leaves that panel empty.
 */
interface OxCategoryPanelModel extends OxBasePanelModel {
  searchModel?: OxCategoryListModel;
  addPanelModel?: OxCategoryListModel;
  historyModel?: OxCategoryListModel;
}

type SearchTexts = Pick<typeof shellSearchPanelStrings, 'searchTitle' | 'searchPlaceholder'>;

const searchDelay = 200;

const imports = [
  OxSearchBox,
  OxSelectionList,
  OxShellPanelContent,
  OxShellPanelFooter,
  OxShellPanelHeader,
  OxShellPanelListFilterPipe,
];
/**
 * The header shows the search box when the component's searchModel is set and otherwise the title,
 * so a panel needs one of the two. Lists are tracked by position: when filtering removes the first
 * category, its list element is reused for the next one.
 */
const template = `
  <div
    #oxComponentTopElement
    class="ox-component-top-element ox-shell-panel ox-shell-category-panel"
  >
    <ox-shell-panel-header>
      @if (searchModel) {
        <ox-search-box [model]="searchModel" />
      } @else {
        <h1 class="ox-shell-panel-title">{{ title }}</h1>
      }
    </ox-shell-panel-header>
    <ox-shell-panel-content>
      @for (list of contents?.lists | oxShellPanelListFilter: searchText; track $index) {
        <ox-selection-list
          [items]="list.items"
          [mode]="panelMode"
          [header]="list.category"
          [limit]="list.limit"
          (oxOnListItemClick)="contents?.oxOnListItemClick?.($event, list)"
        />
      }
    </ox-shell-panel-content>
    <ox-shell-panel-footer />
  </div>
`;

/** Entries to choose from, under the headings that an application gives. */
@Directive()
abstract class OxCategoryPanel extends OxBasePanel<OxCategoryPanelModel> {
  protected readonly panelMode = IOxSelectionListMode.Panel;
  protected readonly title?: string;
  /**
   * Settings of the search box itself, not to be confused with model.searchModel, which holds the
   * lists of the search panel.
   */
  protected readonly searchModel?: OxSearchBoxModel;
  protected searchText = '';

  protected abstract get contents(): OxCategoryListModel | undefined;

  /**
   * Called while the fields of a subclass are being initialised, so it uses just its argument;
   * searchText is touched later, when the box reports a change.
   */
  protected createSearch({ searchTitle, searchPlaceholder }: SearchTexts): OxSearchBoxModel {
    return {
      title: searchTitle,
      placeholder: searchPlaceholder,
      debounceTime: searchDelay,
      // The arrow function keeps this pointing to the panel, however the search box calls it.
      onChange: (text) => (this.searchText = text),
    };
  }
}

@Component({
  selector: 'ox-shell-search-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports,
  template,
})
export class OxShellSearchPanel extends OxCategoryPanel {
  protected override readonly searchModel = this.createSearch(shellSearchPanelStrings);

  override getDefaultModel(): Partial<OxCategoryPanelModel> {
    const configKey = 'ox-shell-search-panel';
    return { ...super.getDefaultModel(), objectName: 'OxShellSearchPanel', configKey };
  }

  protected get contents(): OxCategoryListModel | undefined {
    return this.model.searchModel;
  }
}

@Component({
  selector: 'ox-shell-add-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports,
  template,
})
export class OxShellAddPanel extends OxCategoryPanel {
  protected override readonly searchModel = this.createSearch(shellAddPanelStrings);

  override getDefaultModel(): Partial<OxCategoryPanelModel> {
    const configKey = 'ox-shell-add-panel';
    return { ...super.getDefaultModel(), objectName: 'OxShellAddPanel', configKey };
  }

  protected get contents(): OxCategoryListModel | undefined {
    return this.model.addPanelModel;
  }
}

@Component({
  selector: 'ox-shell-history-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports,
  template,
})
export class OxShellHistoryPanel extends OxCategoryPanel {
  /**
   * No searchModel is set here, so the header shows this title and searchText keeps its initial
   * value, as nothing writes to it.
   */
  protected override readonly title = shellHistoryPanelStrings.historyTitle;

  override getDefaultModel(): Partial<OxCategoryPanelModel> {
    const configKey = 'ox-shell-history-panel';
    return { ...super.getDefaultModel(), objectName: 'OxShellHistoryPanel', configKey };
  }

  protected get contents(): OxCategoryListModel | undefined {
    return this.model.historyModel;
  }
}
