import { inject } from '@angular/core';
import { firstValueFrom, map, of, switchMap, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { DataLinkService } from '@client/data/proxies/data-link-service';
import { resultOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { createChoices, createLookup } from './data-link-lookup';

/** A pause in typing, in milliseconds, after which an outside source is asked. */
const typingPause = 300;

/** Looks in an outside source for the values of one field. Make it where `inject` can be used. */
export class FieldLookup {
  private readonly dataLinkService = inject(DataLinkService);
  private readonly question = new ServerQuestion();
  private text = '';
  private answer = Promise.resolve<OxComboBoxModel | undefined>(undefined);

  /** Whether an answer is awaited. */
  get isBusy(): boolean {
    return this.question.isBusy;
  }

  /**
   * The list of what a query finds by a text, or of all there is; without entries when that is nothing.
   * There is no list when the query fails, or when another text follows.
   */
  find(queryId: string, text: string): Promise<OxComboBoxModel | undefined> {
    if (!this.isBusy || text !== this.text) {
      this.text = text;
      const pause = timer(text ? typingPause : 0);
      this.answer = firstValueFrom(
        this.question.ask(pause.pipe(switchMap(() => this.findChoices(queryId, text)))),
        { defaultValue: undefined },
      );
    }
    return this.answer;
  }

  private findChoices(queryId: string, text: string): Observable<OxComboBoxModel> {
    const nothing = { data: [] };
    return this.dataLinkService.getDataLinkQuery(queryId).pipe(
      switchMap((query) => {
        const lookup = createLookup(queryId, resultOf(query)?.QueryDefinition, text);
        return lookup
          ? this.dataLinkService
              .executeQuery(lookup.request)
              .pipe(map((answer) => createChoices(resultOf(answer) ?? {}, lookup) ?? nothing))
          : of(nothing);
      }),
    );
  }
}
