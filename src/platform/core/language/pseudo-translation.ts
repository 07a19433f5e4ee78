/** How texts are stretched to find places that are too narrow for other languages. */
export interface OxTestOptions {
  testEnabled: boolean;
  testExpandRatio: number;
  testMinChars: number;
  testFillChar: string;
  testEndingChar: string;
}

/** The text made as long as a wordy translation, with a mark that shows where it ends. */
export function getTestString(text: string, options: OxTestOptions): string {
  const length = Math.max(
    text.length + Math.round(text.length * options.testExpandRatio),
    options.testMinChars,
  );
  if (length <= text.length) {
    return text;
  }
  const filled = length - text.length === 1 ? length : length - 1;
  return text.padEnd(filled, options.testFillChar) + options.testEndingChar;
}
