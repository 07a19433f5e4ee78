import { CdkDrag, CdkDropList } from '@angular/cdk/drag-drop';
import { Directive, inject } from '@angular/core';

/** A list that takes part in a drop, with the records that it shows. */
export interface OxDropContainer<T> {
  data: T[];
  orientation: string;
}

/** Where a dragged entry came from and where it was dropped. */
export interface OxDropEvent<T> {
  previousIndex: number;
  currentIndex: number;
  previousContainer: OxDropContainer<T>;
  container: OxDropContainer<T>;
}

/** How long a finger rests on an entry before it drags it; until then it scrolls. */
const touchDelay = 300;

/** A list whose entries can be dragged to another place. Its owner moves the records on `oxOnDrop`. */
@Directive({
  selector: '[oxDropList]',
  hostDirectives: [
    {
      directive: CdkDropList,
      inputs: [
        'cdkDropListData: oxDropList',
        'cdkDropListOrientation: oxDropListOrientation',
        'cdkDropListDisabled: oxDropListDisabled',
        'cdkDropListEnterPredicate: oxDropListMayEnter',
      ],
      outputs: ['cdkDropListDropped: oxOnDrop'],
    },
  ],
})
export class OxDropList {}

/** An entry of such a list. */
@Directive({
  selector: '[oxDropListEntry]',
  hostDirectives: [
    {
      directive: CdkDrag,
      inputs: ['cdkDragData: oxDropListEntry', 'cdkDragDisabled: oxDragDisabled'],
    },
  ],
})
export class OxDropListEntry {
  constructor() {
    inject(CdkDrag).dragStartDelay = { touch: touchDelay, mouse: 0 };
  }
}
