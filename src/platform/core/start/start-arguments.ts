/**
 * Reads the arguments of a start address, names in lower case. They stand in the query; when there
 * is none, in the query of a route behind "#".
 */
export function readStartArguments(address: string): Map<string, string[]> {
  const [page, ...fragment] = address.split('#');
  const query = queryOf(page) ?? queryOf(fragment.join('#')) ?? '';
  const startArguments = new Map<string, string[]>();
  for (const [name, value] of new URLSearchParams(query)) {
    const key = name.toLowerCase();
    startArguments.set(key, [...(startArguments.get(key) ?? []), value]);
  }
  return startArguments;
}

function queryOf(text: string): string | undefined {
  return text.split('?')[1];
}
