const knownWords = new Map<string, string>();

/**
 * A text as its words in small letters without accents, each between two blanks, so that " oak "
 * finds the word and " oak" its beginning. Every search asks for the same texts, so they are kept.
 */
export function wordsOf(text: string): string {
  let words = knownWords.get(text);
  if (words === undefined) {
    words = ` ${plainWords(text.replaceAll('*', ' '))} `;
    knownWords.set(text, words);
  }
  return words;
}

function plainWords(text: string): string {
  return text
    .normalize('NFD')
    .replace(/\p{M}+/gu, '')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}*]+/gu, ' ')
    .trim();
}

/**
 * Finds words that follow each other in a text of `wordsOf`; "*" stands for any letters. Signs alone,
 * such as a dash, are found everywhere.
 */
export function wordPattern(words: string): RegExp {
  const plain = plainWords(words);
  const pattern = plain && ` ${plain} `.replace(/^ \*+|\*+ $/g, '');
  return new RegExp(pattern.replace(/\*+/g, '[^ ]*'));
}

/**
 * Reads what a user looks for: words that must all occur, quoted ones next to each other, and OR
 * between alternatives.
 */
export function readText(text: string): (words: string) => boolean {
  const alternatives: RegExp[][] = [[]];
  for (const [term, quoted] of text.matchAll(/"([^"]*)"?|[^\s"]+/g)) {
    if (term === 'OR') alternatives.push([]);
    else alternatives.at(-1)!.push(wordPattern(quoted ?? term));
  }
  // An OR without words on one side leaves nothing to choose from there.
  const choices = alternatives.filter((patterns) => patterns.length);
  return (words) =>
    !choices.length || choices.some((patterns) => patterns.every((pattern) => pattern.test(words)));
}
