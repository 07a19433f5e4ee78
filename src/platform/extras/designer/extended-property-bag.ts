import { forkJoin, map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { processOxPromise } from '@platform/core/utils/streams';
import { logFailure } from '@platform/data/log-failure';
import type { OxRowRule } from '@platform/data/rules/row-rule';
import { OxPropertyType } from './property-descriptor';
import type {
  OxComponentDescriptor,
  OxPropertyChange,
  OxPropertyExtension,
  OxPropertyHooks,
  OxPropertyModel,
  OxPropertyValidation,
} from './property-descriptor';

/**
 * A component's descriptor and the extensions that apply to it, as one. It merges them when it is
 * asked and leaves theirs as they are, since all sheets share them.
 */
export class OxExtendedPropertyBag implements OxComponentDescriptor {
  readonly propertyType = OxPropertyType.OxExtendedPropertyBag;

  constructor(
    private readonly descriptor: OxComponentDescriptor,
    readonly extensions: OxPropertyExtension[] = [],
  ) {}

  get propertyModel(): OxPropertyModel {
    return Object.assign({}, ...this.parts.map(({ propertyModel }) => propertyModel));
  }

  get rowRules(): OxRowRule[] {
    return this.parts.flatMap(({ rowRules }) => rowRules ?? []);
  }

  get arrayIndexer(): string | undefined {
    return this.descriptor.arrayIndexer;
  }

  validate(args?: unknown): OxPropertyValidation | undefined {
    let merged: OxPropertyValidation | undefined;
    for (const part of this.parts) {
      const result = part.validate?.(args);
      if (merged && result) {
        merged = {
          ...merged,
          isValid: merged.isValid && result.isValid,
          invalidProperties: { ...merged.invalidProperties, ...result.invalidProperties },
        };
      } else {
        merged ??= result;
      }
    }
    return merged;
  }

  /** Whether the change may go ahead, by the answers that are there at once. */
  propertyChanging(change: OxPropertyChange): boolean {
    return !this.parts.some((part) => refuses(part, change));
  }

  /** Delivers the change once all hooks are done with it. */
  propertyChanged(change: OxPropertyChange): Observable<OxPropertyChange> {
    const streams = this.parts.flatMap((part) => part.propertyChanged?.(change) ?? []);
    return streams.length ? forkJoin(streams).pipe(map(() => change)) : of(change);
  }

  getDefaultModel(): object {
    return Object.assign({}, ...this.parts.map((part) => part.getDefaultModel?.()));
  }

  initialize(args?: unknown): void {
    this.parts.forEach((part) => part.initialize?.(args));
  }

  finalize(): void {
    this.descriptor.finalize?.();
  }

  /** What is merged; the later wins. */
  private get parts(): (OxComponentDescriptor | OxPropertyExtension)[] {
    return [this.descriptor, ...this.extensions];
  }
}

function refuses(part: OxPropertyHooks, change: OxPropertyChange): boolean {
  let isRefused = false;
  const fail = (error: unknown) => {
    logFailure(`A hook failed when "${change.column}" was changed`, error);
    isRefused = true;
  };
  try {
    processOxPromise(
      part.propertyChanging?.(change) ?? false,
      (answer) => (isRefused = answer === true),
      fail,
      () => (isRefused = true),
    );
  } catch (error) {
    fail(error);
  }
  return isRefused;
}
