import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { SearchService } from '@client/data/proxies/search-service';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import { SearchRequest } from '@client/data/records/search-records';
import { ResultList } from '@client/shell/results/result-list';

/** Leads from a request to the text that it was read from. Copies have it, too; it is never sent. */
const source = Symbol('source');

type ReadRequest = SearchRequest & { [source]?: string };

/** What the user has searched for last, and found. */
@Injectable({ providedIn: 'root' })
export class RetrieveList extends ResultList<ReadRequest> {
  /**
   * The search that was run last, in JSON text. When it has failed, its user corrects it or tries again,
   * though the rows are those of the one before.
   */
  lastRun?: string;
  private readonly searchService = inject(SearchService);

  /**
   * What is searched for, as the search panel handed it over in JSON text. The browser keeps the same with
   * the screen.
   */
  get origin(): string | undefined {
    return this.wanted?.[source];
  }

  /** Runs a request, or a saved search, that is given as JSON text. */
  run(text: string, settings: Partial<SearchRequest>): void {
    this.lastRun = text;
    const request = new SearchRequest({ ...JSON.parse(text), ...settings });
    this.search(Object.assign(request, { [source]: text })).subscribe();
  }

  override clear(): void {
    super.clear();
    this.lastRun = undefined;
  }

  protected override load(request: SearchRequest): Observable<ListAnswer | null | undefined> {
    return this.searchService.search(request, true);
  }
}
