import { Injectable } from '@angular/core';
import { OxDeviceType, OxPlatformName } from '../enums/object-enums';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { containerGlobals, containerReadyEvent, isInContainer } from '../start/container';
import { isInDesktopShell } from '../start/desktop-shell';
import { describeBrowser, describeSystem } from './browser-description';
import type { OxBrowserDescription } from './browser-description';
import { isMobileBrowser } from './mobile-browser';

/** What the page runs in. */
export enum OxApplicationHost {
  Web = 'Web',
  Container = 'Container',
  DesktopShell = 'DesktopShell',
}

export interface OxFeatures {
  browserIsMobile?: boolean;
  supportsDragAndDrop?: boolean;
  transitionEvent: string | null;
  touchEvents: boolean;
  animationEvent: string | null;
  isPhone: boolean | null;
  platform: {
    app: OxApplicationHost | null;
    os: string | null;
    browser: OxBrowserDescription | null;
  };
  isHybridApp: boolean;
}

interface OxFeatureDetectionModel extends OxModel {
  features: OxFeatures;
}

// Style properties with the event that tells the end of what they start.
const transitionEvents = {
  transition: 'transitionend',
  OTransition: 'oTransitionEnd',
  MozTransition: 'transitionend',
  WebkitTransition: 'webkitTransitionEnd',
};
const animationEvents = {
  animation: 'animationend',
  OAnimation: 'oanimationend',
  MSAnimation: 'MSAnimationEnd',
  MozAnimation: 'mozAnimationEnd',
  WebkitAnimation: 'webkitAnimationEnd',
};

const tabletPattern =
  /ipad|tablet|kindle|playbook|silk|puffin|android(?!.*mobile)|windows(?!.*phone).*touch/;

/** Tells what device, system and browser the application runs on. */
@Injectable({ providedIn: 'root' })
export class OxFeatureDetectionService extends OxServiceBase<OxFeatureDetectionModel> {
  /** Whether all features have been worked out. */
  initialized = false;
  private readonly inputTypes = new Map<string, boolean>();

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  get features(): OxFeatures {
    return this.model.features;
  }

  /** Whether the page runs inside the container on an iPhone or another iOS device. */
  get isHybridAppIos(): boolean {
    const { isHybridApp, platform } = this.features;
    return (
      isHybridApp && (platform.os === OxPlatformName.IPhone || platform.os === OxPlatformName.IOs)
    );
  }

  override getDefaultModel(): OxFeatureDetectionModel {
    return {
      objectName: 'OxFeatureDetectionService',
      configKey: 'ox.feature.detection',
      features: {
        browserIsMobile: undefined,
        supportsDragAndDrop: undefined,
        transitionEvent: null,
        touchEvents: false,
        animationEvent: null,
        isPhone: null,
        platform: { app: null, os: null, browser: null },
        isHybridApp: false,
      },
    };
  }

  override onInitialize(): void {
    const { features } = this;
    this.browserIsMobile();
    this.supportsDragAndDrop();
    features.transitionEvent = findEndEvent(transitionEvents);
    features.animationEvent = findEndEvent(animationEvents);
    features.touchEvents = 'ontouchstart' in window || navigator.maxTouchPoints > 0;
    this.detectPlatform();
    features.isPhone = this.getDeviceType() === OxDeviceType.Phone;
    this.initialized = true;
    super.onInitialize();
  }

  getFeatures(): OxFeatures {
    return this.features;
  }

  /** Whether the page runs on a phone or tablet, for which the whole application is laid out. */
  browserIsMobile(): boolean {
    // The container's web view on an iPad calls itself a Mac.
    return (this.features.browserIsMobile ??=
      isInContainer() || isMobileBrowser(navigator.userAgent || navigator.vendor));
  }

  supportsDragAndDrop(): boolean {
    return (this.features.supportsDragAndDrop ??= 'draggable' in document.createElement('span'));
  }

  hasTouchEvents(): boolean {
    return this.features.touchEvents;
  }

  getAnimationEvent(): string | null {
    return this.features.animationEvent;
  }

  getTransitionEvent(): string | null {
    return this.features.transitionEvent;
  }

  /** The kind of device; inside the container every device counts as a phone. */
  getDeviceType(): OxDeviceType {
    const userAgent = this.features.platform.browser?.userAgent.toLowerCase() ?? '';
    if (tabletPattern.test(userAgent)) {
      return OxDeviceType.Tablet;
    }
    return this.browserIsMobile() ? OxDeviceType.Phone : OxDeviceType.AnyDevice;
  }

  /** The language that the user prefers in the browser. */
  getLocale(): string {
    return navigator.languages?.[0] ?? navigator.language;
  }

  /** Whether the browser has an input control of its own for the type. */
  inputSupportsType(type: string): boolean {
    if (!type) {
      return false;
    }
    let isSupported = this.inputTypes.get(type);
    if (isSupported === undefined) {
      const input = document.createElement('input');
      // An unknown type leaves the element a text input.
      input.type = type;
      isSupported = input.type === type;
      this.inputTypes.set(type, isSupported);
    }
    return isSupported;
  }

  private detectPlatform(): void {
    const { features } = this;
    if (isInContainer()) {
      features.platform = { app: OxApplicationHost.Container, os: null, browser: null };
      features.isHybridApp = true;
      this.readDeviceSystem();
    } else if (isInDesktopShell()) {
      features.platform = { app: OxApplicationHost.DesktopShell, os: null, browser: null };
    } else {
      const { appName, appVersion, userAgent } = navigator;
      features.platform = {
        app: OxApplicationHost.Web,
        os: describeSystem(appVersion),
        browser: describeBrowser(appName, appVersion, userAgent),
      };
    }
  }

  private readDeviceSystem(): void {
    const readName = () =>
      (containerGlobals()['device'] as { platform?: string } | undefined)?.platform;
    const { platform } = this.features;
    platform.os = readName() ?? null;
    // The container repeats this event for listeners that come late.
    document.addEventListener(containerReadyEvent, () => (platform.os = readName() ?? 'Unknown'), {
      once: true,
    });
  }
}

function findEndEvent(eventsByProperty: Record<string, string>): string | null {
  const { style } = document.createElement('div');
  const property = Object.keys(eventsByProperty).find((name) => name in style);
  return property ? eventsByProperty[property] : null;
}
