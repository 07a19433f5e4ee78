import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import type { OxTreeRecord, OxTreeViewModel } from './tree-model';

/** The text of a node. Owners change nodes in place, so it is read at every check. */
@Pipe({ name: 'oxTreeViewNodeText', pure: false })
export class OxTreeViewNodeTextPipe implements PipeTransform {
  transform(node: OxTreeRecord, _index: string, model: OxTreeViewModel): string {
    return String(node[model.textField ?? 'text'] ?? '');
  }
}
