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

  /** The first value, in the order of the sources, that counts. */
  find(property: OxStateProperty, neutralValue: unknown): unknown {
    const sources = this.values.get(property);
    return (
      sources &&
      sourcesInOrder
        .map((source) => sources.get(source))
        .find((value) => counts(value, neutralValue))
    );
  }
}

/** Whether a value is there and says something else than the neutral one. */
export function counts(value: unknown, neutralValue: unknown): boolean {
  return value !== undefined && value !== null && value !== neutralValue;
}
