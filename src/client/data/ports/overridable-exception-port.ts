import { InjectionToken } from '@angular/core';
import type { OverridableException } from '@client/data/server/overridable-exception';

/** The panel that offers to send a request again in spite of the server's objection. */
export interface OverridableExceptionPort {
  open(exception: OverridableException): void;
}

export const OVERRIDABLE_EXCEPTION_PORT = new InjectionToken<OverridableExceptionPort>(
  'OverridableExceptionPort',
);
