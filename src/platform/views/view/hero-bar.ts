/*
 * Prepares the key items of a record and the dropdown that holds them. On start it binds the
 * model's items, keeps the visible ones and builds the dropdown's action model around them.
 * Afterwards, events of changed or replaced rows lead to a new look at the items, since their
 * visibility may depend on the record. The list of active items is shared between both steps and
 * decides whether the dropdown needs new data.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import { OxBindingItem } from '@platform/components/binding/binding-item';
import { OxOrientation, OxTextAlign } from '@platform/core/enums/control-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxLabel } from '@platform/inputs/label/label';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxDropdownButton } from '@platform/shell/actions/dropdown-button';
import { OxHeroItemType } from '@platform/shell/view/hero-bar-model';
import type { OxHeroBarModel, OxHeroItem } from '@platform/shell/view/hero-bar-model';
import { OxNavigationService } from '../navigation/navigation-service';
import { viewStrings } from './view-strings';

/** Few columns share the room of the bar. */
const fewItems = 3;

/** A row of key items of the record on show. What finds no room stands in a list at its end. */
@Component({
  selector: 'ox-hero-bar',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxBindingItem, OxDropdownButton, OxLabel],
  templateUrl: './hero-bar.html',
  styleUrl: './hero-bar.scss',
})
export class OxHeroBar extends OxBaseComponent<OxHeroBarModel> implements OnInit {
  /**
   * Static, so that it is already resolved in ngOnInit, where loadItems puts it into the
   * dropdown's model.
   */
  @ViewChild('itemTemplate', { static: true }) private readonly itemTemplate!: TemplateRef<unknown>;

  protected readonly OxHeroItemType = OxHeroItemType;
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  protected activeItems: OxHeroItem[] = [];
  /** Whether the user works with an item in the list, which then stays open once. */
  private heroBarItemClicked = false;
  private readonly bindings = inject(OxBindingComponentService);
  private readonly navigation = inject(OxNavigationService);

  override getDefaultModel(): Partial<OxHeroBarModel> {
    return { ...super.getDefaultModel(), objectName: 'OxHeroBar', configKey: 'ox-hero-bar' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.loadItems();
    this.subs.sink = OxBindingEventService.subscribeToViewEvents(
      [OxBindingEventType.RowChanged, OxBindingEventType.RowReplaced],
      () => this.navigation.relatedDataViews,
    ).subscribe(() => this.refreshItems());
  }

  protected isItemHidden({ hidden, sysBinding }: OxHeroItem): boolean {
    return !!hidden || sysBinding?.rr_hidden === true;
  }

  protected get hasFewItems(): boolean {
    // Two items count as few, three do not, and a missing list counts as zero. Hidden items are
    // counted too.
    return (this.model.items?.length ?? 0) < fewItems;
  }

  private findVisibleItems(): OxHeroItem[] {
    const items = this.model.items ?? [];
    // Binding comes before the filter, because isItemHidden reads the item's sysBinding.
    items.forEach((item) => this.bindings.setBindingItem(item));
    return items.filter((item) => !this.isItemHidden(item));
  }

  private loadItems(): void {
    if (!this.model.items) {
      return;
    }
    // The items are copied before they are marked, so the model's own items do not get the flag.
    this.activeItems = this.findVisibleItems().map((item) => ({ ...item, isHeroBarItem: true }));
    this.model.actions = {
      iconOrientation: OxOrientation.Vertical,
      icon: 'mdi mdi-dots-vertical',
      showCaretIcon: false,
      tooltip: `${viewStrings.$id}~moreItems`,
      align: OxTextAlign.Center,
      data: this.activeItems as OxActionItem[],
      itemTemplate: this.itemTemplate,
      closeDropDownOnBlur: true,
      // A click inside the list raises the flag. The next question whether the popup may close is
      // then answered with false and lowers the flag, so the question after that gets true. A blur
      // lowers it as well, so that an old click does not hold the list open.
      oxOnItemClick: () => (this.heroBarItemClicked = true),
      onCanClosePopup: () => {
        const mayClose = !this.heroBarItemClicked;
        this.heroBarItemClicked = false;
        return mayClose;
      },
      oxOnBlur: () => (this.heroBarItemClicked = false),
    };
  }

  /** Takes the items anew when one of them is not shown yet. */
  private refreshItems(): void {
    const { actions } = this.model;
    const items = this.findVisibleItems();
    // An item counts as shown only if both its binding name and its sysBinding object match an
    // active one. If items merely drop out, the list stays as it is; without actions, as when the
    // model had no items at the start, nothing happens.
    const isNew = (item: OxHeroItem) =>
      !this.activeItems.some(
        ({ oxBinding, sysBinding }) =>
          oxBinding === item.oxBinding && sysBinding === item.sysBinding,
      );
    if (actions && items.some(isNew)) {
      this.activeItems = items;
      actions.data = items as OxActionItem[];
    }
  }
}
