/*
 * Takes the text from the data of the panel's model when it starts, formats it once and shows it
 * in a scrollable block. Later changes to the model's data don't reach the screen. As there is
 * nothing to confirm, every answer the model has a handler for here closes the panel.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { tryParse } from '@client/data/conversions/json';

/** Shows a text of the log whole, and JSON in lines that can be read. */
@Component({
  selector: 'app-grid-cell-information',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <pre tabindex="0" [attr.aria-label]="model.title">{{ text }}</pre>
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    pre {
      box-sizing: border-box;
      height: 100%;
      margin: 0;
      padding: var(--ox-space-2);
      overflow: auto;
      font-size: var(--ox-font-size-small);
      overflow-wrap: anywhere;
      white-space: pre-wrap;
      user-select: text;
    }
  `,
})
export class LogTextPanel extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected text = '';
  private readonly shell = inject(OxShellService);

  /**
   * The base defaults are spread first, so that the two names below win over them.
   */
  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'LogTextPanel',
      configKey: 'app-grid-cell-information',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    this.text = toReadableText(String(model.data));
    // One function serves all three answers. It holds on to the model read above, so it removes
    // this very panel from the stack.
    model.onOkHandler =
      model.onCancelHandler =
      model.onNoHandler =
        () => {
          this.shell.collapseSlidingPanel();
          this.shell.popSlidePanel(model);
        };
  }
}

/**
 * JSON objects and arrays are written again with an indent of four: {"a":1} becomes three lines.
 * Other parsed values are shown as plain text.
 */
function toReadableText(text: string): string {
  // A falsy result, such as a parsed 0, false or null, falls back to the text itself. This also
  // keeps null, whose type is 'object', out of the next line.
  const value = tryParse(text) || text;
  return typeof value === 'object' ? JSON.stringify(value, undefined, 4) : String(value);
}
