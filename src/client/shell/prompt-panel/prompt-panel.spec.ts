import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import { settle } from '../../../testing/control-page';
import { pressKey } from '../../../testing/keys-and-inputs';
import type { PromptDialogBody } from './prompt-dialog-body';
import { PromptPanel } from './prompt-panel';

describe('PromptPanel', () => {
  afterEach(() => vi.useRealTimers());

  it('hands each answer to its own entry, where the caller reads it', async () => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    const countries = [
      { id: 'd', name: 'Germany' },
      { id: 'f', name: 'France' },
    ];
    const dialogBody: PromptDialogBody = {
      message: ['Submit <b>all</b>?'],
      checkBoxPrompt: [
        { checkBoxPrompt: { labelText: 'Ask again' }, checked: [true] },
        { checkBoxPrompt: { labelText: 'Tell others' }, checked: [true, false] },
      ],
      textAreaPrompt: [
        { textAreaLabel: 'Reason', textAreaPrompt: { rows: 3 }, textAreaModelData: ['none'] },
      ],
      selectionPrompt: [
        {
          selectionLabel: 'Country',
          selectionPrompt: { textField: 'name', valueField: 'id', data: countries },
          selectionData: ['d'],
        },
      ],
    };
    const model = new GenericDialogViewModel({ title: 'Submit', dialogBody });
    const fixture = TestBed.createComponent(PromptPanel);
    fixture.componentRef.setInput('model', model);
    await settle(fixture);
    const page: HTMLElement = fixture.nativeElement;
    expect(page.textContent).toContain('Submit <b>all</b>?');
    const boxes = Array.from(page.querySelectorAll<HTMLInputElement>('[type=checkbox]'));
    expect(boxes.map(({ checked }) => checked)).toEqual([true, false]);
    boxes.forEach((box) => box.click());
    const reason = page.querySelector('textarea')!;
    expect(reason.value).toBe('none');
    reason.value = 'late';
    reason.dispatchEvent(new Event('change'));
    const country = page.querySelector<HTMLInputElement>('app-combo-box input')!;
    expect(country.value).toBe('Germany');
    country.focus();
    country.value = 'Fr';
    country.dispatchEvent(new InputEvent('input', { bubbles: true }));
    fixture.detectChanges();
    pressKey('Enter', country);

    fixture.componentInstance.getData();
    expect(model.data).toEqual([
      [{ label: 'Country', data: 'f' }],
      [{ label: 'Reason', data: 'late' }],
      [
        { label: 'Ask again', data: false },
        { label: 'Tell others', data: true },
      ],
    ]);
  });
});
