import { Injector, inject } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import type { OxPopupOptions, OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';

/** The popup with the list of a choice control. It opens at the control's field. */
export class ChoicePopup {
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  private popup?: OxPopupRef;
  private closingTime = -Infinity;

  constructor(private readonly control: HTMLElement) {}

  get isOpen(): boolean {
    return !!this.popup;
  }

  get element(): HTMLElement | undefined {
    return this.popup?.element;
  }

  /** Whether the popup is open, or was within the last so many milliseconds. */
  wasOpen(milliseconds: number): boolean {
    return this.isOpen || Date.now() - this.closingTime < milliseconds;
  }

  open(
    content: TemplateRef<unknown>,
    { onClose, ...options }: Pick<OxPopupOptions, 'classes' | 'onDismiss'> & { onClose(): void },
  ): void {
    const { field: anchor, injector } = this;
    this.popup = this.popups.open(content, {
      ...options,
      anchor,
      injector,
      matchesAnchorWidth: true,
    });
    this.popup.closed.subscribe(() => {
      this.popup = undefined;
      this.closingTime = Date.now();
      onClose();
    });
  }

  close(): void {
    this.popup?.close();
  }

  /** Whether a focus that moves to the target stays in the control, of which the popup is a part. */
  keepsFocus(target: EventTarget | null): boolean {
    return this.popups.isWithin(this.field, target);
  }

  private get field(): Element {
    return this.control.querySelector('.ox-field-box')!;
  }
}
