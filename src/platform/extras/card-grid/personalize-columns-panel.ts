import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import type {
  OxSelectionListItem,
  OxSelectionListModel,
} from '@platform/components/selection-list/selection-list-model';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { filterByText } from '@platform/kit/list/list-navigation';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { panelCardGridStrings } from './panel-card-grid-strings';
import { arrangeItems, resetItems } from './personalized-items';

export interface OxPersonalizeColumnsPanelModel extends OxSlidingPanelModel {
  /** The list of the columns. The panel replaces its items. */
  selectionList?: OxSelectionListModel;
  /** Which columns are shown by default, in their order. */
  defaultItems?: OxSelectionListItem[];
  /** All columns as the user has them by now, whatever the search shows. The panel keeps them here. */
  allItems?: OxSelectionListItem[];
  oxOnCancel?: OxComponentEventHandler;
  oxOnSave?: OxComponentEventHandler;
  oxOnReset?: OxComponentEventHandler;
}

type PanelArgs = OxComponentEventArgs<OxPersonalizeColumnsPanelModel>;

const messageWidth = 400;

/**
 * Lets users choose the columns of a grid, and put them in order. It changes no grid: the items of its
 * list carry the choice, and its owner does the rest, closing it included.
 */
@Component({
  selector: 'ox-personalize-columns-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxBaseSlidingPanelComponent, OxSearchBox, OxSelectionList],
  templateUrl: './personalize-columns-panel.html',
  styleUrl: './personalize-columns-panel.scss',
})
export class OxPersonalizeColumnsPanel
  extends OxBasePanel<OxPersonalizeColumnsPanelModel>
  implements OnInit
{
  @Input() @ModelField() selectionList?: OxSelectionListModel;
  @Input() @ModelField() defaultItems?: OxSelectionListItem[];

  @Output() readonly oxOnClose = new EventEmitter<PanelArgs>();
  @Output() readonly oxOnCancel = new EventEmitter<PanelArgs>();
  @Output() readonly oxOnSave = new EventEmitter<PanelArgs>();
  @Output() readonly oxOnReset = new EventEmitter<PanelArgs>();

  protected readonly strings = panelCardGridStrings;
  /** Has a record of its own, so that the panel alone tells its owner of the close icon. */
  protected readonly frame: OxSlidingPanelModel = {
    title: panelCardGridStrings.personalizeColumns,
    buttons: [
      {
        id: 'btnSave',
        labelText: panelCardGridStrings.save,
        style: OxButtonStyle.Primary,
        oxOnClick: ({ event }) => this.save(event),
      },
      {
        id: 'btnCancel',
        labelText: panelCardGridStrings.cancel,
        style: OxButtonStyle.Secondary,
        oxOnClick: ({ event }) => this.oxEventHandler('oxOnCancel', event),
      },
    ],
  };
  protected readonly searchModel: OxSearchBoxModel = {
    debounceTime: 200,
    title: '',
    placeholder: panelCardGridStrings.search,
    onChange: () => this.search(),
  };
  /** Kept for a reset. */
  private itemsAtStart: OxSelectionListItem[] = [];
  private readonly messages = inject(OX_MESSAGE_PANEL_PORT);

  override getDefaultModel(): Partial<OxPersonalizeColumnsPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxPersonalizeColumnsPanel',
      configKey: 'ox-personalize-columns-panel',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    model.selectionList ??= {};
    model.onCancelHandler ??= () => this.oxEventHandler('oxOnCancel');
    model.allItems = arrangeItems(model.selectionList.items ?? []);
    this.itemsAtStart = [...model.allItems];
    this.search();
  }

  /** Shows the columns whose names contain the term. Only all of them can be put in order. */
  private search(): void {
    const { searchTerm } = this.searchModel;
    const { allItems = [] } = this.model;
    Object.assign(this.selectionList!, {
      // The list moves its items in place.
      items: searchTerm ? filterByText(allItems, searchTerm, ({ text = '' }) => text) : allItems,
      disableDrag: !!searchTerm,
    });
  }

  protected reset(event: Event): void {
    this.model.allItems = resetItems(this.itemsAtStart, this.defaultItems ?? []);
    this.search();
    this.oxEventHandler('oxOnReset', event);
  }

  private save(event: Event): void {
    if (this.model.allItems?.some(({ selected }) => selected)) {
      this.oxEventHandler('oxOnSave', event);
      return;
    }
    const { noColumnActiveError, ok } = panelCardGridStrings;
    const close = this.messages.open({
      status: OxMessageStatus.Error,
      message: noColumnActiveError,
      width: messageWidth,
      buttons: [{ id: 'btnOk', labelText: ok, oxOnClick: () => close() }],
    });
  }
}
