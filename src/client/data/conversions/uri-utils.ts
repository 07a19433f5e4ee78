import { ensureStartsWith } from '@platform/core/utils/text';
import { trimEnds } from '@client/data/conversions/text';

/** Puts addresses together. */
export class UriUtils {
  /**
   * Joins the parts into one absolute address that ends with "/". Fails when the first part names
   * no scheme.
   */
  static combineUri(...parts: string[]): URL {
    return new URL(parts.map((part) => `${trimEnds(part, '/')}/`).join(''));
  }
}

/**
 * Address of a virtual directory on the server that the page came from. It keeps the port: a page
 * on another port than the standard one has its services there too.
 */
export function pageServerAddress(
  page: Pick<Location, 'protocol' | 'host'>,
  virtualDirectory: string | null | undefined,
): string {
  const path = virtualDirectory ? ensureStartsWith('/', virtualDirectory) : '';
  return `${page.protocol}//${page.host}${path}`;
}
