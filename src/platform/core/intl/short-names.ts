/**
 * The beginnings of the names, of the given length or as much longer as it takes to tell them
 * apart: "juin" and "juil", not twice "jui".
 */
export function shortestDistinct(names: readonly string[], length: number): string[] {
  return names.map((name, index) => {
    let size = length;
    while (
      size < name.length &&
      names.some((other, at) => at !== index && other.startsWith(name.slice(0, size)))
    ) {
      size++;
    }
    return name.slice(0, size);
  });
}
