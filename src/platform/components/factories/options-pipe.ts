import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';

/** Lets the owner of a component decide about options that the component's template asks for. */
export interface OxOptionsHook {
  /** The value to use for the option; options that it doesn't know keep theirs. */
  transform(value: any, option: string, model?: any): any;
}

/** Asks an options hook for a value; further arguments only make a template ask again. */
@Pipe({ name: 'oxOptions' })
export class OxOptionsPipe implements PipeTransform {
  transform(
    value: any,
    option: string,
    model?: unknown,
    hook?: OxOptionsHook | null,
    ..._reasonsToAskAgain: unknown[]
  ): any {
    return hook?.transform ? hook.transform(value, option, model) : value;
  }
}
