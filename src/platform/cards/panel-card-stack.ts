/*
 * Shows several cards behind tabs inside one outer panel card, whose folding drives the whole
 * stack. A tab, a focus request or setActivePanel sets model.currentIndex; setCurrentPanel then
 * marks the tab, opens the card's content while the stack is unfolded, and reports a changed
 * index. Unfolding runs through outerCard.expand, whose state change comes back to
 * followOuterCard. The tabs run parallel to panels by index, so they must be rebuilt after cards
 * are added or removed. Opened cards stay alive when another one is chosen; folding, removal and
 * destruction drop them.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  QueryList,
  ViewChild,
  ViewChildren,
  ViewEncapsulation,
} from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { FocusRequest } from '@platform/components/base/component-focus';
import { ModelField } from '@platform/components/base/model-field';
import { OxTemplateOutlet } from '@platform/components/factories/template-outlet';
import { OxComponentKind } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import type {
  OxTabSelectArgs,
  OxTabStripItem,
  OxTabStripModel,
} from '@platform/views/tab-strip/tab-strip-model';
import { OxFactoryControlComponent } from './factory-control';
import type { OxFactoryControlModel } from './factory-control';
import { OxPanelCard } from './panel-card';
import type { OxPanelCardModel } from './panel-card-model';
import type {
  OxPanelCardStackModel,
  OxStackIndexArgs,
  OxStackPanelItem,
  OxStackStateArgs,
  OxStackedComponent,
} from './panel-card-stack-model';
import {
  OxPanelCardBodyDirective,
  OxPanelCardExpandedHeaderDirective,
  OxPanelCardHeaderDirective,
} from './panel-card-templates';

/** As high as the header of a card. */
const tabHeight = 48;

/**
 * Several cards in the place of one, each behind a tab. A card's content is created when the card is
 * shown first, and goes when the stack is folded.
 */
@Component({
  selector: 'ox-panel-card-stack',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    OxFactoryControlComponent,
    OxPanelCard,
    OxPanelCardBodyDirective,
    OxPanelCardExpandedHeaderDirective,
    OxPanelCardHeaderDirective,
    OxTabStrip,
    OxTemplateOutlet,
  ],
  templateUrl: './panel-card-stack.html',
  styleUrl: './panel-card-stack.scss',
})
export class OxPanelCardStack
  extends OxBindableComponent<OxPanelCardStackModel>
  implements OnInit, OnDestroy
{
  @Input() @ModelField() panels?: OxStackPanelItem[] | null;
  @Input() @ModelField() hideTitle?: boolean;

  /** Tells that the stack was folded or unfolded. */
  @Output() readonly oxOnStateChanged = new EventEmitter<OxStackStateArgs>();
  @Output() readonly oxOnCurrentIndexChanged = new EventEmitter<OxStackIndexArgs>();

  @ViewChild(OxPanelCard) private readonly outerCard!: OxPanelCard;
  @ViewChild(OxTabStrip) private readonly tabStrip?: OxTabStrip;
  @ViewChildren('content') private readonly contents!: QueryList<ElementRef<HTMLElement>>;

  protected readonly cardModel: OxPanelCardModel = {
    animate: true,
    title: '',
    classes: ['ox-stack-container-panel'],
    oxOnStateChange: () => this.followOuterCard(),
  };
  protected readonly foldedTabs = this.describeTabs('ox-stack-tab-collapsed');
  protected readonly unfoldedTabs = this.describeTabs('ox-stack-tab-expanded');
  protected tabs: OxTabStripItem[] = [];
  /**
   * The index last told to listeners; -1 stands for no card, so an empty stack reports nothing at
   * the start.
   */
  private reportedIndex = -1;

  override getDefaultModel(): Partial<OxPanelCardStackModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxPanelCardStack',
      configKey: 'ox-panel-card-stack',
      componentType: OxComponentKind.Container,
      panels: [],
      currentIndex: -1,
      expanded: true,
      hideTitle: false,
    };
  }

  get cards(): OxStackPanelItem[] {
    return this.panels ?? [];
  }

  get currentIndex(): number {
    return this.model.currentIndex ?? -1;
  }

  get currentPanel(): OxStackPanelItem | undefined {
    return this.cards[this.currentIndex];
  }

  get displayPanel(): OxStackPanelItem | undefined {
    return this.currentPanel;
  }

  get isExpanded(): boolean {
    return !!this.model.expanded;
  }

  /** Long titles leave the tabs less room. */
  protected get titleClass(): string {
    const { length } = this.getString(this.model.title);
    // Up to 12 characters give ox-has-title alone, 13 to 20 add stack-title-md, and from 21 on
    // stack-title-lg is added. An empty title gives no class at all.
    const size = length > 20 ? ' stack-title-lg' : length > 12 ? ' stack-title-md' : '';
    return length ? `ox-has-title${size}` : '';
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    this.runSoon(() => {
      if (!this.cards.length) {
        this.foldForGood();
      } else if (this.isExpanded || this.cardModel.expanded) {
        // expand is called even if the outer card is open already: its state change is what makes
        // followOuterCard open the current card.
        this.outerCard.expand(true);
      }
    });
  }

  override ngOnDestroy(): void {
    // The cards can outlive the stack. Left marked as opened, they would be taken by another stack
    // for cards whose content exists, and setCurrentPanel would not open them.
    this.cards.forEach(dropContent);
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'title' || key === 'hideTitle' || key === 'fullScreen') {
      Object.assign(this.cardModel, { [key]: current });
    } else if (key === 'panels') {
      this.refreshOnPanelsChange();
      if (this.cardModel.expanded) {
        this.setCurrentPanel();
      }
    }
  }

  // Cards

  addPanelItem(card: OxStackPanelItem): void {
    // A list that is null or missing is created first, as the cards getter would hand out a
    // passing empty array and the new card would be lost.
    (this.panels ??= []).push(card);
    this.refreshOnPanelsChange();
  }

  removePanelItemById(id: string): void {
    const { cards, currentIndex, model } = this;
    const index = cards.findIndex((card) => card.id === id);
    if (index < 0) {
      return;
    }
    cards.splice(index, 1).forEach(dropContent);
    // A card before the current one moves it down a place: with index 2 current, removing card 0
    // leaves the same card at 1. When the current card itself goes, the search starts at its old
    // place, where the next card now stands.
    if (index < currentIndex) {
      model.currentIndex = currentIndex - 1;
    } else if (index === currentIndex) {
      model.currentIndex = this.findShownCard(index);
    }
    this.refreshOnPanelsChange();
    if (!cards.length) {
      this.foldForGood();
    }
    // Also runs for an emptied stack: the index is -1 then, so nothing is opened, but listeners
    // learn that no card is current any more.
    this.setCurrentPanel();
  }

  /** Makes a card the current one; a folded stack stays folded. */
  setActivePanel(id: string): void {
    const index = this.cards.findIndex((card) => card.id === id);
    if (index >= 0 && index !== this.currentIndex) {
      this.model.currentIndex = index;
      this.setCurrentPanel();
    }
  }

  /** Shows the card that a request for the focus names, unless its tab is hidden. */
  override onSetFocusEvent(request: FocusRequest | undefined): void {
    const name = request?.id;
    const index = name ? this.cards.findIndex((card) => card.name === name) : -1;
    if (index >= 0 && !this.tabs[index].hidden) {
      this.showCard(index);
      this.focusTab();
    }
  }

  /** Brings tabs and current card in line with the cards. */
  private refreshOnPanelsChange(): void {
    const { cards, cardModel, model } = this;
    // Keeps the choice while the index still points at a card, and otherwise takes the first card
    // with a tab. This must be settled before the tabs are built, since they are marked by it.
    if (!this.currentPanel) {
      model.currentIndex = this.findShownCard(0);
    }
    // isItemHidden is asked here, so a changed answer shows in the tabs only after the next
    // rebuild. The place travels in userData for describeTabs to read back.
    this.tabs = cards.map((card, index) => ({
      id: card.id,
      title: card.title,
      hidden: isHidden(card),
      selected: index === model.currentIndex,
      userData: { index },
    }));
    if (cards.length) {
      cardModel.disableExpandCollapse = false;
    }
  }

  /** The place of the next card with a tab from the given one on, else of the last before it. */
  private findShownCard(index: number): number {
    const isShown = (card: OxStackPanelItem) => !isHidden(card);
    // With four cards of which 2 and 3 are hidden, a search from 2 finds nothing following and
    // falls back to 1. If all are hidden, or there are none, the result is -1.
    const following = this.cards.findIndex((card, place) => place >= index && isShown(card));
    return following < 0 ? this.cards.findLastIndex(isShown) : following;
  }

  /** Opens the current card, while the stack is unfolded, and tells when it is another one. */
  private setCurrentPanel(): void {
    const { cardModel, currentIndex, currentPanel, reportedIndex } = this;
    this.tabs.forEach((tab, index) => (tab.selected = index === currentIndex));
    if (currentPanel?.opened) {
      // Content that is there already is kept as it is and only fitted to its room once drawn.
      this.runSoon(() => this.findCardOf(this.currentIndex)?.handleAutoFill());
    } else if (currentPanel && cardModel.expanded) {
      this.open(currentPanel);
    }
    // Places are compared, not cards, so a current card that only moved is reported too. The new
    // index is stored before the event, so a listener that changes the card again starts from the
    // right one.
    if (currentIndex !== reportedIndex) {
      this.reportedIndex = currentIndex;
      this.oxEventHandler('oxOnCurrentIndexChanged', {
        currentIndex,
        previousIndex: reportedIndex,
      });
    }
  }

  private open(card: OxStackPanelItem): void {
    const { stackedComponent } = card;
    const onComponentCreated = () =>
      this.runSoon(() => this.notifyExpandCollapse(true, this.currentIndex));
    card.opened = true;
    card.isFactory = 'controlTypeId' in stackedComponent;
    if (card.isFactory) {
      const description = stackedComponent as OxFactoryControlModel;
      const controlModel = this.prepareModel(card, description.controlModel);
      // The description itself becomes the factory model and keeps the prepared control model, so
      // the next opening starts from the same object unless getItemModel supplies another.
      card.factoryModel = Object.assign(description, { controlModel, onComponentCreated });
    } else {
      const { component, componentModel } = stackedComponent as OxStackedComponent;
      const model = this.prepareModel(card, componentModel);
      card.templateModel = {
        component: () => component,
        componentModel: () => model,
        onComponentCreated,
      };
    }
  }

  private prepareModel(card: OxStackPanelItem, described: object = {}): object {
    // A model made by the card wins over the described one. The stacked flag makes a panel card
    // hide its own title and arrow and refuse folding by itself.
    const model = card.getItemModel?.(card.id) ?? described;
    Object.assign(model, { stacked: true, fullScreen: this.model.fullScreen });
    this.oxComponentShared.addModelClass(model, 'ox-in-stack');
    return model;
  }

  /** Tells the panel card inside a card's content whether it is open. */
  private notifyExpandCollapse(expanded: boolean, index: number): void {
    const panelCard = this.findCardOf(index);
    if (!panelCard) {
      return;
    }
    const { model } = panelCard;
    const isEmpty = !model.expandedHeaderTemplate && !model.actionData?.length;
    // The header is hidden only if all three hold: the card opens, it has neither an expanded
    // header nor actions, and the stack asks for it. Folding sets the value back to false.
    model.hidePanelHeader = expanded && isEmpty && !!this.model.hideEmptyPanelCardHeaders;
    this.oxComponentShared.addModelClass(model, 'ox-in-stack');
    // expand would do nothing here, since a stacked card has its folding disabled.
    panelCard.notifyExpanded(expanded);
  }

  private findCardOf(index: number): OxPanelCard | undefined {
    const id = `ox-stacked-panel-item-${index}`;
    const content = this.contents.find(({ nativeElement }) => nativeElement.id === id);
    return (
      content &&
      (this.oxComponentShared.oxObjectManagerSvc.findChildComponent(
        content.nativeElement,
        'ox-panel-card',
      ) as OxPanelCard | undefined)
    );
  }

  // Folding

  private followOuterCard(): void {
    const expanded = !!this.cardModel.expanded;
    this.model.expanded = expanded;
    if (expanded) {
      this.setCurrentPanel();
    } else {
      this.cards.forEach((card, index) => {
        if (card.opened) {
          // The card is told first, while its content can still be found.
          this.notifyExpandCollapse(false, index);
          dropContent(card);
        }
      });
    }
    this.oxEventHandler('oxOnStateChanged', { expanded });
  }

  /** A stack without cards can't be unfolded. */
  private foldForGood(): void {
    // refreshOnPanelsChange lifts the lock once there are cards again.
    Object.assign(this.cardModel, { expanded: false, disableExpandCollapse: true });
  }

  // Tabs

  private describeTabs(className: string): OxTabStripModel {
    return {
      tabOnlyMode: true,
      scrollable: true,
      height: tabHeight,
      classes: ['ox-stack-tab', className],
      oxOnTabSelect: ({ event }: OxTabSelectArgs) =>
        this.showCard((event.userData as { index: number } | undefined)?.index ?? event.index),
    };
  }

  private showCard(index: number): void {
    const { cardModel, model } = this;
    if (!cardModel.expanded) {
      // The index must be set before expand, which leads to followOuterCard opening whatever card
      // is current; the other way round the former card would be opened as well.
      model.currentIndex = index;
      this.outerCard.expand(true);
      // The tab that was chosen has gone together with the header of the folded card.
      this.focusTab();
    } else if (index !== model.currentIndex) {
      model.currentIndex = index;
      this.setCurrentPanel();
    }
  }

  /** The tab of the current card is chosen already, and can still unfold the stack. */
  protected unfoldFromTab({ target }: Event): void {
    if (!this.cardModel.expanded && (target as Element).closest('[role=tab]')) {
      this.showCard(this.currentIndex);
    }
  }

  private focusTab(): void {
    this.runSoon(() => this.tabStrip?.setFocus());
  }

  /** Runs the action when what has changed is drawn, unless the stack has gone by then. */
  private runSoon(action: () => void): void {
    setTimeout(() => {
      if (!this.ngDestroyCompleted) {
        action();
      }
    });
  }
}

function isHidden(card: OxStackPanelItem): boolean {
  return !!card.isItemHidden?.(card.id);
}

function dropContent(card: OxStackPanelItem): void {
  card.opened = false;
  delete card.factoryModel;
  delete card.templateModel;
}
