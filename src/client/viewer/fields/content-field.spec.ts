/*
 * Renders the fields panel with plain objects in place of its view model and checks what the page
 * then shows. One test follows a typed date through rebuilt rows and a change of document, the
 * other looks for the reason of a refusal beside a list.
 */
import { TestBed } from '@angular/core/testing';
import { ContentField } from './content-field';
import { ContentFieldName, ContentFieldTags } from './content-field-view';

describe('ContentField', () => {
  it('forgets a date that cannot be read when another document comes', () => {
    const fixture = TestBed.createComponent(ContentField);
    const row = { fieldName: ContentFieldName.DueDate, tag: ContentFieldTags.DatePicker };
    const model = { contentTypes: [], documentGetPackage: {}, fieldViews: [{}] };
    const show = (Id: string) => {
      // The model object stays the same while its rows are new each time, so keeping the editor
      // can't depend on the row's identity.
      Object.assign(model, { documentGetPackage: { Version: { Id } }, fieldViews: [{ ...row }] });
      fixture.detectChanges();
      const page = fixture.nativeElement as HTMLElement;
      return page.querySelector<HTMLInputElement>('ox-date-picker input')!;
    };
    fixture.componentRef.setInput('contentFieldsVM', model);
    const input = show('1');
    // No input event is sent, so only the element holds this text and the row never learns of it.
    input.value = '31 March';
    expect(show('1')).toBe(input);
    expect(show('2').value).toBe('');
  });

  it('says why an entry of a list is refused', () => {
    const fixture = TestBed.createComponent(ContentField);
    const row = { listName: 'Days', value: 'soon', validationErrorMsg: 'Date value is invalid' };
    fixture.componentRef.setInput('contentFieldsVM', { contentTypes: [], fieldViews: [row] });
    fixture.detectChanges();
    const page = fixture.nativeElement as HTMLElement;
    expect(page.querySelector('app-dropdown')!.textContent).toContain(row.validationErrorMsg);
  });
});
