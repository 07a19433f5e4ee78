/*
 * Turns toast requests into calls to OxToastPresenter and keeps the configuration that the
 * presenter reads. The presenter starts with a copy of this service's model. Each request then
 * writes its shared options and one of two styles into that copy before its toast is created, so
 * the order of steps in `show` matters. A toast takes its options over when it is created, so
 * later requests leave its look alone.
 */
import { Injectable } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxToastPort, OxToastRequest } from '@platform/core/ports/toast-port';
import type { OxActiveToast } from './active-toast';
import { OxToast } from './toast';
import { ToastDefaults } from './toast-defaults';
import type { OxToastConfig, OxToastModel } from './toast-options';
import { OxToastPresenter } from './toast-presenter';

/** The options that count for all toasts from then on, whichever request brings them. */
const sharedOptions = [
  'preventDuplicates',
  'maxOpened',
  'autoDismiss',
  'newestOnTop',
  'resetTimeoutOnDuplicate',
] as const satisfies readonly (keyof OxToastConfig)[];

/** The look of a toast whose request names none. */
const plainStyle: OxToastConfig = {
  autoDismiss: false,
  newestOnTop: false,
  progressBar: false,
  tapToDismiss: false,
  extendedTimeOut: 1000,
  enableHtml: false,
};

/** The look of the platform's own notices, which `generalTemplate` asks for. */
const generalStyle: OxToastConfig = {
  autoDismiss: true,
  newestOnTop: true,
  progressBar: true,
  tapToDismiss: true,
  extendedTimeOut: 3000,
  enableHtml: true,
};

const kinds: readonly string[] = Object.values(OxToastType);

/** Shows short notices that close themselves. */
@Injectable({ providedIn: 'root' })
export class OxToastService extends OxServiceBase<OxToastModel> implements OxToastPort {
  constructor(
    sharedService: OxSharedService,
    private readonly presenter: OxToastPresenter,
  ) {
    super(sharedService);
    // A copy, because `show` writes into this object and would otherwise change the model.
    presenter.globalConfig = { ...this.model };
  }

  override getDefaultModel(): OxToastModel {
    // Later entries win: `timeOut` stays 3000 from ToastDefaults, `extendedTimeOut` becomes 1000
    // through the plain style, and `autoDismiss` ends up true although that style says false.
    return {
      objectName: 'OxToastService',
      configKey: 'ox.toast',
      ...new ToastDefaults({ ...plainStyle, autoDismiss: true, newestOnTop: true }),
      progressAnimation: 'decreasing',
      titleClass: 'toast-title',
      messageClass: 'toast-message',
      easing: 'ease-out',
      toastComponent: OxToast,
      onActivateTick: false,
      iconClasses: {
        [OxToastType.Error]: 'toast-error',
        [OxToastType.Info]: 'toast-info',
        [OxToastType.Success]: 'toast-success',
        [OxToastType.Warning]: 'toast-warning',
      },
    };
  }

  override onInitialize(): void {
    // Starts again from the model; what requests have written into the former copy is dropped.
    this.presenter.globalConfig = { ...this.model };
    super.onInitialize();
  }

  show(request: OxToastRequest): OxActiveToast {
    const { message, title, toastType } = request;
    // Taking `generalTemplate` out keeps it from the toast's options, and the rest is a new
    // object, so the class change below does not reach the caller's request.
    const { generalTemplate, ...options } = (request.toastConfig ?? {}) as OxToastConfig & {
      /** Whether the toast has the look of the platform's own notices. */
      generalTemplate?: boolean;
    };
    const config = this.presenter.globalConfig;
    for (const name of sharedOptions) {
      // Only undefined is skipped: a `maxOpened` of 0 counts and lifts an earlier limit.
      if (options[name] !== undefined) {
        Object.assign(config, { [name]: options[name] });
      }
    }
    // "wide" becomes "toast wide", while "toast-wide" stays as it is.
    if (options.toastClass && !options.toastClass.startsWith('toast')) {
      options.toastClass = `toast ${options.toastClass}`;
    }
    // The style goes into the shared configuration, not into `options`, so the request's own
    // values still win when the presenter merges both: `enableHtml: true` holds against the plain
    // style's false.
    Object.assign(config, generalTemplate ? generalStyle : plainStyle);
    return this.presenter.show(
      kinds.includes(toastType) ? toastType : OxToastType.Info,
      message,
      title,
      options,
    );
  }

  /**
   * Also takes away a toast that still waits for room; an unknown id changes nothing.
   */
  remove(toastId: number): void {
    this.presenter.remove(toastId);
  }
}
