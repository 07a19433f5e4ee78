import { Directive, Input } from '@angular/core';
import { ModelField } from './model-field';
import { OxValueComponent } from './value-component';
import type { OxValueModel } from './value-component';

export interface OxTrueValueModel extends OxValueModel {
  /** The value that means checked; without it the value itself is true or false. */
  trueValue?: unknown;
}

/** A check control whose checked value can be chosen. */
@Directive()
export abstract class OxTrueValueComponent<
  TModel extends OxTrueValueModel = OxTrueValueModel,
> extends OxValueComponent<TModel> {
  @Input() @ModelField() trueValue?: unknown;

  /** The checked state that a change event carries. */
  protected getValueFromChangeEvent(event: Event): boolean {
    return (event.target as HTMLInputElement).checked;
  }

  getTrueValue(value: unknown): unknown {
    return this.trueValue === undefined ? value : value === this.trueValue;
  }

  /** What form and column get for the control's own value. */
  protected valueOfState(value: unknown): unknown {
    if (this.trueValue === undefined) {
      return value;
    }
    return value === true ? this.trueValue : !this.trueValue;
  }

  override registerOnChange(onChange: (value: unknown) => void): void {
    super.registerOnChange((value) => onChange(this.valueOfState(value)));
  }

  protected override valueFromForm(value: unknown): TModel['value'] {
    return this.getTrueValue(value);
  }

  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    if (eventId === 'oxOnValueChange' && this.trueValue !== undefined) {
      this.onChange(this.getValueFromChangeEvent(event as Event));
    }
    super.oxEventHandler(eventId, event, outputName);
  }

  protected override vGetValueForBinding(value: unknown): unknown {
    return this.valueOfState(value);
  }
}
