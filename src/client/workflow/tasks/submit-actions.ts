/*
 * Offers three places to go after a submit and broadcasts the one chosen, closing the slide-out.
 * Clicks and the keys Enter and Space end in the same method, which reads the value from the radio
 * button itself. Arrow keys only move through the choices: a flag that their press sets and their
 * release clears keeps the clicks they cause from counting.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { ViewerEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { SubmitOption } from '@client/data/constants/user-preferences';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { appStrings } from '@client/strings/app-strings';

/** The slide-out in which the user chooses where to go once a submit has completed a workflow. */
@Component({
  selector: 'app-submit-actions',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxRadioButton],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="model">
        <div class="content">
          <ox-radio-button
            [verticalAlign]="true"
            [labelText]="strings.submitNextNoMoreItems"
            [data]="choices"
            [value]="chosen"
            (keydown)="useKey($event)"
            (keyup)="useKey($event)"
            (click)="isMoving || choose($event.target)"
          />
        </div>
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    .content {
      padding: var(--ox-space-2);
    }
  `,
})
export class SubmitActions extends OxBasePanel<OxSlidingPanelModel> {
  protected readonly strings = appStrings;
  /**
   * These values are broadcast as they stand and cast to the option type unchecked, so each must
   * be one that the listeners know.
   */
  protected readonly choices = [
    { value: 'submitNext:Referred', label: appStrings.submitNextReferredPage },
    { value: 'submitNext:Retrieve', label: appStrings.submitNextRetrieve },
    { value: 'submitNext:Workflow', label: appStrings.submitNextWorkflow },
  ];
  /**
   * Read once, when the panel is created, to mark the present choice. Pressing that one again
   * still counts, since the template listens for clicks and not for changes.
   */
  protected readonly chosen = inject(UserPreferenceService).read(userPreferences.workflowSubmit);
  /** Whether an arrow key goes through the choices. Browsers report that as a click, too. */
  protected isMoving = false;
  private readonly events = inject(VyrEventService);
  private readonly shell = inject(OxShellService);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'SubmitActions',
      configKey: 'app-submit-actions',
    };
  }

  /** Enter and Space take the choice that has the focus, which arrow keys move. */
  protected useKey(event: KeyboardEvent): void {
    const { key, repeat, target, type } = event;
    // Pressing ArrowDown sets this to true, so the click that follows is skipped; releasing it
    // sets false, and the next click of the mouse chooses again.
    this.isMoving = type === 'keydown' && key.startsWith('Arrow');
    // A key that is held down repeats its event. Ignoring repeats keeps an Enter still held from
    // an earlier press from choosing here.
    if (type === 'keydown' && !repeat && (key === 'Enter' || key === ' ')) {
      // Otherwise the browser could add a click of its own for the key, and the choice would be
      // made twice.
      event.preventDefault();
      this.choose(target);
    }
  }

  protected choose(target: EventTarget | null): void {
    // A press on a text is reported for the radio button beside it, too.
    if (target instanceof HTMLInputElement) {
      // Collapsing comes before the broadcast, as afterwards it could hit a panel that a listener
      // has just opened.
      this.shell.collapseSlidingPanel();
      this.events.broadcast(ViewerEvents.SubmitActionsSelected, target.value as SubmitOption);
    }
  }
}
