import type { OxValueModel } from '@platform/components/base/value-component';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import type { OxDateControlModel } from '@platform/inputs/date-field/date-control';
import type { OxNumericBoxModel } from '@platform/inputs/numeric-box/numeric-box';
import type { OxGridColumn, OxGridValueKind } from '../model/grid-column';

/** What an editor shows, and whether the user may change it. */
export interface OxEditorSettings {
  kind: OxGridValueKind | undefined;
  value: unknown;
  title: string;
  /** Whether the editor stands in a form, where it needs a label. */
  hasLabel: boolean;
  disabled: boolean;
}

/** The model of the control that edits a column's value. */
export function createEditorModel(column: OxGridColumn, settings: OxEditorSettings): OxValueModel {
  const { kind, title, hasLabel, disabled, value } = settings;
  const common: OxValueModel = {
    isEmbeddedOnGrid: true,
    name: column.field,
    value: value ?? null,
    ariaLabel: title,
    labelText: hasLabel ? title : '',
    required: column.editOptions?.required,
    disabled,
  };
  return column.dropDown
    ? Object.assign(column.dropDown, common, { disabled: disabled || column.dropDown.disabled })
    : { ...common, ...modelOfKind(column, kind) };
}

/** A drop-down column lends its own model. The function returned gives it back as it was. */
export function noteLoan({ dropDown }: OxGridColumn): () => void {
  const { disabled, labelText, value } = dropDown ?? {};
  return () => dropDown && Object.assign(dropDown, { disabled, labelText, value });
}

function modelOfKind(column: OxGridColumn, kind: OxGridValueKind | undefined): OxValueModel {
  const { numberFormat, maxLength } = column.editOptions ?? {};
  switch (kind) {
    case 'numeric': {
      const { decimals, min, max } = numberFormat ?? {};
      const model: OxNumericBoxModel = { format: column.formatMask, decimals, min, max };
      return { ...model, spinners: false, step: 0 } as OxNumericBoxModel;
    }
    case 'date':
    case 'customdatetime': {
      const model: OxDateControlModel = { format: column.format ?? (kind === 'date' ? 'd' : 'g') };
      return model;
    }
    case 'boolean':
      return {};
    default: {
      const model: OxTextBoxModel = { maxLength, masked: column.masked };
      return model;
    }
  }
}
