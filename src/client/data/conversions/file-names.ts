/**
 * The bare name of a file whose name comes from outside: no folders and no control characters.
 * Empty when nothing usable is left, as for "..".
 */
export function safeFileName(name: string | null | undefined): string {
  const bare = (name ?? '').replace(/\p{Cc}/gu, '').replace(/^.*[/\\]/s, '');
  return bare === '.' || bare === '..' ? '' : bare;
}
