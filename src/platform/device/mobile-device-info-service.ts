import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { containerGlobals } from '@platform/core/start/container';

/** What the container's device plug-in tells. */
interface DevicePlugin {
  platform: string;
  model: string;
  uuid: string;
  version: string;
}

/** Tells about the phone or tablet. Ask only inside the container: a browser answers with nothing. */
@Injectable({ providedIn: 'root' })
export class OxMobileDeviceInfoService extends OxServiceBase {
  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxMobileDeviceInfoService', configKey: 'ox.mobile.deviceinfo' };
  }

  /** "Android" or "iOS" on the supported devices. */
  getDevicePlatform(): string {
    return this.read('platform');
  }

  getDeviceModel(): string {
    return this.read('model');
  }

  getDeviceUUID(): string {
    return this.read('uuid');
  }

  getDeviceVersion(): string {
    return this.read('version');
  }

  private read(name: keyof DevicePlugin): string {
    return (containerGlobals()['device'] as DevicePlugin | undefined)?.[name] ?? '';
  }
}
