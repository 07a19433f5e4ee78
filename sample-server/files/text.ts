const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' };

export function escapeXml(text: string): string {
  return text.replace(/[&<>]/g, (sign) => entities[sign]!);
}

/** Cuts a text into lines, at blanks where there are any. East Asian letters are twice as wide. */
export function wrap(text: string, letters: number): string[] {
  const limit = /[\u3000-\u9fff\uac00-\ud7af]/.test(text) ? letters / 2 : letters;
  const lines = text.match(new RegExp(`.{1,${limit}}(?=\\s|$)|.{1,${limit}}`, 'gu')) ?? [];
  return lines.map((line) => line.trim());
}
