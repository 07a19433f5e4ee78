import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import type { OxDataRow } from '@platform/data/tables/data-row';

interface WrittenText {
  binding: OxParsedBinding;
  formerText: unknown;
  dataRow?: OxDataRow;
}

/** Writes the text of a chosen entry into its column, and the former text when the value is refused. */
export class ChoiceTextColumn {
  private written?: WrittenText;

  constructor(private readonly control: OxBoundControlPort) {}

  write(binding: OxParsedBinding, text: unknown, dataRow?: OxDataRow): void {
    this.written = { binding, formerText: dataRow?.[binding.column ?? ''], dataRow };
    this.broadcast(binding, text, dataRow);
  }

  takeBack(): void {
    if (this.written) {
      const { binding, formerText, dataRow } = this.written;
      this.forget();
      this.broadcast(binding, formerText, dataRow);
    }
  }

  forget(): void {
    this.written = undefined;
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
