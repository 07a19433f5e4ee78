/*
 * Names the action that can't be done here and fetches a direct link to the document whenever an
 * input changes. The link is kept until the user presses the button, so opening needs no wait for
 * the server at that moment.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { OnChanges } from '@angular/core';
import { oxFormat } from '@platform/core/utils/text';
import { AdministrationService } from '@client/data/proxies/administration-service';
import { SubmitPackage } from '@client/data/records/send-records';
import { textOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';

/** Tells that a task needs another program, and leads to the document in the web client. */
@Component({
  selector: 'app-unsupported-task',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <p>{{ message }}</p>
    <button type="button" class="link-button" (click)="openDocument()">
      {{ strings.clickToViewInBrowser }}
    </button>
  `,
  styleUrl: '../../../platform/components/link-button.scss',
  styles: `
    p {
      margin: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class UnsupportedTask implements OnChanges {
  /** What the document waits for. */
  readonly actionName = input('');
  /**
   * Without an id, the request for the link goes out with an empty list of documents.
   */
  readonly documentId = input<string | null>(null);

  protected readonly strings = appStrings;
  private address = '';
  private readonly administration = inject(AdministrationService);
  private readonly loadingAddress = new ServerQuestion();

  ngOnChanges(): void {
    const documentId = this.documentId();
    const DocumentIds = documentId ? [documentId] : [];
    const EmailOptions = { IsDirectLink: true };
    // The former link is dropped before the next one is asked for. A press in between then can't
    // open the document that was shown before.
    this.address = '';
    this.loadingAddress
      .ask(this.administration.getProxyLink(new SubmitPackage({ DocumentIds, EmailOptions })))
      .subscribe((address) => (this.address = textOf(address)));
  }

  protected get message(): string {
    return oxFormat(appStrings.workflowTaskNotSupported, this.actionName());
  }

  /**
   * Opens nothing until a link has arrived, and ignores one whose scheme is neither http nor
   * https, such as 'file:'.
   */
  protected openDocument(): void {
    if (/^https?:/i.test(this.address)) {
      // On a device this leaves the application for the browser.
      window.open(this.address, '_system');
    }
  }
}
