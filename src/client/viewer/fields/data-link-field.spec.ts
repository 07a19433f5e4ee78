import { TestBed } from '@angular/core/testing';
import type { ContentFieldView } from './content-field-view';
import { DataLinkField } from './data-link-field';

describe('DataLinkField', () => {
  it('shows the value of each document, whatever was found for the one before', async () => {
    const fixture = TestBed.createComponent(DataLinkField);
    const show = async (value: string) => {
      const row = { value } as ContentFieldView;
      fixture.componentRef.setInput('row', row);
      fixture.detectChanges();
      await fixture.whenStable();
      const { value: text } = (fixture.nativeElement as HTMLElement).querySelector('input')!;
      expect(text).toBe(value);
      return row.sourcedFieldModel!;
    };
    fixture.componentRef.setInput('model', {});
    const found = await show('Oak');
    Object.assign(found, { data: [{ name: 'Elm' }], textField: 'name', valueField: 'name' });
    await show('Ash');
  });
});
