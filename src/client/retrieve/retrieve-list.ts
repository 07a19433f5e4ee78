import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { SearchService } from '@client/data/proxies/search-service';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import type { SearchRequest } from '@client/data/records/search-records';
import { ResultList } from '@client/shell/results/result-list';

/** What the user has searched for last, and found. */
@Injectable({ providedIn: 'root' })
export class RetrieveList extends ResultList {
  /** The request as the search panel handed it over, which the browser keeps with the screen. */
  origin?: string;
  private readonly searchService = inject(SearchService);

  protected override load(request: SearchRequest): Observable<ListAnswer | null | undefined> {
    return this.searchService.search(request, true);
  }
}
