/*
 * Draws the button for a control's list and hands its events to that control. It keeps no open
 * state: the control is asked whether its popup is anchored at this button, since a toolbar can
 * also open lists at its items.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { menuStrings } from '@platform/components/menu/menu-strings';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxDropdownButton } from './dropdown-button';

/** The button that opens the list of a dropdown button or toolbar. */
@Component({
  selector: 'ox-dropdown-trigger',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet],
  templateUrl: './dropdown-trigger.html',
  styleUrl: './dropdown-trigger.scss',
})
export class OxDropdownTrigger {
  @Input({ required: true }) control!: OxDropdownButton;
  /**
   * Static, so the element is there before the first change detection, when `isOpen` may already
   * be read.
   */
  @ViewChild('button', { static: true })
  private readonly button!: ElementRef<HTMLButtonElement>;

  protected readonly strings = menuStrings;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly popups = inject(OxPopupService);

  protected get isOpen(): boolean {
    return this.control.isOpenAt(this.button.nativeElement);
  }

  setFocus(): void {
    this.button.nativeElement.focus();
  }

  protected open(event: Event): void {
    event.preventDefault();
    // Toggling closes an open list, so a repeated event must stop here.
    if (!this.isOpen) {
      this.toggle(event);
    }
  }

  protected toggle(event: Event): void {
    this.control.toggleMenu(this.button.nativeElement, event);
  }

  /** Focus in the list is focus in the button. */
  protected reportFocus(event: FocusEvent): void {
    // `relatedTarget` is the element that focus comes from or goes to; moves between button and
    // list report nothing.
    if (!this.popups.isWithin(this.element, event.relatedTarget)) {
      const isFocus = event.type === 'focus';
      this.control.oxEventHandler(
        isFocus ? 'oxOnFocus' : 'oxOnBlur',
        event,
        isFocus ? 'focus' : 'blur',
      );
    }
  }
}
