import { HttpClient } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { BehaviorSubject, catchError, delay, map, mergeMap, of, switchMap, take } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxLogService } from '../log/log-service';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';

/** A feature as the flag service describes it. */
export interface OxFeature {
  id: string;
  environments?: { production?: { enabled?: boolean } };
}

export type OxFeatureMap = ReadonlyMap<string, OxFeature>;

/** The flag service and its project, and the flags that count without it. */
interface OxFeatureFlagConfig {
  flagServiceUrl?: string;
  flagServiceKey?: string;
  product?: string;
  baseVersion?: string;
  features?: Record<string, boolean>;
}

/**
 * Answers whether a feature is switched on: by the hosted flag service once its answer is there,
 * until then and for flags unknown to it by the configuration.
 */
@Injectable({ providedIn: 'root' })
export class OxFeatureFlagService extends OxServiceBase {
  readonly delayInMilliSeconds = 500;
  readonly featureFlags$ = new BehaviorSubject<OxFeatureMap>(new Map());
  defaultConfig: OxFeatureFlagConfig = {};
  flagMap?: OxFeatureMap;
  /** Whether the features have been loaded. */
  isFlagSet = false;

  constructor(
    sharedService: OxSharedService,
    private readonly http: HttpClient,
    private readonly logService: OxLogService,
  ) {
    super(sharedService);
  }

  private get flagServiceHeaders(): Record<string, string> {
    return { Authorization: `Bearer ${this.defaultConfig.flagServiceKey}` };
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxFeatureFlagService', configKey: 'ox.featureflag' };
  }

  override onInitialize(): void {
    this.initializeFlagSource();
    super.onInitialize();
  }

  /**
   * The flag's value, and later ones when the features arrive. Before they have, the default comes
   * after a short wait, so that a fast answer spares the caller the change.
   */
  getFeatureFlagByKey(key: string): Observable<boolean | undefined> {
    if (this.isFlagSet) {
      return of(this.answer(this.flagMap!, key));
    }
    return this.featureFlags$.pipe(
      mergeMap((flags) => {
        const answer = of(this.answer(flags, key));
        return this.isFlagSet ? answer : answer.pipe(delay(this.delayInMilliSeconds));
      }),
    );
  }

  loadFeatureFlags(): Observable<OxFeatureMap> {
    return this.featureFlags$;
  }

  /** Flags can't be written. */
  saveFeatureFlags(_key: string, _value: boolean): Observable<string> {
    return of('Method not implemented.');
  }

  getDefaultFeatureFlag(key: string): boolean {
    const features = this.defaultConfig.features ?? {};
    return Object.hasOwn(features, key) ? features[key] : false;
  }

  /** Whether the feature is on in production; nothing when its entry doesn't say. */
  getComputedFeatureFlag(flags: OxFeatureMap, key: string): boolean | undefined {
    return flags.get(key)?.environments?.production?.enabled;
  }

  private answer(flags: OxFeatureMap, key: string): boolean | undefined {
    return flags.has(key)
      ? this.getComputedFeatureFlag(flags, key)
      : this.getDefaultFeatureFlag(key);
  }

  private getProjectName(): string {
    return `${this.defaultConfig.product}-${this.defaultConfig.baseVersion}`;
  }

  private initializeFlagSource(): void {
    this.defaultConfig = this.configObject();
    if (!this.defaultConfig.flagServiceUrl || !this.defaultConfig.flagServiceKey) {
      return;
    }
    this.loadFeatures()
      .pipe(
        catchError((error: unknown) => {
          this.logService.warn('The feature flags could not be loaded.', error);
          return of(undefined);
        }),
      )
      .subscribe((features) => {
        if (features) {
          this.flagMap = new Map(features.map((feature) => [feature.id, feature]));
          this.featureFlags$.next(this.flagMap);
          this.isFlagSet = true;
        }
      });
  }

  /** The features of the configured project, or nothing when the flag service has no such project. */
  private loadFeatures(): Observable<OxFeature[] | undefined> {
    return this.request<{ projects?: { id: string; name: string }[] }>('projects').pipe(
      map(({ projects }) => projects?.find(({ name }) => name === this.getProjectName())),
      switchMap((project) =>
        project
          ? this.request<{ features?: OxFeature[] }>(
              `features?projectId=${encodeURIComponent(project.id)}`,
            )
          : of(undefined),
      ),
      map((answer) => answer?.features),
    );
  }

  private request<T>(operation: string): Observable<T> {
    const address = `${this.defaultConfig.flagServiceUrl}/api/v1/${operation}`;
    return this.http.get<T>(address, { headers: this.flagServiceHeaders }).pipe(take(1));
  }
}
