import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  inject,
} from '@angular/core';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import type { OxContextMenuOwner } from '@platform/core/ports/context-menu-port';
import { OxBindableComponent } from '../base/bindable-component';
import type { OxBindableModel } from '../base/bindable-component';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { OxBindingItem } from '../binding/binding-item';
import { OxContextMenuListener } from './context-menu-listener';
import type { OxContextMenuItem } from './context-menu-popup';

type MenuTarget = HTMLElement | ElementRef<HTMLElement>;

export interface OxContextMenuModel extends OxBindableModel {
  items?: OxContextMenuItem[];
  /** The element that the menu belongs to. */
  target?: MenuTarget;
  /** The elements inside the target on which the menu opens; without it, anywhere on the target. */
  filter?: string;
  /** The browser's event that opens the menu, in place of "contextmenu". */
  showOn?: string;
  /** These two change nothing: menus are vertical, and stand above all else. */
  vertical?: boolean;
  appendTo?: unknown;
  /** Whether texts come from the items' string ids. */
  translate?: boolean;
  hideItem?: (item: OxContextMenuItem) => boolean;
  oxOnItemClick?: OxComponentEventHandler;
  oxOnPopupOpen?: OxComponentEventHandler;
  oxOnPopupClose?: OxComponentEventHandler;
}

/**
 * The context menu of another element. An element in `userData` is where a long touch opens it. A
 * handler of `oxOnPopupOpen` may still set the items, for the element that the event names; without
 * any, the browser's own menu opens.
 */
@Component({
  selector: 'ox-context-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBindingItem],
  template: `<ng-container oxBindingItem [bindingItems]="items" />`,
})
export class OxContextMenu
  extends OxBindableComponent<OxContextMenuModel>
  implements OxContextMenuOwner
{
  @Input() @ModelField() items?: OxContextMenuItem[];
  @Input() @ModelField() target?: MenuTarget;
  @Input() @ModelField() filter?: string;
  @Input() @ModelField() showOn?: string;
  @Input() @ModelField() translate?: boolean;
  @Input() @ModelField() vertical?: boolean;
  @Input() @ModelField() appendTo?: unknown;
  /** The model of the control that the menu stands in, which can switch it off. */
  @Input() targetControlModel?: { enableContextMenu?: boolean };

  @Output() readonly oxOnItemClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnPopupOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnPopupClose = new EventEmitter<OxComponentEventArgs>();

  private readonly listener = inject(OxContextMenuListener);

  override getDefaultModel(): Partial<OxContextMenuModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxContextMenu',
      configKey: 'ox-context-menu',
    };
  }

  get contextMenuItems(): OxContextMenuItem[] | undefined {
    const isOff =
      this.disabled || (this.targetControlModel && !this.targetControlModel.enableContextMenu);
    return isOff ? undefined : (this.items ?? []);
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'target' || key === 'showOn') {
      this.attach();
    }
  }

  private attach(): void {
    const { target } = this;
    const element = target instanceof ElementRef ? target.nativeElement : target;
    this.subs.unsubscribe('target');
    if (element) {
      this.subs.add(this.listener.attach(element, this, this.objectModel), 'target');
    }
  }
}
