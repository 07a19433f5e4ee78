import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  output,
} from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { Utilities } from '@client/data/conversions/utilities';
import { appStrings } from '@client/strings/app-strings';

/** Says that an upload failed and why, until the user tries again or returns to the options. */
@Component({
  selector: 'app-upload-failure-message',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton],
  host: { role: 'alert' },
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--ox-space-1);
      border-radius: var(--ox-radius);
      padding: var(--ox-space-2);
      background: var(--ox-color-error-soft);
    }

    p {
      margin: 0;
      color: var(--ox-color-error);
      overflow-wrap: anywhere;
    }

    .reason {
      color: var(--ox-color-text);
      white-space: pre-line;
    }
  `,
  template: `
    <p [innerHTML]="shownMessage"></p>
    @for (reason of reasons(); track reason) {
      <p class="reason">{{ reason }}</p>
    }
    @if (isRetryUseful) {
      <p class="reason">{{ waysOn }}</p>
    }
    <ox-button
      [id]="buttonId()"
      [block]="true"
      [buttonStyle]="OxButtonStyle.Outline"
      [labelText]="strings.ok"
      (oxOnClick)="ok.emit()"
    />
  `,
})
export class UploadFailureMessage implements AfterViewInit {
  /** One of the client's own texts, with its markup. Its last line asks to try again. */
  readonly message = input.required<string>();
  readonly reasons = input<Iterable<string>>([]);
  readonly buttonId = input<string>();
  /** The label of the button that tries again. */
  readonly retryLabel = input.required<string>();

  readonly ok = output<void>();

  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly strings = appStrings;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Who has pressed a button below a long form would miss it. */
  ngAfterViewInit(): void {
    this.element.scrollIntoView({ block: 'nearest' });
  }

  /** What is too large for the server stays so. */
  protected get isRetryUseful(): boolean {
    const reasons = [...this.reasons()];
    return !reasons.length || reasons.some((reason) => reason !== this.strings.tooLargeForServer);
  }

  protected get shownMessage(): string {
    return this.isRetryUseful ? this.message() : this.message().replace(/<br.*/, '');
  }

  protected get waysOn(): string {
    const { strings } = this;
    return Utilities.FormatString(strings.waysOnAfterFailure, this.retryLabel(), strings.ok);
  }
}
