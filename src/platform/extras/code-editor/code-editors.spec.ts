/*
 * Tests the editor fields on a host page with bound records, and the two language services
 * directly through the injector. The field tests open the dialog through the handler of the text
 * box and save by calling onSave, so they never create an editor of the library. What they check
 * is which record gets the text and when the editor is locked. The service tests cover a failing
 * check, the operators of buttons and the reading of JSON.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, throwError } from 'rxjs';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import { settle, showControls } from '../../../testing/control-page';
import type { OxCodeEditorHandle } from './code-editor-model';
import { OxCSharpEditor } from './csharp-editor';
import { OxCSharpEditorService } from './csharp-editor-service';
import type { OxCSharpEditorModel } from './csharp-editor-service';
import { OxExpressionButtonId } from './expression-buttons';
import { OxJsonEditor } from './json-editor';
import { OxJsonEditorService } from './json-editor-service';

/**
 * Reading the text is the one thing a check does with the editor before a failing compile ends it,
 * so the stub needs no model.
 */
const handle = { codeEditorInstance: { getValue: () => 'a' } } as unknown as OxCodeEditorHandle;

@Component({
  imports: [OxCSharpEditor, OxJsonEditor],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-csharp-editor oxbinding="order.rule" />
    <ox-json-editor oxbinding="order.settings" [readonly]="true" />
  `,
})
class HostComponent {
  @ViewChild(OxCSharpEditor) rule!: OxCSharpEditor;
  @ViewChild(OxJsonEditor) settings!: OxJsonEditor;
}

describe('code editors', () => {
  afterEach(() => vi.useRealTimers());

  it('save into the record that they were opened for', async () => {
    const { fixture, host, view } = await showControls(HostComponent, 'order', [
      { rule: 'a', settings: { copies: 1 } },
      { rule: 'b', settings: null },
    ]);
    const { rule, settings } = host;
    expect([rule, settings].map(({ textboxModel }) => textboxModel.value)).toEqual([
      'a',
      '{\n  "copies": 1\n}',
    ]);
    const save = (editor: OxCSharpEditor | OxJsonEditor, event: string) =>
      editor.onSave({ eventId: 'oxOnSave', model: {}, event });
    const open = ({ textboxModel }: OxCSharpEditor | OxJsonEditor) =>
      textboxModel.oxOnSearchBarClick!({ eventId: 'oxOnSearchBarClick', model: {}, event: {} });
    open(rule);
    // The first record was open when the view moves on. The save must therefore reach row 0, while
    // the text box already shows 'b' of row 1.
    view.row = 1;
    await settle(fixture);
    save(rule, 'a2');
    await settle(fixture);
    expect(rule.textboxModel.value).toBe('b');
    open(rule);
    // A text of spaces alone is stored as undefined, this time in row 1, which is current when the
    // editor opens.
    save(rule, '  ');
    open(settings);
    expect(settings.monacoEditorModel).toMatchObject({ readonly: true, showButtons: false });
    save(settings, '{"copies": 2}');
    await settle(fixture);
    expect(view.data).toEqual([
      { rule: 'a2', settings: { copies: 1 } },
      { rule: undefined, settings: { copies: 2 } },
    ]);
  });

  it('are locked with their record, also while they are open', async () => {
    const { fixture, host, view } = await showControls(HostComponent, 'order', [{ rule: 'a' }]);
    const { textboxModel, monacoEditorModel } = host.rule;
    textboxModel.oxOnSearchBarClick!({ eventId: 'oxOnSearchBarClick', model: {}, event: {} });
    expect(monacoEditorModel).toMatchObject({ readonly: false, showButtons: true });
    const { rule, readOnlyAction } = OxRowRuleFactory;
    // The rule matches the value 'a', so the field becomes read-only after the dialog was opened.
    // The lock is written into the same model object, which is why the reference taken above shows
    // the change.
    view.rules.set(rule("rule = 'a'", [readOnlyAction(['rule'])]));
    await settle(fixture);
    expect(monacoEditorModel).toMatchObject({ readonly: true, showButtons: false });
  });

  it('refuse a text whose check fails', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const service = TestBed.inject(OxCSharpEditorService);
    // The failure comes through the stream, not as an exception, and its message becomes the error
    // of the result.
    const compile: OxCSharpEditorModel['compile'] = () => throwError(() => new Error('No server'));
    const result = await firstValueFrom(service.onValidate({ compile }, handle));
    expect(result).toEqual({ valid: false, error: 'No server' });
  });

  it('give operators to the buttons of an expression builder', () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const { equalButton, plusButton, notButton } = OxExpressionButtonId;
    // The buttons start without an insert, so the plus button, which has no operator of its own,
    // ends with undefined.
    const buttons = [equalButton, plusButton, notButton].map((id) => ({ id, userData: {} }));
    TestBed.inject(OxCSharpEditorService).setButtonPanelInserts(buttons);
    expect(buttons.map(({ userData }) => userData)).toEqual([
      { insert: '==' },
      { insert: undefined },
      { insert: '!' },
    ]);
  });

  // A text that can't be parsed comes back unchanged, while '0' and a missing text both give an
  // empty string.
  it.each([
    ['{"a": 1}', { a: 1 }],
    ['{a', '{a'],
    ['0', ''],
    [undefined, ''],
  ])('read %s as JSON', (text, value) => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    expect(TestBed.inject(OxJsonEditorService).getJSONObject(text)).toEqual(value);
  });
});
