import { TestBed } from '@angular/core/testing';
import german from '@angular/common/locales/de';
import swiss from '@angular/common/locales/de-CH';
import french from '@angular/common/locales/fr';
import { addLocaleData } from '@platform/core/intl/locale-data';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { DataType } from '@client/data/enums/search-enums';
import { readTyped, writeTyped } from './typed-values';

const { Decimal, String: Text } = DataType;

describe('typed numbers', () => {
  addLocaleData(german, 'de');
  addLocaleData(swiss, 'de-CH');
  addLocaleData(french, 'fr');

  it.each([
    ['en-US', '2,033.12', '2033.12'],
    ['en-US', '1,25', '1,25'],
    ['en-US', '5%', '5%'],
    ['fr', '1234,5', '1234.5'],
    ['fr', '-2 033.12', '-2033.12'],
    ['de', '1.250', '1250'],
    ['de', '2,033.12', '2033.12'],
    ['de-CH', "1'250.50", '1250.50'],
    ['de-CH', '1’250.50', '1250.50'],
  ])('in %s, "%s" is kept as "%s"', (localeId, typed, plain) => {
    const intl = TestBed.inject(OxInternationalizationService);
    vi.spyOn(intl, 'localeId', 'get').mockReturnValue(localeId);
    expect(readTyped(typed, Decimal, intl)).toBe(plain);
    expect(readTyped(writeTyped('1.125', Decimal, intl), Decimal, intl)).toBe('1.125');
    expect(readTyped('1,250', Text, intl)).toBe('1,250');
  });
});
