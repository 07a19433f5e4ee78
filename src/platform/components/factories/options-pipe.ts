import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';

/** Lets the owner of a component decide about options that the component's template asks for. */
export interface OxOptionsHook {
  /** The value to use for the option; options that it doesn't know keep theirs. */
  transform<T>(value: T, option: string, model?: unknown): T;
}

/** Asks an options hook for a value; further arguments only make a template ask again. */
@Pipe({ name: 'oxOptions' })
export class OxOptionsPipe implements PipeTransform {
  transform<T>(
    value: T,
    option: string,
    model?: unknown,
    hook?: OxOptionsHook | null,
    ..._reasonsToAskAgain: unknown[]
  ): T {
    return hook?.transform ? hook.transform(value, option, model) : value;
  }
}
