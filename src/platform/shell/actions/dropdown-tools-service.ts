import { Injectable } from '@angular/core';
import { EMPTY } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxActionItem, OxActionsModel } from './action-items';
import { OxTemplateTools } from './template-tools';

/** What the service reads of the model of the control that asks. */
export type OxToolsModel = Pick<
  OxActionsModel,
  'data' | 'hideItem' | 'maxItemsInToolBar' | 'showToolBarItemsOnOverflow'
>;

/** How many items a toolbar holds at most, by the width of the window in pixels. */
const narrowLimits = [
  { upTo: 768, most: 1 },
  { upTo: 1024, most: 3 },
];

/** Decides which actions a toolbar shows and which remain for its overflow list, and in what order. */
@Injectable({ providedIn: 'root' })
export class OxDropdownToolsService extends OxServiceBase {
  constructor(
    sharedService: OxSharedService,
    private readonly bindingComponents: OxBindingComponentService,
    private readonly templateTools: OxTemplateTools,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxDropdownToolsService', configKey: 'ox.dropdown.tools' };
  }

  clearOverriddenTools(): void {
    this.templateTools.clear();
  }

  /** The list without its template tools, which are remembered. */
  removeSysTypeTemplateTools<T extends OxActionItem[] | undefined>(items: T): T | OxActionItem[] {
    return this.templateTools.takeFrom(items);
  }

  /** The visible items, changed as the template tools say. */
  getFilteredData(model: OxToolsModel, skipBindingSetup = false): OxActionItem[] {
    const visible = this.bindingComponents.getVisibleItems(
      model.data ?? [],
      skipBindingSetup,
    ) as OxActionItem[];
    const items = model.hideItem ? visible.filter((item) => !model.hideItem!(item)) : visible;
    this.templateTools.applyTo(items);
    return items;
  }

  /** The items of the primary or secondary toolbar, else those of the overflow list. */
  getFilteredTools(
    model: OxToolsModel,
    isPrimary: boolean,
    forToolbar = false,
    skipBindingSetup = false,
  ): OxActionItem[] {
    return forToolbar
      ? this.toolbarItems(model, isPrimary, skipBindingSetup)
      : this.overflowItems(model);
  }

  /** A new list: items with a sequence in its order, then the others as they came. */
  sortTools(items: readonly OxActionItem[]): OxActionItem[] {
    const hasSequence = ({ sequence }: OxActionItem) => sequence !== undefined && sequence !== null;
    return [
      ...items.filter(hasSequence).sort((one, other) => one.sequence! - other.sequence!),
      ...items.filter((item) => !hasSequence(item)),
    ];
  }

  /** The items that fit a toolbar in the window as it is now. */
  responsiveMaxItems(items: OxActionItem[], { maxItemsInToolBar }: OxToolsModel): OxActionItem[] {
    const narrow = narrowLimits.find(({ upTo }) => window.innerWidth <= upTo);
    const limit = Math.min(maxItemsInToolBar ?? Infinity, narrow?.most ?? Infinity);
    return items.slice(0, limit);
  }

  /** A text that differs as soon as a list drawn from these items is out of date. */
  getToolsCheckpoint(items: readonly OxActionItem[] | undefined): string {
    return items
      ? JSON.stringify(
          items.map(({ id, hidden, disabled, showInToolBar, showInSecondaryToolBar }) => ({
            id,
            hidden,
            disabled,
            showInToolBar,
            showInSecondaryToolBar,
          })),
        )
      : '';
  }

  /** The row-rule events of the views that the items are bound to. */
  subscribeToToolsRowRules(items: readonly OxActionItem[] | undefined): Observable<OxBindingEvent> {
    if (!items) {
      return EMPTY;
    }
    const boundViews = () =>
      [
        ...new Set(
          items
            .filter(({ oxBinding }) => oxBinding)
            .map(({ oxBinding }) => OxBindingService.parseBinding(oxBinding!).view?.toLowerCase()),
        ),
      ] as string[];
    return OxBindingEventService.subscribeToViewEvents([OxBindingEventType.RowRule], boundViews);
  }

  private toolbarItems(
    model: OxToolsModel,
    isPrimary: boolean,
    skipBindingSetup: boolean,
  ): OxActionItem[] {
    const items = this.getFilteredData(model, skipBindingSetup).filter((item) =>
      isPrimary ? item.showInToolBar : item.showInSecondaryToolBar,
    );
    return this.responsiveMaxItems(this.sortTools(items), model);
  }

  private overflowItems(model: OxToolsModel): OxActionItem[] {
    const items = this.getFilteredData(model);
    if (model.showToolBarItemsOnOverflow) {
      return this.sortTools(items);
    }
    const shown = new Set(
      [true, false].flatMap((isPrimary) =>
        this.toolbarItems(model, isPrimary, true).map(({ id }) => id),
      ),
    );
    return this.sortTools(items.filter(({ id }) => !shown.has(id)));
  }
}
