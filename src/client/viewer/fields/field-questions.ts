import { Injector, inject, runInInjectionContext } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { sentText } from '@client/data/conversions/date-text';
import { AdministrationService } from '@client/data/proxies/administration-service';
import { SystemMaintenanceService } from '@client/data/proxies/system-maintenance-service';
import { resultOf, textOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { FieldLookup } from './field-lookup';

/** What the fields of a document ask the server. Make it as a field: it uses `inject`. */
export class FieldQuestions {
  private readonly administrationService = inject(AdministrationService);
  private readonly systemMaintenanceService = inject(SystemMaintenanceService);
  private readonly injector = inject(Injector);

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

  /** Looks for the values of a field that an outside source has. */
  createLookup(): FieldLookup {
    return runInInjectionContext(this.injector, () => new FieldLookup());
  }

  /** A question of its own, since one question drops the one before it. */
  private askBesideOthers<T>(question: Observable<T>): Observable<T> {
    return runInInjectionContext(this.injector, () => new ServerQuestion()).ask(question);
  }
}
