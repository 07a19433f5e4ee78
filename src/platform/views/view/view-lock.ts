import {
  ChangeDetectionStrategy,
  Component,
  Input,
  TemplateRef,
  ViewChild,
  inject,
} from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentModel } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxShellService } from '@platform/shell/shell-service';
import { OX_PANEL_HOST } from '@platform/shell/side-bar/sidebar-model';
import type { OxSlidingPanelContainerModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxViewLockService } from '@platform/shell/view/view-lock-service';
import { OxViewLockStrings } from '@platform/shell/view/view-lock-strings';
import { OxViewLockTarget } from '@platform/shell/view/view-lock-target';

export interface OxViewLockModel extends OxComponentModel {
  /** Whether the overlay lies over a slide-out panel, not over the main view. */
  inSlidingPanel?: boolean;
  /** The instance id of that panel. */
  panelInstanceId?: string;
  /** Whether the panel frames another application, which draws its own lock. */
  containsIFrame?: boolean;
  /** Whether this application runs in a frame; set by the overlay. */
  inIframe?: boolean;
}

/**
 * Covers a view or a slide-out panel while running work locks it. When that takes very long, it asks
 * the user whether to go on waiting.
 */
@Component({
  selector: 'ox-view-lock',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCheckBox],
  templateUrl: './view-lock.html',
  styleUrl: './view-lock.scss',
})
export class OxViewLock extends OxBaseComponent<OxViewLockModel> implements OnInit, OnDestroy {
  @Input() @ModelField() inSlidingPanel?: boolean;

  @ViewChild('oxFallbackTemplate', { static: true })
  private readonly fallbackTemplate!: TemplateRef<unknown>;

  protected readonly strings = OxViewLockStrings;
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  protected isLocked = false;
  protected isIndicating = false;
  protected doNotAskMeAgainValue = false;
  private readonly activities = inject(OxGenericActivityService);
  private readonly lockService = inject(OxViewLockService);
  private readonly panelHost = inject(OX_PANEL_HOST, { optional: true });
  private readonly settings = inject(OxLocalStorageService);
  private readonly shellService = inject(OxShellService);
  private target = this.lockService.mainView;
  private fallbackTimer?: ReturnType<typeof setTimeout>;
  private question?: OxSlidingPanelContainerModel;

  override getDefaultModel(): Partial<OxViewLockModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxViewLock',
      configKey: 'ox-view-lock',
      inSlidingPanel: false,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    model.inIframe = this.shellService.isIframe;
    if (model.inSlidingPanel && model.panelInstanceId) {
      this.followPanel(model.panelInstanceId);
    }
    if (!model.containsIFrame) {
      this.followLock();
    }
    const handlerId = this.activities.registerHandler(
      OxActivityPhase.onActivity,
      () => this.settings.clear(OxViewLockStrings.userLockUIPreferenceStorageKey),
      undefined,
      OxGenericActivityId.ClearUserLockUIPreference,
    );
    this.subs.sink = () => this.activities.unregisterHandler(handlerId);
  }

  override ngOnDestroy(): void {
    this.lockService.removePanel(this.target);
    clearTimeout(this.fallbackTimer);
    super.ngOnDestroy();
  }

  protected get isInPanel(): boolean {
    return !!(this.model.inSlidingPanel || this.model.inIframe);
  }

  /** A configured colour; without one the style sheet's counts. */
  protected colorOf(setting: 'overlayColor' | 'indicatorColor'): string | null {
    const color = this.lockService.model[setting];
    return color === 'initial' ? null : color;
  }

  /** The panel is what work locks while its side bar is open. */
  private followPanel(panelInstanceId: string): void {
    const target = new OxViewLockTarget(panelInstanceId);
    this.target = target;
    if (!this.panelHost) {
      this.lockService.addPanel(target);
      return;
    }
    this.subs.sink = this.panelHost.expansionChanges.subscribe((isExpanded) => {
      if (isExpanded) {
        this.lockService.addPanel(target);
      } else {
        this.lockService.removePanel(target);
      }
    });
  }

  private followLock(): void {
    this.subs.sink = this.lockService.lockChangesOf(this.target).subscribe((isLocked) => {
      if (isLocked === this.isLocked) {
        return;
      }
      this.isLocked = isLocked;
      clearTimeout(this.fallbackTimer);
      const { disableFallbackMechanism, fallbackTimeout } = this.lockService.model;
      if (isLocked && !disableFallbackMechanism) {
        this.fallbackTimer = setTimeout(() => void this.answerLongLock(), fallbackTimeout);
      } else if (!isLocked) {
        this.closeQuestion();
      }
    });
    this.subs.sink = this.lockService
      .indicatorChangesOf(this.target)
      .subscribe((isIndicating) => (this.isIndicating = isIndicating));
  }

  // The question after a long time

  private async answerLongLock(): Promise<void> {
    if (!this.lockService.shouldShowFallbackPanel(this.model.panelInstanceId)) {
      return;
    }
    const remembered = this.settings.get<boolean>(OxViewLockStrings.userLockUIPreferenceStorageKey);
    if (remembered) {
      this.lockService.unlock(this.target);
    } else if (remembered === undefined) {
      await this.askUser();
    }
  }

  /** Asks on top of whatever is open, so that nothing typed in a locked panel is lost. */
  private async askUser(): Promise<void> {
    const { OxBaseSlidingPanelContainerComponent } =
      await import('@platform/panels/sliding-panel-container');
    if (!this.isLocked) {
      return;
    }
    const question: OxSlidingPanelContainerModel = {
      title: OxViewLockStrings.fallbackSlidingPanelTitle,
      status: OxMessageStatus.Warning,
      hideClose: true,
      showTitle: true,
      showButtons: true,
      template: this.fallbackTemplate,
      buttons: [
        {
          labelText: OxViewLockStrings.yesButton,
          oxOnClick: () => {
            this.answer(true);
            this.lockService.unlock(this.target);
          },
        },
        {
          labelText: OxViewLockStrings.noButton,
          style: OxButtonStyle.Secondary,
          oxOnClick: () => this.answer(false),
        },
      ],
    };
    this.question = question;
    this.shellService.pushSlidePanel(OxBaseSlidingPanelContainerComponent, question);
  }

  private answer(unlock: boolean): void {
    this.closeQuestion();
    if (this.doNotAskMeAgainValue) {
      this.settings.set(OxViewLockStrings.userLockUIPreferenceStorageKey, unlock);
    }
    this.doNotAskMeAgainValue = false;
  }

  private closeQuestion(): void {
    if (this.question) {
      this.shellService.popSlidePanel(this.question);
      this.question = undefined;
    }
  }
}
