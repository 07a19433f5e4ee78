import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import { OX_CONTEXT_MENU_PORT } from '@platform/core/ports/context-menu-port';
import type { OxComponentEventHandler } from '../base/component-model';
import type { OxValueModel } from '../base/value-component';

/** The fields that the frame reads from the model of its control. */
export interface OxFrameModel extends OxValueModel {
  /** "on" shows the label text as placeholder instead of a label. */
  noFloatingLabel?: 'on' | 'off';
  placeholder?: string;
  /** Why the value is refused: a text, or the string id of one. */
  errorText?: string;
  enableContextMenu?: boolean;
  contextMenuItems?: object[];
  /** CSS classes that mark a value which differs from an earlier one. */
  diferenceClass?: string | string[];
  /** For the screen that marks differences; the control itself doesn't read them. */
  hasDifference?: boolean;
  previousValue?: unknown;
  oxOnPopupOpen?: OxComponentEventHandler;
  oxOnPopupClose?: OxComponentEventHandler;
}

/** What the frame reads of its control. */
export interface OxFramedControl {
  readonly model: OxFrameModel;
  readonly objectId: string;
  readonly labelText: string;
  readonly disabled: boolean;
  readonly readonly: boolean;
  readonly required: boolean;
  readonly inHelpMode: boolean;
  readonly errorText: string;
  readonly errorId: string | null;
  readonly isInvalid: boolean;
  getString(id: string | undefined): string;
  showHelp(event: Event): void;
  oxEventHandler(eventId: string, event?: unknown): void;
}

/**
 * The frame that all labelled inputs share: label, help icon, outline, states, context menu, and why
 * a value is refused. It stands in the control's template around the inner control, and carries the references
 * `oxComponentTopElement` and `oxComponentSizeElement`.
 */
@Component({
  selector: 'ox-field-frame',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './field-frame.html',
  styleUrl: './field-frame.scss',
  host: {
    class: 'ox-component-top-element ox-field',
    '[class]': 'control.model.diferenceClass',
    '[class.ox-field-disabled]': 'control.disabled',
    '[class.ox-field-readonly]': 'control.readonly',
    '[class.ox-help-icon-enabled]': 'hasHelpIcon',
  },
})
export class OxFieldFrame implements AfterViewInit, OnDestroy {
  @Input({ required: true }) control!: OxFramedControl;
  /** The id of the inner input, for the label; controls that are no input leave it out. */
  @Input() inputId?: string;
  /** Whether the help icon is shown without a label, too. */
  @Input() keepsHelpIcon = false;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly contextMenu = inject(OX_CONTEXT_MENU_PORT);
  private detachMenu?: () => void;

  /** The text of the label, if one is shown. */
  get label(): string {
    return this.control.model.noFloatingLabel === 'on' ? '' : this.control.labelText;
  }

  protected get hasHelpIcon(): boolean {
    return this.control.inHelpMode && (this.keepsHelpIcon || !!this.label);
  }

  ngAfterViewInit(): void {
    const { control } = this;
    this.detachMenu = this.contextMenu.attach(this.element.nativeElement, {
      get model() {
        return control.model;
      },
      get contextMenuItems() {
        const { enableContextMenu, contextMenuItems } = control.model;
        return enableContextMenu === false ? undefined : contextMenuItems;
      },
      oxEventHandler: (eventId, event) => control.oxEventHandler(eventId, event),
    });
  }

  ngOnDestroy(): void {
    this.detachMenu?.();
  }
}
