import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';

/** When a control hands a typed value on. */
export type OxModelUpdateOn = 'blur' | 'change';

interface OxDataModelConfig extends OxModel {
  rowMod: boolean;
  modelUpdateOn: OxModelUpdateOn;
  bindingEventValueDebounceTime: number;
}

/** The settings of the data layer. */
@Injectable({ providedIn: 'root' })
export class OxDataModelConfigService extends OxServiceBase<OxDataModelConfig> {
  private static instance?: OxDataModelConfigService;

  static current(): OxDataModelConfigService | undefined {
    return OxDataModelConfigService.instance;
  }

  constructor(sharedService: OxSharedService) {
    super(sharedService);
    OxDataModelConfigService.instance = this;
  }

  override getDefaultModel(): OxDataModelConfig {
    return {
      objectName: 'OxDataModelConfigService',
      configKey: 'ox.data.model',
      rowMod: false,
      modelUpdateOn: 'blur',
      bindingEventValueDebounceTime: 200,
    };
  }

  /** Whether new tables write the state of each changed row into the row. */
  get rowMod(): boolean {
    return this.model.rowMod;
  }

  setDefaultRowMod(rowMod: boolean): void {
    this.model.rowMod = rowMod;
  }

  get modelUpdateOn(): OxModelUpdateOn {
    return this.model.modelUpdateOn;
  }

  set modelUpdateOn(modelUpdateOn: OxModelUpdateOn) {
    this.model.modelUpdateOn = modelUpdateOn;
  }

  /** How long controls that update on each change wait before they take a new column value. */
  get bindingEventValueDebounceTime(): number {
    return this.model.bindingEventValueDebounceTime;
  }

  set bindingEventValueDebounceTime(milliseconds: number) {
    this.model.bindingEventValueDebounceTime = milliseconds;
  }
}
