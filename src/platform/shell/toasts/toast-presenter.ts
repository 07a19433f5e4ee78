import {
  ApplicationRef,
  EnvironmentInjector,
  Injectable,
  NgZone,
  createComponent,
  inject,
} from '@angular/core';
import type { ComponentRef } from '@angular/core';
import type { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxActiveToast } from './active-toast';
import { OxToastContainer } from './toast-container';
import type { OxToastConfig, OxToastOptions } from './toast-options';

/** Puts toasts on the page, and decides which of them may be there together. */
@Injectable({ providedIn: 'root' })
export class OxToastPresenter {
  /** Counts for every toast; a toast's own options come before it. */
  globalConfig: OxToastConfig = {};
  /** The open toasts from top to bottom. */
  readonly toasts: OxActiveToast[] = [];
  private readonly waiting: OxActiveToast[] = [];
  private readonly application = inject(ApplicationRef);
  private readonly injector = inject(EnvironmentInjector);
  private readonly zone = inject(NgZone);
  private container?: ComponentRef<OxToastContainer>;

  /** Shows a toast, or the one that shows the same message already. */
  show(
    kind: OxToastType,
    message: string,
    title: string | undefined,
    ownOptions: OxToastOptions,
  ): OxActiveToast {
    const { globalConfig } = this;
    const twin =
      globalConfig.preventDuplicates &&
      [...this.toasts, ...this.waiting].find((toast) => toast.message === message);
    return this.zone.run(() => {
      if (twin) {
        if (globalConfig.resetTimeoutOnDuplicate && this.toasts.includes(twin)) {
          twin.closeAfter();
        }
        return twin;
      }
      const toast = new OxActiveToast(
        kind,
        message,
        title,
        { ...globalConfig, ...withoutGaps(ownOptions) },
        globalConfig.iconClasses?.[kind] ?? '',
        (closed) => this.forget(closed),
      );
      this.waiting.push(toast);
      if (!this.hasRoom && globalConfig.autoDismiss) {
        this.oldest?.close();
      }
      this.fill();
      return toast;
    });
  }

  remove(toastId: number): void {
    [...this.toasts, ...this.waiting].find((toast) => toast.toastId === toastId)?.close();
  }

  private get hasRoom(): boolean {
    const { maxOpened } = this.globalConfig;
    return !maxOpened || this.toasts.length < maxOpened;
  }

  private get oldest(): OxActiveToast | undefined {
    return [...this.toasts].sort((one, other) => one.toastId - other.toastId)[0];
  }

  /** Opens the toasts that wait, as far as there is room. */
  private fill(): void {
    while (this.waiting.length && this.hasRoom) {
      const toast = this.waiting.shift()!;
      if (this.globalConfig.newestOnTop) {
        this.toasts.unshift(toast);
      } else {
        this.toasts.push(toast);
      }
      toast.closeAfter();
    }
    this.container ??= this.createContainer();
  }

  private forget(toast: OxActiveToast): void {
    for (const list of [this.toasts, this.waiting]) {
      const index = list.indexOf(toast);
      if (index >= 0) {
        list.splice(index, 1);
      }
    }
    this.fill();
  }

  private createContainer(): ComponentRef<OxToastContainer> {
    const container = createComponent(OxToastContainer, { environmentInjector: this.injector });
    container.setInput('toasts', this.toasts);
    document.body.append(container.location.nativeElement);
    this.application.attachView(container.hostView);
    return container;
  }
}

/** An option that is named but has no value leaves the global one. */
function withoutGaps(options: OxToastOptions): OxToastOptions {
  return Object.fromEntries(
    Object.entries(options).filter(([, value]) => value !== undefined && value !== null),
  );
}
