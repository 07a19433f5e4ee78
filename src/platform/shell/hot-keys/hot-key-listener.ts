import { Injectable, NgZone, inject } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxHotKeyElementType } from '@platform/core/enums/shell-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxShellService } from '../shell-service';
import { OxViewLockService } from '../view/view-lock-service';
import type { OxHotKeyItem } from './hot-key';
import { combinationsOf, isMacOS, isTyping } from './shortcut';

/** Hears the keys of the whole page and runs the hot keys that they call. */
@Injectable({ providedIn: 'root' })
export class OxHotKeyListener implements OnDestroy {
  private readonly dialogs = inject(OxDialogService);
  private readonly features = inject(OxFeatureDetectionService);
  private readonly shellService = inject(OxShellService);
  private readonly viewLock = inject(OxViewLockService);
  private readonly zone = inject(NgZone);
  private stop?: () => void;

  ngOnDestroy(): void {
    this.stop?.();
  }

  /** Answers key presses from now on; the function gives the hot keys of a combination. */
  listen(hotKeysOf: (combination: string) => readonly OxHotKeyItem[]): void {
    const answer = (event: KeyboardEvent) => this.answer(event, hotKeysOf);
    // Controls, popups and dialogs have their keys first.
    this.zone.runOutsideAngular(() => document.addEventListener('keydown', answer));
    this.stop = () => document.removeEventListener('keydown', answer);
  }

  private answer(
    event: KeyboardEvent,
    hotKeysOf: (combination: string) => readonly OxHotKeyItem[],
  ): void {
    // What the browser fills in by itself it reports as a key press without a key.
    if (!event.key || event.defaultPrevented || this.dialogs.previous()) {
      return;
    }
    const isMac = isMacOS(this.features);
    if (isTyping(event, isMac)) {
      return;
    }
    for (const combination of combinationsOf(event, isMac)) {
      const called = hotKeysOf(combination).filter((hotKey) => this.isMeant(hotKey, event));
      if (called.length > 0) {
        this.zone.run(() => this.run(called, event));
        return;
      }
    }
  }

  private run(hotKeys: readonly OxHotKeyItem[], event: KeyboardEvent): void {
    if (this.viewLock.preventEventIfLockInProgress(event)) {
      return;
    }
    event.preventDefault();
    // A key that is held down counts once.
    if (!event.repeat) {
      hotKeys.forEach((hotKey) => hotKey.callback?.(hotKey));
    }
  }

  private isMeant(hotKey: OxHotKeyItem, event: KeyboardEvent): boolean {
    const target = event.target as Element;
    const { elementType, tagNames } = hotKey;
    const isTagMeant =
      !tagNames?.length || tagNames.some((name) => name.toUpperCase() === target.tagName);
    const isView = elementType === OxHotKeyElementType.View;
    return isTagMeant && isInScope(hotKey, target) && !(isView && this.isViewCovered(target));
  }

  /** Whether a panel lies over the screen, or the key was pressed in one. */
  private isViewCovered(target: Element): boolean {
    const { sidebarComponent, slidingPanelComponent } = this.shellService.shell;
    return (
      !!target.closest('ox-sliding-panel') ||
      !!slidingPanelComponent?.showOverlay ||
      (!!sidebarComponent?.isExpanded && !sidebarComponent.isPinned)
    );
  }
}

function isInScope({ elementType, elementId, element }: OxHotKeyItem, target: Element): boolean {
  switch (elementType) {
    case undefined:
    case OxHotKeyElementType.Shell:
      return !element || element.contains(target);
    case OxHotKeyElementType.View:
      return true;
    default:
      return !!target.closest(`.${CSS.escape([elementType, elementId].filter(Boolean).join('-'))}`);
  }
}
