import { Pipe, inject } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { convertToDate } from '@platform/core/utils/conversions';

/** Writes dates and date texts in the short form of the current locale, all else as it is. */
@Pipe({ name: 'oxComboBoxDisplayValue' })
export class OxComboBoxDisplayValuePipe implements PipeTransform {
  private readonly international = inject(OxInternationalizationService);

  transform(value: unknown): unknown {
    const date = convertToDate(value);
    return date ? this.international.formatDate(date, 'd') : value;
  }
}
