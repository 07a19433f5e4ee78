const unsafeKeys = new Set(['__proto__', 'constructor', 'prototype']);

/** Whether a key names part of every object's prototype, which data from outside must not reach. */
export function isUnsafeKey(key: string): boolean {
  return unsafeKeys.has(key);
}

export interface CopyPropertiesOptions {
  /** Replace values that the target already has. */
  overwrite: boolean;
  /** Take a plain value only where the target already has its key. */
  onlyExisting?: boolean;
  /** Merge records key by key instead of sharing them. */
  deep?: boolean;
  /** Replace lists even where `overwrite` is off. */
  replaceLists?: boolean;
}

type Fields = Record<string, unknown>;

/**
 * Copies the source's values into the target, which is changed in place and returned. Nulls are
 * skipped and lists are taken whole, never merged.
 */
export function copyProperties<T extends object>(
  source: object | null | undefined,
  target: T,
  options: CopyPropertiesOptions,
): T {
  if (source) {
    copyFields(source as Fields, target as Fields, options, new Set());
  }
  return target;
}

function copyFields(
  source: Fields,
  target: Fields,
  options: CopyPropertiesOptions,
  path: Set<object>,
): void {
  // A model refers to its component, which refers to the model: never enter a record twice.
  if (path.has(source)) {
    return;
  }
  path.add(source);
  for (const key of Object.keys(source)) {
    const value = source[key];
    if (value === null || isUnsafeKey(key)) {
      continue;
    }
    const isFree = options.overwrite || target[key] === undefined;
    if (Array.isArray(value)) {
      if (isFree || options.replaceLists) {
        target[key] = value;
      }
    } else if (typeof value === 'object' && !(value instanceof Date)) {
      const isNew = typeof target[key] !== 'object' || target[key] === null;
      if (options.deep ?? true) {
        if (isNew) {
          target[key] = {};
        }
        copyFields(value as Fields, target[key] as Fields, options, path);
      } else if (isFree || isNew) {
        target[key] = value;
      }
    } else if (isFree && (!options.onlyExisting || Object.hasOwn(target, key))) {
      target[key] = value instanceof Date ? new Date(value) : value;
    }
  }
  path.delete(source);
}
