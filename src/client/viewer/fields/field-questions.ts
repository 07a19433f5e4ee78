import { Injector, inject, runInInjectionContext } from '@angular/core';
import { EMPTY, filter, map, switchMap, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { sentText } from '@client/data/conversions/date-text';
import { AdministrationService } from '@client/data/proxies/administration-service';
import { DataLinkService } from '@client/data/proxies/data-link-service';
import { SystemMaintenanceService } from '@client/data/proxies/system-maintenance-service';
import { resultOf, textOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { createChoices, createLookup } from './data-link-lookup';

/** A pause in typing, in milliseconds, after which an outside source is asked. */
const typingPause = 300;

/** What the fields of a document ask the server. Make it as a field: it uses `inject`. */
export class FieldQuestions {
  private readonly administrationService = inject(AdministrationService);
  private readonly dataLinkService = inject(DataLinkService);
  private readonly systemMaintenanceService = inject(SystemMaintenanceService);
  private readonly injector = inject(Injector);
  private readonly lookup = new ServerQuestion();

  get isLookingUp(): boolean {
    return this.lookup.isBusy;
  }

  /** The id of a new value. */
  createId(): Observable<string> {
    return this.askBesideOthers(this.systemMaintenanceService.GetSequentialGuid()).pipe(
      map(textOf),
    );
  }

  /** The texts of a custom list. */
  getCustomList(name: string): Observable<string[]> {
    return this.askBesideOthers(this.administrationService.getCustomList(name)).pipe(
      map((answer) => (resultOf(answer)?.Items ?? []).map(sentText)),
    );
  }

  /**
   * What a query of an outside source finds, by the text that is being typed if there is one. Nothing
   * comes when it finds nothing, or when another question follows.
   */
  executeDatalinkQuery(queryId: string, lookupText = ''): Observable<OxComboBoxModel> {
    const pause = timer(lookupText ? typingPause : 0);
    return this.lookup.ask(pause.pipe(switchMap(() => this.findChoices(queryId, lookupText))));
  }

  private findChoices(queryId: string, lookupText: string): Observable<OxComboBoxModel> {
    return this.dataLinkService.getDataLinkQuery(queryId).pipe(
      switchMap((query) => {
        const lookup = createLookup(queryId, resultOf(query)?.QueryDefinition, lookupText);
        return lookup
          ? this.dataLinkService.executeQuery(lookup.request).pipe(
              map((answer) => createChoices(resultOf(answer) ?? {}, lookup)),
              filter((choices) => choices !== undefined),
            )
          : EMPTY;
      }),
    );
  }

  /** A question of its own, since one question drops the one before it. */
  private askBesideOthers<T>(question: Observable<T>): Observable<T> {
    return runInInjectionContext(this.injector, () => new ServerQuestion()).ask(question);
  }
}
