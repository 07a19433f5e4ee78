import { OxStateProperty, OxStateSource } from '@platform/core/enums/control-enums';

const sourcesInOrder = [
  OxStateSource.keyField,
  OxStateSource.rowRuleDisableRow,
  OxStateSource.rowRule,
] as const;

/** Keeps who set which state of a component, and finds the value that counts. */
export class StateSources {
  private readonly values = new Map<OxStateProperty, Map<OxStateSource, unknown>>();

  /** Keeps a value under its source; false removes the entry when told so. */
  set(
    property: OxStateProperty,
    source: OxStateSource,
    value: unknown,
    removeWhenFalse = false,
  ): void {
    let sources = this.values.get(property);
    if (removeWhenFalse && value === false) {
      sources?.delete(source);
      return;
    }
    if (!sources) {
      this.values.set(property, (sources = new Map()));
    }
    sources.set(source, value);
  }

  /** Forgets what the given sources said. */
  clear(sources: readonly OxStateSource[]): void {
    this.values.forEach((values) => sources.forEach((source) => values.delete(source)));
  }

  get(property: OxStateProperty, source: OxStateSource): unknown {
    return this.values.get(property)?.get(source);
  }

  /**
   * The first value that is defined and says something else than the neutral one: the component's
   * own, the extended one, then the other sources in their order.
   */
  resolve<T>(
    property: OxStateProperty,
    controlValue: unknown,
    extendedValue: unknown,
    neutralValue: unknown,
    fallback: T,
  ): T {
    const counts = (value: unknown) =>
      value !== undefined && value !== null && value !== neutralValue;
    if (counts(controlValue)) {
      return controlValue as T;
    }
    if (counts(extendedValue)) {
      return extendedValue as T;
    }
    const sources = this.values.get(property);
    const source = sources && sourcesInOrder.find((candidate) => counts(sources.get(candidate)));
    return source === undefined ? fallback : (sources!.get(source) as T);
  }
}
