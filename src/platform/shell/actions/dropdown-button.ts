import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Injector,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck, OnInit, TemplateRef } from '@angular/core';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxBindingItem } from '@platform/components/binding/binding-item';
import { OxMenu } from '@platform/components/menu/menu';
import type { OxMenuEntry } from '@platform/components/menu/menu-entry';
import { menuStrings } from '@platform/components/menu/menu-strings';
import { OxTextAlign } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { actionEntries, childEntries, isFolder } from './action-entries';
import type { OxActionItem, OxActionsModel } from './action-items';
import { OxDropdownToolsService } from './dropdown-tools-service';
import { OxDropdownTrigger } from './dropdown-trigger';

export interface OxDropdownButtonModel extends OxBindableModel, OxActionsModel {
  /** The button's text, or the string id of one. */
  text?: string;
  imageUrl?: string;
  /** Draws the button's content in place of the text; it is given the model as `model`. */
  template?: TemplateRef<unknown>;
  /** Draws the entries that are no folders; it is given the entry as `item`. */
  itemTemplate?: TemplateRef<unknown>;
  caretIcon?: string;
  /** Whether captions and descriptions come from the items' string ids. */
  translate?: boolean;
  /** Asked before the list closes; false keeps it open. */
  onCanClosePopup?: (model: OxDropdownButtonModel) => boolean;
  /** Changes nothing: no list is higher than the window. */
  popupResponsive?: boolean;
  /** Marks the list for the hero bar, and keeps it open while drop-downs inside it are used. */
  closeDropDownOnBlur?: boolean;
  oxOnOpen?: OxComponentEventHandler;
  oxOnClose?: OxComponentEventHandler;
  oxOnItemClick?: OxComponentEventHandler;
  oxOnFocus?: OxComponentEventHandler;
  oxOnBlur?: OxComponentEventHandler;
}

/** The fields of the model that decide which items are listed. */
const listingFields = new Set([
  'data',
  'hideItem',
  'maxItemsInToolBar',
  'showToolBarItemsOnOverflow',
  'translate',
]);

/** Where the list of a phone begins: below the bar at the top of the screen, in pixels. */
const phoneBarHeight = 55;

/**
 * A button with a list of actions. Whatever is chosen waits for the user's earlier actions, makes its
 * binding the current one and then runs.
 */
@Component({
  selector: 'ox-dropdown-button',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxBindingItem, OxDropdownTrigger],
  template: `
    <div
      #oxComponentTopElement
      class="ox-component-top-element ox-dropdown-button"
      oxBindingItem
      [bindingItems]="data"
    >
      @if (hasEntries) {
        <ox-dropdown-trigger #oxComponentFocusElement [control]="this" />
      }
    </div>
  `,
  styles: `
    ox-dropdown-button {
      display: inline-block;
    }
  `,
})
export class OxDropdownButton
  extends OxBindableComponent<OxDropdownButtonModel>
  implements OnInit, DoCheck
{
  @Input() @ModelField() data?: OxActionItem[];
  @Input() @ModelField() text?: string;
  @Input() @ModelField() tooltip?: string;
  @Input() @ModelField() template?: TemplateRef<unknown>;
  @Input() @ModelField() itemTemplate?: TemplateRef<unknown>;
  @Input() @ModelField() translate?: boolean;
  @Input() @ModelField() isActions?: boolean;
  @Input() @ModelField() popupResponsive?: boolean;

  @Output() readonly oxOnFocus = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnBlur = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClose = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnItemClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly focus = new EventEmitter<unknown>();
  @Output() readonly blur = new EventEmitter<unknown>();
  @Output() readonly open = new EventEmitter<unknown>();
  @Output() readonly close = new EventEmitter<unknown>();
  @Output() readonly itemClick = new EventEmitter<OxActionItem>();

  /** Whether the button has anything to list; without it, nothing is drawn. */
  hasEntries = false;
  protected readonly tools = inject(OxDropdownToolsService);
  /** Whether the list of a phone covers the screen. */
  protected readonly coversPhone: boolean = false;
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  private popup?: OxPopupRef;
  private listed: OxActionItem[] = [];
  private checkpoint = '';
  private isOutOfDate = true;

  override getDefaultModel(): Partial<OxDropdownButtonModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxDropdownButton',
      configKey: 'ox-dropdown-button',
    };
  }

  // What is listed

  override ngOnInit(): void {
    super.ngOnInit();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.OxLocaleLoaded)
      .subscribe(() => (this.isOutOfDate = true));
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    const checkpoint = this.tools.getToolsCheckpoint(this.data);
    if (this.isOutOfDate || checkpoint !== this.checkpoint) {
      this.checkpoint = checkpoint;
      this.isOutOfDate = false;
      this.refresh();
    }
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    this.isOutOfDate ||= listingFields.has(key);
    if (key === 'data') {
      this.subs.add(
        this.tools.subscribeToToolsRowRules(this.data).subscribe(() => (this.isOutOfDate = true)),
        'row rules',
      );
    }
  }

  /** Works out anew what is shown. */
  refresh(): void {
    if (this.translate) {
      this.data?.forEach((item) => this.translateItem(item));
    }
    this.listed = this.tools.getFilteredTools(this.objectModel, false);
    this.hasEntries = this.entries.length > 0;
  }

  private translateItem(item: OxActionItem): void {
    if (item.captionResourceId) {
      item.caption = this.getString(item.captionResourceId);
    }
    if (item.descResourceId) {
      item.description = this.getString(item.descResourceId);
    }
  }

  private get entries(): OxMenuEntry<OxActionItem>[] {
    return actionEntries(this.listed, this.data ?? []);
  }

  /** The entries below an item that a toolbar shows. */
  protected entriesBelow(item: OxActionItem): OxMenuEntry<OxActionItem>[] {
    return childEntries(item, this.listed, this.data ?? []);
  }

  // The popup

  /** Whether a list is open at the given button. */
  isOpenAt(anchor: HTMLElement): boolean {
    return this.popup?.options.anchor === anchor;
  }

  /** Opens a list at the button, without other entries that of the control; closes an open one. */
  toggleMenu(
    anchor: HTMLElement,
    event?: Event,
    entries = this.entries,
    label = this.getString(this.text || this.tooltip) || menuStrings.actions,
  ): void {
    if (this.popup) {
      this.closePopup();
    } else {
      this.openMenu(anchor, entries, event, label);
    }
  }

  closePopup(): void {
    this.popup?.close();
  }

  private openMenu(
    anchor: HTMLElement,
    entries: OxMenuEntry<OxActionItem>[],
    event: Event | undefined,
    label: string,
  ): void {
    if (this.disabled || this.preventIfViewLockInProgress('oxOnPopupOpen', event)) {
      return;
    }
    const { align, itemTemplate, closeDropDownOnBlur } = this.objectModel;
    const popup = this.popups.open(OxMenu, {
      anchor,
      injector: this.injector,
      alignment: align === OxTextAlign.Right ? 'end' : 'start',
      phoneTop: this.coversPhone ? phoneBarHeight : undefined,
      classes: [
        'ox-dropdown-menu ox-popup-menu',
        this.coversPhone ? 'ox-actions-popup' : 'ox-dropdown-button-popup',
        closeDropDownOnBlur ? 'ox-herobar-popup-menu' : '',
      ].join(' '),
      mayClose: () => this.mayClose(),
      inputs: {
        entries,
        label,
        itemTemplate,
        choose: ({ item }: OxMenuEntry<OxActionItem>) => this.choose(item),
      },
    });
    this.popup = popup;
    popup.closed.subscribe(() => {
      this.popup = undefined;
      this.oxEventHandler('oxOnClose', event, 'close');
    });
    if (closeDropDownOnBlur) {
      setTimeout(() => this.keepDropdownsOpen(popup.element));
    }
    this.oxEventHandler('oxOnOpen', event, 'open');
  }

  private choose(item: OxActionItem): void {
    if (!this.objectModel.onCanClosePopup) {
      this.closePopup();
    }
    this.selectOption(item);
    // An owner that decides about the closing has heard of the choice by now.
    if (this.popup && this.mayClose()) {
      this.closePopup();
    }
  }

  private mayClose(): boolean {
    return this.objectModel.onCanClosePopup?.(this.objectModel) ?? true;
  }

  /** A click on a drop-down inside the list is no choice of the entry around it. */
  private keepDropdownsOpen(popup: HTMLElement): void {
    for (const element of popup.querySelectorAll('ox-dropdown')) {
      const control = this.oxComponentShared.oxObjectManagerSvc.findComponentByElement(element);
      Object.assign((control as OxDropdownButton | undefined)?.model ?? {}, {
        keepDropDownOpen: true,
      });
    }
  }

  // Running an action

  /** Runs an item as if the user had chosen it here, once the user's earlier actions are done. */
  selectOption(item: OxActionItem): void {
    const select = (cancelled: boolean) => {
      // The queue goes on at once: the action itself may queue further ones and wait for them.
      if (!cancelled && this.canClick(item)) {
        this.focusBindingAndClick(item);
      }
    };
    if (this.dataModel) {
      const event = { eventType: 'dropdown-button-selection-change', data: item };
      this.dataModel.runUIChangeEvent(event, select);
    } else {
      select(false);
    }
  }

  private canClick(item: OxActionItem): boolean {
    return (
      !item.disabled &&
      !item.readonly &&
      !isFolder(item, this.listed) &&
      (!this.readonly || (!!this.isDesignMode && !!item.allowDesignModeClick))
    );
  }

  private focusBindingAndClick(item: OxActionItem): void {
    const binding = item.userData?.oxBinding || item.oxBinding;
    if (this.isActions && binding) {
      this.oxEventHandler('oxOnFocus', { eventId: 'onFocusDataItem', binding, data: item });
    } else {
      this.oxEventHandler('oxOnItemClick', item, 'itemClick');
    }
  }

  protected override isValidProcessOxEvent(eventId: string, event: unknown): boolean {
    return eventId === 'oxOnItemClick' && !!(event as OxActionItem).onAction;
  }

  protected override onOxUIEventReady(eventId: string, event: unknown, outputName?: string): void {
    super.onOxUIEventReady(eventId, event, outputName);
    if (eventId === 'oxOnItemClick') {
      const item = event as OxActionItem;
      item.onAction?.(this.objectModel, item);
    } else if (eventId === 'oxOnFocus') {
      const focus = event as { eventId?: string; data?: OxActionItem } | undefined;
      if (focus?.eventId === 'onFocusDataItem') {
        this.oxEventHandler('oxOnItemClick', focus.data, 'itemClick');
      }
    }
  }
}
