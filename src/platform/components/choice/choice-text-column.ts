import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { isSameValue } from '../base/same-value';
import type { ChoiceEntries, OxEntryRecord } from './choice-entries';
import type { OxChoiceModel } from './choice-model';

interface ChoiceControl extends OxBoundControlPort {
  getModel(): OxChoiceModel;
  getParsedBinding(): OxParsedBinding | undefined;
  readonly entries: ChoiceEntries;
}

/**
 * The column that receives the text of the chosen entry, where a control has one: the text is written
 * just before the value, and the former text again when the value is refused.
 */
export class ChoiceTextColumn {
  constructor(private readonly control: ChoiceControl) {}

  private get binding(): OxParsedBinding | undefined {
    const { oxBindingTextColumn, textField, valueField } = this.control.getModel();
    const binding = this.control.getParsedBinding();
    if (!oxBindingTextColumn || !textField || !valueField || !binding) {
      return undefined;
    }
    const textBinding = OxBindingService.getColumnBinding(oxBindingTextColumn, binding.view);
    return OxBindingService.isBindingEqual(textBinding, binding) ? undefined : textBinding;
  }

  /** Whether the column says something else than the entry of the value. */
  isOutdated(value: unknown): boolean {
    const { binding } = this;
    return (
      !!binding &&
      (this.readColumn(binding) ?? '') !== (this.control.entries.textOfValue(value) ?? '')
    );
  }

  /** What the record says of its value, for a list that lacks that. */
  storedEntry(value: unknown): OxEntryRecord | undefined {
    const { binding, control } = this;
    const { textField, valueField } = control.getModel();
    const text = this.readColumn(binding);
    const isStored = isSameValue(this.readColumn(control.getParsedBinding()), value);
    return text && isStored ? { [valueField!]: value, [textField!]: text } : undefined;
  }

  private readColumn(binding: OxParsedBinding | undefined): unknown {
    return binding?.column ? dataLayer.model?.view(binding)?.get(binding.column) : undefined;
  }

  /** Writes the text that belongs to a value meant for the record. Returns what takes it back. */
  write(value: unknown, dataRow?: OxDataRow): (() => void) | undefined {
    const { binding, control } = this;
    const valueBinding = control.getParsedBinding();
    const text = control.entries.textOfValue(value);
    if (!binding || !valueBinding) {
      return undefined;
    }
    // Neither the user's own text has an entry, nor what the record holds and the list lacks.
    const isOwnText = !!control.getModel().allowCustom && !!value;
    const isStored = isSameValue(dataRow?.[valueBinding.column ?? ''], value);
    if (text === undefined && (isOwnText || isStored)) {
      return undefined;
    }
    // A column of another view takes the text in that view's own row.
    const isSameView = OxBindingService.isViewEqual(binding.view, valueBinding.view);
    const row = isSameView ? dataRow : dataLayer.model?.view(binding)?.dataRow();
    const formerText = row?.[binding.column ?? ''];
    this.broadcast(binding, text ?? '', row);
    return () => this.broadcast(binding, formerText, row);
  }

  private broadcast(binding: OxParsedBinding, text: unknown, dataRow?: OxDataRow): void {
    OxBindingEventService.broadcast({
      event: OxBindingEventType.ValueChanging,
      view: binding.view,
      column: binding.column,
      value: text,
      sourceType: OxBindingSourceType.OxValue,
      source: this.control,
      dataRow,
    });
  }
}
