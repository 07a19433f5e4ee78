import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxButtonGroup } from '@platform/inputs/button-group/button-group';
import type { OxButtonGroupItem } from '@platform/inputs/button-group/button-group';
import { OxSplitButton } from '@platform/inputs/split-button/split-button';
import type { OxSplitButtonItem } from '@platform/inputs/split-button/split-button';

/** Buttons that offer more than one thing to do. */
@Component({
  selector: 'app-test-buttons',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButtonGroup, OxSplitButton],
  template: `
    <section class="buttons">
      <ox-split-button
        labelText="Submit"
        [data]="submitItems"
        (oxOnClick)="done.push('Submit')"
        (oxOnItemClick)="done.push($event.event.text)"
        (focus)="done.push('focus')"
        (blur)="done.push('blur')"
      />
      <ox-split-button labelText="Northern Paper" [data]="suppliers" [itemToCaption]="true" />
      <ox-split-button labelText="Export" [data]="suppliers" [disabled]="true" />
      <ox-button-group labelText="Pages" [data]="pageItems" (oxOnClick)="showPages($event.event)" />
      <output id="done">{{ done.join(' ') }}</output>
    </section>
  `,
  styles: `
    .buttons {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 8px;
      margin-bottom: 24px;
    }
  `,
})
export class TestButtons {
  /** What was done, in this order. */
  protected readonly done: string[] = [];
  protected readonly submitItems: OxSplitButtonItem[] = [
    { text: 'Submit only' },
    { text: 'Submit and next', icon: 'mdi-check', click: () => this.done.push('next') },
    { text: 'Submit for all', readonly: true, click: () => this.done.push('all') },
    { text: 'Submit later', disabled: true },
    { text: 'Submit twice', hidden: true },
  ];
  protected readonly pageItems: OxButtonGroupItem[] = [
    { labelText: 'Thumbnails', style: OxButtonStyle.Toggle, selected: true },
    { title: 'Refresh', icon: 'mdi mdi-refresh' },
    { labelText: 'Print', disabled: true },
    { labelText: 'Save', style: OxButtonStyle.Primary },
  ];
  protected readonly suppliers = [
    'Northern Paper',
    'Association of the independent paper makers of the northern counties',
  ];

  protected showPages({ labelText, title, selected }: OxButtonGroupItem): void {
    this.done.push(`${labelText || title}:${selected}`);
  }
}
