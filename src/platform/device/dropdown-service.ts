import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { containerGlobals } from '@platform/core/start/container';

export interface OxNativeListOptions {
  /** The columns of the list; each a list of items to choose one from. */
  items: unknown[][];
  /** The field of an item that is shown. */
  displayKey: string;
  /** The text chosen at first, by column. */
  defaultItems: Record<number, string> | '';
}

/** What was chosen in one column. */
export interface OxNativeListChoice {
  index: number;
  description: string;
}

interface NativeListSelector {
  showSelector(
    options: OxNativeListOptions,
    onSuccess: (choices: OxNativeListChoice[]) => void,
    onError: (error: unknown) => void,
  ): void;
  hideSelector(): void;
}

/** The container's own list to choose from, shown above the page. */
@Injectable({ providedIn: 'root' })
export class OxDropdownService extends OxServiceBase {
  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxDropdownService', configKey: 'ox.dropdown' };
  }

  /** Shows the list and hands on what was chosen, one choice for each column. */
  getDropdownMobile(
    options: OxNativeListOptions,
    onSuccess: (choices: OxNativeListChoice[]) => void,
    onError: (error: unknown) => void,
  ): void {
    if (this.selector) {
      this.selector.showSelector(options, onSuccess, onError);
    } else {
      onError(new Error('The device offers no list selector.'));
    }
  }

  hideDropdownMobile(): void {
    this.selector?.hideSelector();
  }

  private get selector(): NativeListSelector | undefined {
    return containerGlobals()['SelectorCordovaPlugin'] as NativeListSelector | undefined;
  }
}
