/*
 * Renders the data-link field and hands it one new row after another, as happens when the panel is
 * rebuilt. The combo box and its list model outlive the rows, so the tests check what must be
 * reset between them and when the query has to run again.
 */
import { TestBed } from '@angular/core/testing';
import { pressKey } from '../../../testing/keys-and-inputs';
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
    // Leaves a result in the shared list model that lacks "Ash"; unless the next row empties it,
    // that value would not be shown.
    Object.assign(found, { data: [{ name: 'Elm' }], textField: 'name', valueField: 'name' });
    await show('Ash');
  });

  it('fills a list anew that is open while its row is built anew', () => {
    const loadSourcedFieldData = vi.fn();
    const fixture = TestBed.createComponent(DataLinkField);
    fixture.componentRef.setInput('model', { loadSourcedFieldData });
    const show = () => {
      const row = { value: 'Oak' };
      fixture.componentRef.setInput('row', row);
      fixture.detectChanges();
      return row;
    };
    show();
    show();
    expect(loadSourcedFieldData).not.toHaveBeenCalled();
    pressKey('ArrowDown', (fixture.nativeElement as HTMLElement).querySelector('input')!);
    const row = show();
    // Opening the list asks once, and the new row asks again because the list is still open. The
    // mock finds nothing, so the list stays empty and neither call is skipped.
    expect(loadSourcedFieldData).toHaveBeenCalledTimes(2);
    expect(loadSourcedFieldData).toHaveBeenLastCalledWith(row);
  });
});
