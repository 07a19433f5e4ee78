import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  EventEmitter,
  Injector,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxBindingItem } from '@platform/components/binding/binding-item';
import { pressOnce } from '@platform/components/button/press-once';
import type { OxEntryTemplate, OxPopupSettings } from '@platform/components/choice/choice-model';
import { OxMenu } from '@platform/components/menu/menu';
import type { OxMenuEntry } from '@platform/components/menu/menu-entry';
import { menuStrings } from '@platform/components/menu/menu-strings';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import type { OxBoundItem } from '@platform/data/binding/binding-component-service';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';

export interface OxSplitButtonItem extends OxBoundItem {
  text?: string;
  /** Runs when the item is chosen, after `oxOnItemClick` and with the menu closed. */
  click?: (item: OxSplitButtonItem) => void;
  /** The name of an icon, such as "mdi-check"; it wins over `iconClass`. */
  icon?: string;
  /** CSS classes of an icon, such as "mdi mdi-check". */
  iconClass?: string;
  imageUrl?: string;
  /** Whatever else the owner keeps, such as what `textField` names. */
  [field: string]: unknown;
}

export interface OxSplitButtonModel extends OxBindableModel {
  /** What the menu offers: records, or plain texts. */
  data?: (OxSplitButtonItem | string)[];
  /** A text of the main part besides `labelText`. */
  text?: string;
  /** The name of the main part's icon, such as "mdi-check"; it wins over `iconClass`. */
  icon?: string;
  /** CSS classes of the main part's icon, such as "mdi mdi-check". */
  iconClass?: string;
  imageUrl?: string;
  /** The field of an item that is shown, where it isn't `text`. */
  textField?: string;
  popupSettings?: OxPopupSettings;
  /** Whether the main part takes over the text of a chosen item. */
  itemToCaption?: boolean;
  oxOnClick?: OxComponentEventHandler;
  oxOnItemClick?: OxComponentEventHandler;
  oxOnOpen?: OxComponentEventHandler;
  oxOnClose?: OxComponentEventHandler;
  oxOnFocus?: OxComponentEventHandler;
  oxOnBlur?: OxComponentEventHandler;
}

/** A button with a second part beside it, which opens a menu of further ways to do the same. */
@Component({
  selector: 'ox-split-button',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxBindingItem],
  templateUrl: './split-button.html',
  styleUrls: ['../../components/button/button.scss', './split-button.scss'],
})
export class OxSplitButton extends OxBindableComponent<OxSplitButtonModel> {
  @Input() @ModelField() data?: (OxSplitButtonItem | string)[];
  @Input() @ModelField() text?: string;
  @Input() @ModelField() icon?: string;
  @Input() @ModelField() iconClass?: string;
  @Input() @ModelField() imageUrl?: string;
  @Input() @ModelField() textField?: string;
  @Input() @ModelField() itemToCaption?: boolean;

  @Output() readonly oxOnItemClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClose = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly itemClick = new EventEmitter<OxSplitButtonItem | string>();
  @Output() readonly open = new EventEmitter<unknown>();
  @Output() readonly close = new EventEmitter<unknown>();
  @Output() readonly focus = new EventEmitter<unknown>();
  @Output() readonly blur = new EventEmitter<unknown>();

  /** Draws the items in place of their icons and texts. */
  @ContentChild('itemTemplate') itemTemplateRef?: OxEntryTemplate;

  protected readonly strings = menuStrings;
  protected readonly pressOnce = pressOnce;
  protected popup?: OxPopupRef;
  /** A control that is turned off by its own press keeps the focus, which would get lost otherwise. */
  protected hasFocus = false;
  private readonly popups = inject(OxPopupService);
  private readonly bindings = inject(OxBindingComponentService);
  private readonly injector = inject(Injector);

  override getDefaultModel(): Partial<OxSplitButtonModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSplitButton',
      configKey: 'ox-split-button',
      labelText: '',
    };
  }

  /** The popup always has the class of split buttons. */
  @Input()
  get popupSettings(): OxPopupSettings {
    return { ...this.objectModel.popupSettings, popupClass: 'ox-split-button-popup' };
  }

  set popupSettings(settings: OxPopupSettings | undefined) {
    this.objectModel.popupSettings = settings;
  }

  // Items

  /** The items as records; a plain text is one without any field. */
  protected get items(): OxSplitButtonItem[] | undefined {
    return this.data as OxSplitButtonItem[] | undefined;
  }

  /** The items that the menu offers at present. */
  filteredData(): OxSplitButtonItem[] {
    return this.bindings.getVisibleItems(this.items ?? []);
  }

  getItemText(item: OxSplitButtonItem | string | undefined): string {
    if (typeof item === 'string') {
      return item;
    }
    return String(item?.[this.textField || 'text'] ?? '');
  }

  /** The classes of the icon that an item, or the main part, has. */
  getIconClasses({ icon, iconClass }: Pick<OxSplitButtonItem, 'icon' | 'iconClass'>): string {
    return icon ? `mdi ${icon}` : (iconClass ?? '');
  }

  private entryOf(item: OxSplitButtonItem): OxMenuEntry<OxSplitButtonItem> {
    return {
      item,
      text: this.getItemText(item),
      icon: this.getIconClasses(item),
      imageUrl: item.imageUrl,
      // The state of a bound item may change while the menu is open.
      get isDisabled() {
        return item.disabled;
      },
      get isReadonly() {
        return item.readonly;
      },
    };
  }

  // The menu

  protected press(event: Event): void {
    if (this.disabled) {
      return;
    }
    // The whole control is the menu's anchor, so that a press on it closes nothing by itself.
    this.popup?.close();
    this.oxEventHandler('oxOnClick', event);
  }

  protected toggleMenu(anchor: HTMLElement, event: Event): void {
    if (this.popup) {
      this.popup.close();
    } else {
      this.openMenu(anchor, event);
    }
  }

  protected openMenu(anchor: HTMLElement, event: Event): void {
    event.preventDefault();
    if (this.popup || this.disabled || this.preventIfViewLockInProgress('oxOnPopupOpen', event)) {
      return;
    }
    this.popup = this.popups.open(OxMenu, {
      anchor,
      injector: this.injector,
      matchesAnchorWidth: true,
      classes: `ox-popup-menu ${this.popupSettings.popupClass}`,
      inputs: {
        entries: this.filteredData().map((item) => this.entryOf(item)),
        label: this.labelText || this.text || menuStrings.actions,
        itemTemplate: this.itemTemplateRef,
        choose: ({ item }: OxMenuEntry<OxSplitButtonItem>) => this.handleItemClick(item),
      },
    });
    this.popup.closed.subscribe(() => {
      this.popup = undefined;
      this.oxEventHandler('oxOnClose', event, 'close');
    });
    this.oxEventHandler('oxOnOpen', event, 'open');
  }

  /** Runs an item. A read-only one does no more than give its text to the main part. */
  handleItemClick(item: OxSplitButtonItem): void {
    if (this.itemToCaption) {
      this.labelText = this.getItemText(item);
    }
    if (item.readonly) {
      return;
    }
    // First of all, since the closing menu gives the focus back: a dialog opened by the item keeps it.
    this.popup?.close();
    this.oxEventHandler('oxOnItemClick', item, 'itemClick');
    if (!this.isDesignMode) {
      item.click?.(item);
    }
  }

  /** Focus in either part, or in the menu, is focus in the control. */
  protected reportFocus(event: FocusEvent): void {
    if (this.popups.isWithin(this.elementReference.nativeElement, event.relatedTarget)) {
      return;
    }
    this.hasFocus = event.type === 'focusin';
    if (this.hasFocus) {
      this.oxEventHandler('oxOnFocus', event, 'focus');
    } else {
      this.oxEventHandler('oxOnBlur', event, 'blur');
    }
  }
}
