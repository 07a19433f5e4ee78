import { Injectable, inject } from '@angular/core';
import { OxShellService } from '@platform/shell/shell-service';
import type { OverridableExceptionPort } from '@client/data/ports/overridable-exception-port';
import type { OverridableException } from '@client/data/server/overridable-exception';
import { SlidePanelModel } from '@client/data/slide-panel-model';

/** Opens the panel that lets the user insist on a refused request. */
@Injectable({ providedIn: 'root' })
export class OverridableExceptionPanelOpener implements OverridableExceptionPort {
  private readonly shell = inject(OxShellService);

  async open(exception: OverridableException): Promise<void> {
    const { OverridableExceptionPanel } = await import('./overridable-exception-panel').catch(
      (failure: unknown) => {
        // Nobody can insist, so who waits for the answer must go on without one.
        exception.answer.complete();
        throw failure;
      },
    );
    this.shell.pushSlidePanel(
      OverridableExceptionPanel,
      new SlidePanelModel({ title: '', data: exception }),
    );
  }
}
