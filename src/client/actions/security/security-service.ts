/*
 * Sends an item's security information back to the server with another class, then announces
 * success and has the result list refreshed. Both happen only after the answer has been accepted,
 * so a refusal reaches the subscriber as an error without either.
 */
import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { RetrieveEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import type { SecurityInformation } from '@client/data/proxies/document-service';
import { appStrings } from '@client/strings/app-strings';
import { whenAccepted } from '../refusal';

/** Changes who may see a document, package, folder or inbox. */
@Injectable({ providedIn: 'root' })
export class SecurityService {
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);

  /** Without a class, it is taken off. All else goes back as it came. */
  change(information: SecurityInformation, SecurityClassId?: string): Observable<unknown> {
    // The order counts: the later properties replace those from the spread. If the information
    // came with class 'a' and no class is passed, the request holds undefined and not 'a'. The
    // spread makes a new object, so the caller's information stays unchanged.
    const request = { ...information, SecurityClassId, ModifiedOn: null };
    return this.documentService.setSecurityInformation(request).pipe(
      whenAccepted(),
      tap(() => {
        this.notices.succeed(appStrings.changeSecuritySuccess);
        this.events.broadcast(RetrieveEvents.RefreshGridResult);
      }),
    );
  }
}
