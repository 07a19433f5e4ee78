import { CdkDrag, CdkDragHandle, CdkDropList, CdkDropListGroup } from '@angular/cdk/drag-drop';
import { Directive, ElementRef, inject } from '@angular/core';
import { findScrollFrames } from './scroll-frames';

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

/**
 * A list whose entries can be dragged to another place. Its owner moves the records on `oxOnDrop`, and
 * never draws the list anew during a drag. `oxOnSort` comes outside Angular's zone.
 */
@Directive({
  selector: '[oxDropList]',
  hostDirectives: [
    {
      directive: CdkDropList,
      inputs: [
        'cdkDropListData: oxDropList',
        'cdkDropListOrientation: oxDropListOrientation',
        'cdkDropListDisabled: oxDropListDisabled',
        'cdkDropListSortingDisabled: oxDropListSortingDisabled',
        'cdkDropListEnterPredicate: oxDropListMayEnter',
      ],
      outputs: ['cdkDropListDropped: oxOnDrop', 'cdkDropListSorted: oxOnSort'],
    },
  ],
})
export class OxDropList {
  constructor() {
    const list = inject(CdkDropList)._dropListRef;
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Whoever scrolls the list, a panel or the page, does so too when an entry is dragged to the edge.
    list.beforeStarted.subscribe(() => list.withScrollableParents(findScrollFrames(element)));
  }
}

/** An entry of such a list. Its events reach the list that it came from. */
@Directive({
  selector: '[oxDropListEntry]',
  hostDirectives: [
    {
      directive: CdkDrag,
      inputs: ['cdkDragData: oxDropListEntry', 'cdkDragDisabled: oxDragDisabled'],
      outputs: ['cdkDragStarted: oxOnEntryDrag', 'cdkDragDropped: oxOnEntryDrop'],
    },
  ],
})
export class OxDropListEntry {
  constructor() {
    inject(CdkDrag).dragStartDelay = { touch: touchDelay, mouse: 0 };
  }
}

/** The part of an entry by which it is dragged, where the rest of it has controls of its own. */
@Directive({ selector: '[oxDropListHandle]', hostDirectives: [CdkDragHandle] })
export class OxDropListHandle {}

/** Lets all lists inside it exchange their entries. */
@Directive({ selector: '[oxDropListGroup]', hostDirectives: [CdkDropListGroup] })
export class OxDropListGroup {
  private readonly lists: ReadonlySet<CdkDropList> = inject(CdkDropListGroup)._items;

  /** Whether an entry is being dragged, until its drop is told. */
  get isDragging(): boolean {
    return [...this.lists].some((list) => list._dropListRef.isDragging());
  }
}
