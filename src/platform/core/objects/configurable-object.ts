import { ReplaySubject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxSysConfigService } from '../start/sys-config-service';
import { copyProperties } from './copy-properties';
import { OxModelObject } from './model-object';
import type { OxModel } from './model-object';

/** Base of every platform object whose model takes values from a section of the configuration. */
export class OxConfigurableObject<TModel extends OxModel = OxModel> extends OxModelObject<TModel> {
  /** The merged configuration section, values that the model doesn't declare included. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  config: Record<string, any> = {};
  private readonly configured = new ReplaySubject<TModel>();

  constructor(protected readonly sysConfigService: OxSysConfigService) {
    super();
    void this.mergeConfigIntoModel();
  }

  /**
   * Emits the model after each merge of its configuration section. Earlier emissions are replayed,
   * so subscribers must cope with more than one.
   */
  onConfigured(): Observable<TModel> {
    return this.configured.asObservable();
  }

  /** Rebuilds the model from the given record, then merges the configuration section again. */
  mergeDefaultAndConfigIntoModel(model?: TModel): void {
    this.mergeDefaultIntoModel(model);
    void this.mergeConfigIntoModel();
  }

  /** Merges the configuration section into the model; completes on a later turn. */
  async mergeConfigIntoModel(): Promise<void> {
    const { configKey } = this.objectModel;
    if (!configKey) {
      return;
    }
    await this.sysConfigService.mergeSection(configKey, this.config);
    copyProperties(this.config, this.objectModel, { overwrite: true, onlyExisting: true });
    this.announceConfigured();
  }

  protected announceConfigured(): void {
    this.configured.next(this.objectModel);
  }

  /** Ends the configuration stream; a merge that completes later announces nothing. */
  protected destroyConfiguration(): void {
    this.configured.complete();
  }
}
