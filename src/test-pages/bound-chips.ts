import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { OxMultiSelect } from '@platform/components/multi-select/multi-select';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';

/** The readers of two memos. Whether they may change is only answered by a press. */
@Component({
  selector: 'app-test-bound-chips',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxMultiSelect],
  template: `
    <ox-multi-select labelText="Readers" oxbinding="memo.readers" />
    <button type="button" (click)="memos.row = 1 - memos.row">Other memo</button>
    <button type="button" (click)="answer.next(true)">Allow</button>
    <button type="button" (click)="answer.next(false)">Refuse</button>
    <output id="readers">{{ readers }}</output>
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: 24px;
    }
  `,
})
export class TestBoundChips {
  protected readonly answer = new Subject<boolean>();
  protected readonly memos = inject(OxDataViewModelService).add('memo', [
    { readers: 'Anna~Bruno' },
    { readers: 'Chloé' },
  ]);

  constructor() {
    this.memos.table.onColumnChanging(() => this.answer);
  }

  protected get readers(): string {
    return this.memos.data.map((memo) => memo['readers']).join(' | ');
  }
}
