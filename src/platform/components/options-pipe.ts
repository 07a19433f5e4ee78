import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import type { OxModel } from '@platform/core/model-object';

/** Lets the owner of a component answer single options of its template. */
export interface OxOptionsHook {
  transform(value: unknown, option: string, model?: OxModel): unknown;
}

/**
 * Asks the options hook for the value of an option; without a hook the given value counts. Further
 * arguments are those whose change asks again.
 */
@Pipe({ name: 'oxOptions' })
export class OxOptionsPipe implements PipeTransform {
  transform<T>(
    value: T,
    option: string,
    model?: OxModel,
    hook?: OxOptionsHook,
    ..._triggers: unknown[]
  ): T {
    return hook ? (hook.transform(value, option, model) as T) : value;
  }
}
