import { Injectable } from '@angular/core';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { oxStrEqCi } from '@platform/core/utils/text';
import type { OxBindingEvent, OxParsedBinding } from './binding-event';

const specialCharacters = /[`!@#$%^&*()+\-=[\]{};':"\\|,.<>/?~]/;

/** Reads and compares binding texts, which name a column of a data view, or a whole view. */
@Injectable({ providedIn: 'root' })
export class OxBindingService extends OxServiceBase {
  /**
   * Reads "view.column", "[view].[column]" or a view alone. With `viewOnly` a plain text is a view
   * id as it stands, points included.
   */
  static parseBinding(text: string | null | undefined, viewOnly = false): OxParsedBinding {
    if (!text) {
      return { view: '', column: '', oxBinding: '' };
    }
    let view = text.trim();
    let column: string | undefined = '';
    if (view.startsWith('[') && view.endsWith(']')) {
      const [first, second] = view.match(/\[[^\]]*\]/g) ?? [];
      view = first?.slice(1, -1) ?? view;
      column = viewOnly || !second ? '' : second.slice(1, -1);
    } else if (!viewOnly) {
      [view, column] = view.split('.');
    }
    return { view, column, oxBinding: column ? `[${view}].[${column}]` : `[${view}]` };
  }

  static getBinding(view: string, column?: string): OxParsedBinding {
    if (column === undefined) {
      return OxBindingService.parseBinding(view);
    }
    const { view: name } = OxBindingService.parseBinding(view, true);
    return OxBindingService.parseBinding(`[${name}].[${column}]`);
  }

  /** The binding of a text that may name only a column, which then belongs to the default view. */
  static getColumnBinding(text: string, defaultView: string): OxParsedBinding {
    const binding = OxBindingService.parseBinding(text);
    return binding.view && binding.column
      ? binding
      : OxBindingService.getBinding(defaultView, binding.view);
  }

  static parseBindingColumn(text: string): string {
    const { view, column } = OxBindingService.parseBinding(text);
    return column || view;
  }

  static isViewEqual(first: string, second: string): boolean {
    return oxStrEqCi(
      OxBindingService.parseBinding(first).view,
      OxBindingService.parseBinding(second).view,
    );
  }

  /** Whether an event concerns a binding: its column, or with `viewOnly` any column of its view. */
  static isEventBindingEqual(
    event: Pick<OxBindingEvent, 'view' | 'column'>,
    binding: string | OxParsedBinding,
    viewOnly = false,
  ): boolean {
    const { view, column } = parsed(binding);
    return (
      oxStrEqCi(event.view, view) &&
      (viewOnly ||
        !event.column ||
        (Boolean(column) && oxStrEqCi(String(event.column), String(column))))
    );
  }

  /** Whether both name the same column; bindings to a whole view are never equal. */
  static isBindingEqual(
    first: string | OxParsedBinding | null | undefined,
    second: string | OxParsedBinding | null | undefined,
  ): boolean {
    if (!first || !second) {
      return !first && !second;
    }
    const [one, other] = [parsed(first), parsed(second)];
    return (
      oxStrEqCi(one.view, other.view) &&
      Boolean(other.column) &&
      oxStrEqCi(String(one.column), String(other.column))
    );
  }

  /** Why a text can't be the id of a data view, or nothing when it can. */
  static validateDataViewId(id: string): string | undefined {
    if (specialCharacters.test(id)) {
      return bindingText('dataViewIdFormatError');
    }
    return /^\d/.test(id) ? bindingText('dataViewIdNumericError') : undefined;
  }

  readonly parseBinding = OxBindingService.parseBinding;
  readonly getBinding = OxBindingService.getBinding;
  readonly getColumnBinding = OxBindingService.getColumnBinding;
  readonly parseBindingColumn = OxBindingService.parseBindingColumn;
  readonly isViewEqual = OxBindingService.isViewEqual;
  readonly isEventBindingEqual = OxBindingService.isEventBindingEqual;
  readonly isBindingEqual = OxBindingService.isBindingEqual;
  readonly validateDataViewId = OxBindingService.validateDataViewId;

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxBindingService', configKey: 'ox.binding' };
  }
}

function parsed(binding: string | OxParsedBinding): OxParsedBinding {
  return typeof binding === 'string' ? OxBindingService.parseBinding(binding) : binding;
}

function bindingText(key: string): string {
  return OxLocalizationService.getStringById(`OxBindingStrings~${key}`);
}
