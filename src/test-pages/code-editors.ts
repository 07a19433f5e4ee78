/*
 * Offers two code editors, one for a C# rule and one for JSON settings, bound to the columns rule
 * and settings of a data view named record that the surrounding screen has to provide. The list of
 * members feeds both the suggestions and the check of the rule, so what is suggested also passes.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxCSharpEditor } from '@platform/extras/code-editor/csharp-editor';
import type { OxCSharpEditorModel } from '@platform/extras/code-editor/csharp-editor-service';
import { OxJsonEditor } from '@platform/extras/code-editor/json-editor';

const members = ['Total', 'Customer'];

/** A rule for orders, whose members the editor knows, and settings with a schema. */
@Component({
  selector: 'app-test-code-editors',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCSharpEditor, OxJsonEditor],
  template: `
    <ox-csharp-editor labelText="Rule" [model]="rule" />
    <ox-json-editor labelText="Settings" oxbinding="record.settings" [schema]="schema" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(240px, 1fr));
      gap: 8px;
    }
  `,
})
export class TestCodeEditors {
  protected readonly rule: OxCSharpEditorModel = {
    oxBinding: 'record.rule',
    // Reports each name after 'order.' that is not in members. In 'order.Tax > 1' the match is at
    // index 0; 'order.' takes six characters and columns count from 1, so Tax runs from column 7
    // to 10, the end being exclusive.
    compile: async ({ value }) => {
      // As if a server did it, which takes its time.
      await fetch('sysconfig.json?check');
      return [...value.matchAll(/order\.(\w+)/g)]
        .filter(([, name]) => !members.includes(name))
        .map(({ index, 1: name }) => ({
          severity: 8,
          message: `An order has no '${name}'.`,
          startLineNumber: 1,
          startColumn: index + 7,
          endLineNumber: 1,
          endColumn: index + 7 + name.length,
        }));
    },
    getIntellisense: () => ({
      suggestions: members.map((label) => ({
        label,
        kind: 9,
        insertText: label,
        range: undefined!,
      })),
    }),
  };
  protected readonly schema = {
    type: 'object',
    properties: { copies: { type: 'number' } },
    additionalProperties: false,
  };
}
