/*
 * Hosts a caller's template in a slide-out panel and returns the outcome through the observer in
 * the model. There are two ways to the end: a call of complete, which cancelling also uses, and
 * the destruction of the component, which counts as cancelled. Both fetch the observer through
 * takeObserver, which removes it from the model, so whichever comes second finds nothing to
 * answer.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { OxTemplateOutlet } from '@platform/components/factories/template-outlet';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelContainerModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';

/** A slide-out panel that shows a template of its caller and answers once when it ends. */
@Component({
  selector: 'ox-base-sliding-panel-container',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxTemplateOutlet],
  template: `
    <div
      class="ox-component-top-element ox-shell-panel ox-base-sliding-panel-container"
      [class]="className"
    >
      <ox-base-sliding-panel [model]="model">
        @if (model.template) {
          <div class="ox-container-div">
            <ng-container *oxTemplateOutlet="model.template; context: { model }" />
          </div>
        }
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    .ox-container-div {
      height: 100%;
    }
  `,
})
export class OxBaseSlidingPanelContainerComponent
  extends OxBasePanel<OxSlidingPanelContainerModel>
  implements OnInit, OnDestroy
{
  private readonly shellService = inject(OxShellService);

  override getDefaultModel(): Partial<OxSlidingPanelContainerModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxBaseSlidingPanelContainerComponent',
      configKey: 'ox-wizard',
      onOkHandler: () => undefined,
      onCancelHandler: () => undefined,
      showTitle: true,
      showButtons: true,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // The template receives the model as its context, so its content can reach complete through
    // this reference, for example with false and the data entered.
    this.model.container = this;
    // Replaces any handler set before, so cancelling goes through complete and reaches the
    // observer.
    this.model.onCancelHandler = () => this.complete(true);
  }

  override ngOnDestroy(): void {
    // The panel was taken away without an answer.
    answer(this.takeObserver(), true);
    super.ngOnDestroy();
  }

  get className(): string {
    return this.model.className ?? '';
  }

  /** Closes the panel and tells its caller how it ended. */
  complete(cancelled: boolean, data?: unknown): void {
    // Taken before the panel is popped: if the removal destroys the component, ngOnDestroy finds
    // no observer and cannot report a cancel in place of the real result.
    const observer = this.takeObserver();
    this.shellService.popSlidePanel(this.model);
    answer(observer, cancelled, data);
  }

  /** Who waits for the answer; only the first who asks gets to know. */
  private takeObserver(): OxSlidingPanelContainerModel['observer'] {
    const { observer } = this.model;
    this.model.observer = undefined;
    return observer;
  }
}

function answer(
  observer: OxSlidingPanelContainerModel['observer'],
  cancelled: boolean,
  data?: unknown,
): void {
  // The value goes first, since an observer takes none after complete.
  observer?.next({ cancelled, data });
  observer?.complete();
}
