import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import type { AfterContentInit } from '@angular/core';
import { OxButtonSize, OxButtonStyle, OxButtonType } from '@platform/core/enums/control-enums';
import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { ModelField } from '../base/model-field';
import { OxValueComponent } from '../base/value-component';
import type { OxValueModel } from '../base/value-component';
import { pressOnce } from './press-once';

export interface OxButtonModel extends OxValueModel {
  type?: OxButtonType;
  style?: OxButtonStyle;
  size?: OxButtonSize;
  /** CSS classes of the icon, such as "mdi mdi-rewind". */
  icon?: string;
  iconAlignRight?: boolean;
  /** Whether the button takes the full width of its container. */
  block?: boolean;
  /** Whether the label stays on one line and is cut where it doesn't fit. */
  fixedWidth?: boolean;
  /** Whether a button of the Toggle style is pressed. */
  selected?: boolean;
}

/**
 * A push button. A bound button announces its clicks as binding events, and a bound Toggle button
 * turns the boolean of its column around.
 */
@Component({
  selector: 'ox-button',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './button.html',
  styleUrl: './button.scss',
  host: { '[class.ox-block]': 'block === true' },
})
export class OxButton extends OxValueComponent<OxButtonModel> implements AfterContentInit {
  @Input() @ModelField() type?: OxButtonType;
  @Input() @ModelField() size?: OxButtonSize;
  @Input() @ModelField() icon?: string;
  @Input() @ModelField() iconAlignRight?: boolean;
  @Input() @ModelField() block?: boolean;
  @Input() @ModelField() fixedWidth?: boolean;

  @Output() readonly onclick = new EventEmitter<Event>();

  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly pressOnce = pressOnce;
  /** A button that is turned off by its own press keeps the focus, which would get lost otherwise. */
  protected hasFocus = false;

  @Input()
  get buttonStyle(): OxButtonStyle | undefined {
    return this.objectModel.style;
  }

  set buttonStyle(style: OxButtonStyle | undefined) {
    this.objectModel.style = style;
  }

  @Input()
  get selected(): boolean {
    return !!(this.isToggle && this.getOxBinding() ? this.value : this.objectModel.selected);
  }

  set selected(selected: boolean | undefined) {
    this.objectModel.selected = selected;
  }

  /** Setting it writes nothing to the bound column; only the user's click does. */
  @Input()
  override get value(): unknown {
    return this.objectModel.value;
  }

  override set value(value: unknown) {
    this.objectModel.value = value;
  }

  override getDefaultModel(): Partial<OxButtonModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxButton',
      configKey: 'ox-button',
      type: OxButtonType.Button,
      style: OxButtonStyle.Primary,
      size: OxButtonSize.Regular,
      disabled: false,
    };
  }

  override ngAfterContentInit(): void {
    super.ngAfterContentInit();
    if (this.width) {
      this.fixedWidth = true;
    }
  }

  protected get isToggle(): boolean {
    return this.buttonStyle === OxButtonStyle.Toggle;
  }

  protected onOxButtonClick(event: Event): void {
    if (this.inactive()) {
      event.preventDefault();
    } else {
      this.oxEventHandler('oxOnClick', event, 'onclick');
    }
  }

  protected override onOxUIEventReady(eventId: string, event: unknown, outputName?: string): void {
    // A click under a view lock or in a designer changes nothing, the pressed state included.
    if (eventId === 'oxOnClick' && this.preventIfViewLockInProgress(eventId, event)) {
      return;
    }
    super.onOxUIEventReady(eventId, event, outputName);
    if (eventId === 'oxOnClick' && !this.isDesignMode) {
      const binding = this.getParsedBinding();
      if (binding) {
        this.oxBindingButtonEvent(binding);
      } else if (this.isToggle) {
        this.selected = !this.selected;
      }
    }
  }

  private oxBindingButtonEvent({ view, column }: OxParsedBinding): void {
    if (this.isToggle) {
      this.value = !this.value;
      this.setValueToBinding();
    }
    OxBindingEventService.broadcast({
      event: OxBindingEventType.ButtonClicked,
      view,
      column,
      sourceType: OxBindingSourceType.OxButton,
      source: this,
    });
  }
}
