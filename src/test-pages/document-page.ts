/*
 * Shows the document named by the Id in the address and holds back navigation while its switch
 * says it is edited. Leaving is decided by a stream: true at once without edits, otherwise the
 * user's answer to a dialog. A panel can be opened by a button or, if the address has a panel
 * parameter, while the page is being constructed.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { defer, from, map, of } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxView } from '@platform/views/view/view';
import { askBeforeLeaving } from '@client/shell/ask-before-leaving';
import { TestDialog } from './shell-page';

/** One document at a time, which may have unsaved edits; a panel opens with the screen. */
@Component({
  selector: 'app-test-document-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AsyncPipe, OxButton, OxSwitch, OxView, RouterLink],
  template: `
    <ox-view [model]="{ title: 'Document' }">
      <p>Document {{ (query | async)?.Id }}</p>
      <ox-switch labelText="Edited" [(value)]="isEdited" />
      <p><a routerLink="." [queryParams]="{ Id: 2 }">Next document</a></p>
      <ox-button labelText="Go back" (oxOnClick)="steps.goBack()" />
      <ox-button labelText="Open panel" (oxOnClick)="openPanel()" />
    </ox-view>
  `,
})
export class TestDocumentPage {
  /**
   * Followed as a stream because the link to the next document changes only the query, and the
   * router then normally keeps this component instead of making a new one.
   */
  protected readonly query = inject(ActivatedRoute).queryParams;
  protected readonly steps = inject(OxBrowserSteps);
  protected isEdited = false;
  private readonly shellService = inject(OxShellService);

  constructor() {
    askBeforeLeaving(() => (this.isEdited ? this.askAboutEdits() : of(true)));
    // Looks at the snapshot once, so a panel parameter that arrives later on the same instance
    // opens nothing.
    if (inject(ActivatedRoute).snapshot.queryParamMap.has('panel')) {
      this.openPanel();
    }
  }

  protected openPanel(): void {
    const model: OxSlidingPanelModel = {
      title: 'Panel',
      onCancelHandler: () => this.shellService.popSlidePanel(model),
    };
    this.shellService.showSlidePanel(TestDialog, model);
  }

  private askAboutEdits() {
    // The dialog opens when the stream is subscribed to, not when it is created, and each
    // subscription asks anew. Only the action with the id default lets the user go.
    return defer(() => from(OxDialogService.confirm({ message: 'Drop the edits?' })!.promise)).pipe(
      map(({ action }) => action.id === 'default'),
    );
  }
}
