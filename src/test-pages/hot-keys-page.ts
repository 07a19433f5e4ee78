/*
 * Registers three actions with the shell and shows which one ran last. The page draws no buttons
 * for them: it hands a title and the actions to the view service, and their callbacks write back
 * into the text that the template prints.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxViewService } from '@platform/shell/view/view-service';

/** A screen whose actions have keyboard shortcuts, or none. */
@Component({
  selector: 'app-test-hot-keys-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTextBox],
  template: `
    <div class="ox-view-content" style="padding: 16px">
      <ox-text-box labelText="Name" />
      <p>
        Done: <output>{{ done }}</output>
      </p>
    </div>
  `,
})
export class TestHotKeysPage {
  protected done = '';

  constructor() {
    const viewService = inject(OxViewService);
    viewService.model.view = { title: 'Test page' };
    viewService.setActionsModel({
      data: [this.action('Save', 'ctrl+s'), this.action('Next page', 'f2'), this.action('Print')],
    });
  }

  private action(caption: string, shortCut?: string): OxActionItem {
    // The caption doubles as id, so captions must differ. Print passes no shortcut, which leaves
    // shortCut undefined.
    return { id: caption, caption, shortCut, onAction: () => (this.done = caption) };
  }
}
