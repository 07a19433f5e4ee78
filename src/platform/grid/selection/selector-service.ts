import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';

/** What the selections of all grids share. */
@Injectable({ providedIn: 'root' })
export class OxGridSelectorService extends OxServiceBase {
  private readonly selectAllInProgress = new BehaviorSubject(false);

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxGridSelectorService', configKey: 'ox.grid.selector' };
  }

  /** Whether a grid is choosing all of its rows. */
  isSelectAllInProgress(): boolean {
    return this.selectAllInProgress.value;
  }

  /** The start is told at once, the end when what runs now is done. */
  setSelectAllInProgress(isInProgress: boolean): void {
    if (isInProgress) {
      this.selectAllInProgress.next(true);
    } else {
      setTimeout(() => this.selectAllInProgress.next(false));
    }
  }

  onSelectAllProgressChange(): Observable<boolean> {
    return this.selectAllInProgress.asObservable();
  }
}
