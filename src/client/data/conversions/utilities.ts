import { newGuid } from '@platform/core/utils/guid';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import type { Flags } from '@client/data/conversions/flag-utils';

const pictureTypes = ['image/jpeg', 'image/png', 'image/bmp'];
const viewableTypes = [...pictureTypes, 'image/gif', 'text/plain', 'application/pdf'];

/** Small helpers that services and screens share. */
export class Utilities {
  /** A query text that no cache has seen, led by the prefix. */
  static getCacheBusterStr(prefix?: string): string {
    return `${prefix || '?'}z=${Math.random()}zz${Math.random()}`;
  }

  /** Fills the first "{0}" with the first value, the first "{1}" with the second, and so on. */
  static FormatString(text: string, ...values: unknown[]): string {
    // Inserted through a function, so that "$&" in a value stays text.
    return values.reduce<string>(
      (filled, value, index) => filled.replace(`{${index}}`, () => String(value ?? '')),
      text,
    );
  }

  /** A random id in lower case. */
  static readonly newGuid = newGuid;

  /** Whether the viewer shows the type as a picture. */
  static isThisImage(mimeType: string | null | undefined): boolean {
    return pictureTypes.includes(mimeType ?? '');
  }

  /** Whether the viewer can show the type at all. */
  static detectMimeTypes(mimeType: string | null | undefined): boolean {
    return viewableTypes.includes(mimeType ?? '');
  }

  static containsGuid(text: string | null | undefined): boolean {
    return /[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/i.test(text ?? '');
  }

  /** The GUID of a custom-field column, whose key is "_" and 32 hexadecimal digits. */
  static convertToGuid(columnKey: string): string {
    const digits = columnKey.slice(1);
    return [
      digits.slice(0, 8),
      digits.slice(8, 12),
      digits.slice(12, 16),
      digits.slice(16, 20),
      digits.slice(20, 32),
    ].join('-');
  }

  /** "_" and the local date and time, to keep the names of picked files apart. */
  static getFormattedTime(): string {
    const now = new Date();
    return [
      '_',
      now.getFullYear(),
      now.getMonth() + 1,
      now.getDate(),
      now.getHours(),
      now.getMinutes(),
      now.getSeconds(),
    ].join('');
  }

  /** Puts the suffix in front of the extension, or at the end of a name without one. */
  static appendToFilename(fileName: string, suffix: string): string {
    const dot = fileName.lastIndexOf('.');
    const end = dot < 0 ? fileName.length : dot;
    return fileName.slice(0, end) + suffix + fileName.slice(end);
  }

  /** Whether the permissions hold the permission. */
  static checkSP(permissions: Flags, permission: Flags): boolean {
    return FlagUtils.hasFlag(permissions, permission);
  }

  static capitalizeFirstLetter(text: string): string {
    return text.charAt(0).toUpperCase() + text.slice(1);
  }
}
