import { oxFormat } from '@platform/core/utils/text';

/** The value as an OData text; a quote inside is written twice, or it would end the text. */
export function quote(text: string): string {
  return `'${text.replace(/'/g, "''")}'`;
}

/**
 * The path with its parameters: in its placeholders ("Orders({0})") or, when it has none, in brackets
 * behind it.
 */
export function formatRestPath(path: string, parameters: readonly unknown[] = []): string {
  if (!parameters.length) {
    return path;
  }
  const texts = parameters.map((value) =>
    encodeURIComponent(typeof value === 'string' ? quote(value) : String(value)),
  );
  return path.indexOf('{0}') > 0 ? oxFormat(path, ...texts) : `${path}(${texts.join(',')})`;
}
