import { copyProperties } from '@platform/core/objects/copy-properties';

type Fields = Record<string, unknown>;

/**
 * Carries over what was set on a component before its owner's model arrived: single inputs win over
 * the model's fields of the same name, unless they say no more than the defaults.
 */
export function takeOverEarlyInputs(current: object, model: object, defaults: object): void {
  copyProperties(current, model, { overwrite: false, deep: false });
  for (const [key, value] of Object.entries(current)) {
    const isPlain = value !== undefined && typeof value !== 'object' && typeof value !== 'function';
    if (isPlain && value !== (defaults as Fields)[key]) {
      (model as Fields)[key] = value;
    }
  }
}
