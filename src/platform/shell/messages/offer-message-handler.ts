import { Injector, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';

/**
 * Lets everybody have a message presented by an activity. The service that does it comes with the
 * first message, and then takes this handler's place.
 */
export function offerMessageHandler(): void {
  const injector = inject(Injector);
  const { HandleMessage } = OxGenericActivityId;
  inject(OxGenericActivityService).registerHandler(
    OxActivityPhase.onActivity,
    async (message: unknown) => {
      const { OxMessageHandlerService } = await import('./message-handler-service');
      return firstValueFrom(injector.get(OxMessageHandlerService).handleMessage(message));
    },
    HandleMessage,
    HandleMessage,
  );
}
