import type { OxTextBoxModel } from '@platform/components/text-box/text-box';

/** The text in a box of one line. Lines that were pasted remain lines until the user types. */
export class EntryText {
  readonly box: OxTextBoxModel = { updateOn: 'change', value: '' };
  private lines = '';
  /** Changes when text was taken away: what is typed then is another text. */
  private number = 0;

  get value(): string {
    const { value = '' } = this.box;
    return value === inOneLine(this.lines) ? this.lines : value;
  }

  set value(text: string) {
    this.lines = text;
    this.box.value = inOneLine(text);
  }

  clear(): void {
    this.number++;
    this.value = '';
  }

  /** Answers what removes the present text, but not what is typed until then. */
  prepareRemoval(): () => void {
    const { number } = this;
    const text = this.box.value ?? '';
    return () => {
      const { value = '' } = this.box;
      if (number === this.number && value.startsWith(text)) {
        this.number++;
        this.value = value.slice(text.length);
      }
    };
  }
}

function inOneLine(text: string): string {
  return text.replace(/\s*\n\s*/g, ' ');
}
