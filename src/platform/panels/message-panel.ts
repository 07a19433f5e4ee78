/*
 * Fills in what a message panel needs before it is shown: default values, a way to close and an
 * "Ok" button. The caller's model comes first, and a default applies just where the model leaves a
 * gap. Closing goes through the shell service, which takes the panel's model off its stack, and
 * the model's onGone is told when the component is destroyed.
 */
import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { messagePanelStrings } from '@platform/core/strings/message-panel-strings';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxMessagePanelModel } from '@platform/shell/messages/message-panel-model';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import { OxTabStripTab } from '@platform/views/tab-strip/tab-strip-tab';

/** A slide-out panel with a message, and with its details if there are any. */
@Component({
  selector: 'ox-message-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxTabStrip, OxTabStripTab],
  templateUrl: './message-panel.html',
  styleUrl: './message-panel.scss',
})
export class OxMessagePanelComponent extends OxBasePanel<OxMessagePanelModel> {
  @Input() @ModelField() message?: string;
  @Input() @ModelField() detailsMessage?: string;
  @Input() @ModelField() summaryTabTitle?: string;
  @Input() @ModelField() detailsTabTitle?: string;

  protected readonly strings = messagePanelStrings;
  private readonly shellService = inject(OxShellService);

  /**
   * The base defaults are spread first, so that the values named here win over them.
   */
  override getDefaultModel(): Partial<OxMessagePanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxMessagePanelComponent',
      configKey: 'ox-message-panel',
      showTitle: true,
      showButtons: true,
      message: '',
    };
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    // Runs on destruction, so it doesn't depend on which button or call removed the panel.
    this.model.onGone?.();
  }

  /** Where the caller gave no handler, "Ok" and the close icon close the panel; Escape doesn't. */
  override initializeModel(): void {
    const { model } = this;
    const close = () => this.shellService.popSlidePanel(model);
    // With an onCancelHandler, oxOnClose is left as it is. Without one, an oxOnClose that the
    // caller has set still stays, since only a missing one is filled in.
    if (!model.onCancelHandler) {
      model.oxOnClose ??= close;
    }
    // An empty list of buttons counts as none. A caller's own buttons are kept and get no "Ok"
    // added.
    if (model.showButtons && !model.buttons?.length) {
      // An onOkHandler replaces the closing rather than preceding it: the button then calls just
      // the handler, with the model it needs to close the panel itself.
      const { onOkHandler = close } = model;
      model.buttons = [
        {
          id: 'btnOk',
          labelText: oxStrKey(messagePanelStrings.$id, 'ok'),
          oxOnClick: () => onOkHandler(model),
        },
      ];
    }
  }
}
