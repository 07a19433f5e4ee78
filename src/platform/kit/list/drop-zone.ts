import { CdkDropList } from '@angular/cdk/drag-drop';
import { Directive, Input, inject } from '@angular/core';
import type { OnDestroy } from '@angular/core';

/** All lists of all zones. The library looks at them when a drag begins. */
const lists: CdkDropList[] = [];
const zones = new WeakMap<CdkDropList, OxDropZone>();

/** Lets a drop list exchange entries with the others of its zone, wherever on the page they are. */
@Directive({ selector: '[oxDropZone]' })
export class OxDropZone implements OnDestroy {
  /** The zone's name; a list without one keeps to itself. */
  @Input() oxDropZone?: string;
  /** Other zones whose entries may come, too. */
  @Input() oxDropZoneAccepts?: string[];

  private readonly list = inject(CdkDropList);

  constructor() {
    lists.push(this.list);
    zones.set(this.list, this);
    this.list.connectedTo = lists;
    this.list.enterPredicate = ({ dropContainer }) =>
      this.mayCome(zones.get(dropContainer)?.oxDropZone);
  }

  ngOnDestroy(): void {
    lists.splice(lists.indexOf(this.list), 1);
  }

  private mayCome(zone: string | undefined): boolean {
    return !!zone && (zone === this.oxDropZone || !!this.oxDropZoneAccepts?.includes(zone));
  }
}
