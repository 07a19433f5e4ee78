/** Trims white space, then removes the given characters from both ends until neither holds one. */
export function trimEnds(text: string, ...characters: string[]): string {
  const trimmed = text.trim();
  let start = 0;
  let end = trimmed.length;
  while (start < end && characters.includes(trimmed[start])) {
    start++;
  }
  while (end > start && characters.includes(trimmed[end - 1])) {
    end--;
  }
  return trimmed.slice(start, end);
}
