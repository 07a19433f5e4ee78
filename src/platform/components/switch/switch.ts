/*
 * Binds a native checkbox-like input to the boolean value of its base class. The value travels to
 * the input through `showValue`, which sets `checked`, and back through `onChangeEvent`, which
 * stores the new state and then tells the listeners.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Output,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import { OxTrueValueComponent } from '../base/true-value-component';
import type { OxTrueValueModel } from '../base/true-value-component';
import { provideValueAccessor } from '../base/value-accessor';

/** An on/off switch. */
@Component({
  selector: 'ox-switch',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  providers: [provideValueAccessor(() => OxSwitch)],
  templateUrl: './switch.html',
  styleUrls: ['../check-box/check-control.scss', './switch.scss'],
})
export class OxSwitch extends OxTrueValueComponent<OxTrueValueModel> {
  /** The new state, after the user has flipped the switch. */
  @Output() readonly valueChange = new EventEmitter<boolean>();

  @ViewChild('oxComponentFocusElement') private input?: ElementRef<HTMLInputElement>;

  override getDefaultModel(): Partial<OxTrueValueModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSwitch',
      configKey: 'ox-switch',
      labelText: '',
      updateOn: 'change',
      disabled: false,
      value: false,
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    // The input is found with the view, so a value that arrived earlier had nowhere to be shown
    // and is shown now.
    this.showValue();
  }

  protected override showValue(): void {
    if (this.input) {
      // A missing value, null or undefined, shows as off.
      this.input.nativeElement.checked = !!this.newestValue;
    }
  }

  protected onChangeEvent(event: Event): void {
    const isOn = this.getValueFromChangeEvent(event);
    // The value is stored before the two notifications, so a listener that reads it finds the new
    // state and not the old one.
    this.value = isOn;
    this.valueChange.emit(isOn);
    this.oxEventHandler('oxOnValueChange', event);
  }
}
