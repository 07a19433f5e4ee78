import { Injectable, inject } from '@angular/core';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import type { OxContextMenuOwner } from '@platform/core/ports/context-menu-port';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import type { OxBoundItem } from '@platform/data/binding/binding-component-service';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { OxMenu } from './menu';
import type { OxMenuEntry } from './menu-entry';
import { menuStrings } from './menu-strings';

/** An entry of a context menu, as its owner describes it. */
export interface OxContextMenuItem extends OxBoundItem {
  id?: string;
  text?: string;
  /** The string id of the text, for menus that translate. */
  textResourceId?: string;
  /** Icon classes. */
  icon?: string;
  iconClass?: string;
  /** The classes of a second icon, drawn before the other. */
  actionIcon?: string;
  /** Whether a line is drawn above the entry. */
  divider?: boolean;
  /** The entries of a sub-menu. */
  items?: OxContextMenuItem[];
  /** Whether the text is a telephone number, which the entry calls. */
  callEnabled?: boolean;
  userData?: unknown;
  /** Receives the model of the menu or of the control that it belongs to, and the item itself. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  onAction?: (model: any, item: any) => void;
}

/** The fields of an owner's model that decide what its menu lists. */
interface OwnerModel {
  translate?: boolean;
  hideItem?: (item: OxContextMenuItem) => boolean;
}

/** Shows the entries of an owner as a menu and runs what is chosen. */
@Injectable({ providedIn: 'root' })
export class OxContextMenuPopup {
  private readonly popups = inject(OxPopupService);
  private readonly bindingComponents = inject(OxBindingComponentService);

  open(
    owner: OxContextMenuOwner,
    anchor: Element | { x: number; y: number },
    element: HTMLElement,
  ): void {
    const items = (owner.contextMenuItems ?? []) as OxContextMenuItem[];
    const entries = this.entriesOf(items, owner.model as OwnerModel);
    // The owner may have gone while the menu was being loaded.
    if (!entries.length || !element.isConnected) {
      return;
    }
    const popup = this.popups.open(OxMenu, {
      anchor,
      owner: element,
      classes: 'ox-context-menu ox-popup-menu',
      inputs: {
        entries,
        label: menuStrings.actions,
        choose: ({ item }: OxMenuEntry<OxContextMenuItem>) => {
          popup.close();
          this.run(owner, item);
        },
      },
    });
    popup.closed.subscribe(() => owner.oxEventHandler('oxOnPopupClose'));
  }

  private run(owner: OxContextMenuOwner, item: OxContextMenuItem): void {
    if (item.callEnabled) {
      window.open(`tel:${encodeURIComponent(item.text ?? '')}`, '_blank');
    }
    owner.oxEventHandler('oxOnItemClick', item);
    if (!item.disabled && !item.readonly) {
      item.onAction?.(owner.model, item);
    }
  }

  private entriesOf(
    items: OxContextMenuItem[],
    model: OwnerModel,
  ): OxMenuEntry<OxContextMenuItem>[] {
    return this.bindingComponents
      .getVisibleItems(items)
      .filter((item) => !model.hideItem?.(item))
      .map((item) => ({
        item,
        text:
          (model.translate &&
            item.textResourceId &&
            OxLocalizationService.getStringById(item.textResourceId)) ||
          item.text ||
          '',
        icon: item.icon || item.iconClass,
        actionIcon: item.actionIcon,
        isDisabled: item.disabled,
        hasDivider: item.divider,
        textClass: `ox-context-item-caption ${item.callEnabled ? 'ox-context-item-call' : ''}`,
        children: item.items?.length ? this.entriesOf(item.items, model) : undefined,
      }));
  }
}
