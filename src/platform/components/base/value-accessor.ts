import { forwardRef } from '@angular/core';
import type { ExistingProvider, Type } from '@angular/core';
import { NG_VALIDATORS, NG_VALUE_ACCESSOR } from '@angular/forms';

/** Lets screens use a control as a two-way form value; for the `providers` of its component. */
export function provideValueAccessor(control: () => Type<unknown>): ExistingProvider {
  return { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(control), multi: true };
}

/** Lets forms ask a control, which has a method `validate`, whether its value is refused. */
export function provideValidator(control: () => Type<unknown>): ExistingProvider {
  return { provide: NG_VALIDATORS, useExisting: forwardRef(control), multi: true };
}
