import { OxCriteriaNodeKind, OxCriteriaValueType } from '@platform/core/enums/data-enums';
import { removeDoubleSpaces } from '@platform/core/utils/text';
import { isBoolean, isDate, isNumber } from '@platform/core/utils/types';
import { OxBindingService } from '../binding/binding-service';
import { readDate } from './read-date';

export interface OxCriteriaParseOptions {
  /** Leaves dates in the text as they are. */
  skipRegexReplaceAllDates?: boolean;
  /**
   * Supplies the value of each placeholder "?{Name}", which may stand alone or inside quotes, so that
   * no value has to be pasted into a text.
   */
  placeholderValue?: (name: string) => unknown;
}

export type OxCriteriaTokenType =
  | `${OxCriteriaValueType}`
  | 'field'
  | 'column'
  | 'null'
  | 'undefined'
  | 'in'
  | 'compare'
  | 'join'
  | 'not'
  | 'criteria'
  | 'block';

/**
 * What a key stands for. An "in" token holds an array of keys, a "criteria" or "block" token a
 * text with keys in it, to be looked up in the map again. The tokenizer leaves isNot unset.
 */
export interface OxCriteriaToken {
  key: string;
  kind: OxCriteriaNodeKind;
  type: OxCriteriaTokenType;
  value: unknown;
  isNot?: boolean;
}

interface Match {
  text: string;
  /** The text in lower case. */
  word: string;
  parts: RegExpMatchArray;
  start: number;
  end: number;
}

/**
 * These global patterns can be shared because matchAll searches with a copy and replace starts at
 * zero; test or exec would carry lastIndex over to the next call.
 */
const identifier = /[A-Za-z_][\w.]*/g;
const quotedText = /'(?:[^']|'')*'/g;
const isoDate =
  /'?-?(?:[1-9]\d*)?\d{4}-(?:0[1-9]|1[0-2])-(?:0[1-9]|[12]\d|3[01])'?(?:T(?:[01]\d|2[0-3]):[0-5]\d:[0-5]\d(?:\.\d+)?Z?)?'?/g;
const placeholderName = /\?\{([^{}]+)\}/g;
const keywords = new Set(['and', 'or', 'not', 'in', 'contains', 'starts', 'ends']);

/**
 * Takes a condition apart. The text passes a fixed sequence of steps; each replaces one kind of element
 * by a placeholder, so that later steps see only what the earlier ones left. The error texts depend on
 * that order.
 */
export class OxCriteriaTokenizer {
  /**
   * Neither is emptied by read, so a second text continues the numbering and adds to the errors.
   */
  readonly tokens = new Map<string, OxCriteriaToken>();
  readonly errors: string[] = [];

  /** The text as a line of placeholders, with whatever was not understood between them. */
  read(text: string, options: OxCriteriaParseOptions): string {
    // A date after "like" is read as after the operator that takes its place.
    let line = this.replaceLike(text);
    if (!options.skipRegexReplaceAllDates) {
      line = this.replaceDates(line);
    }
    // Dates had to go first, since a quoted date would become a plain string here. Later patterns
    // then find no names or operators inside quotes.
    line = this.replaceTexts(line, options);
    if (options.placeholderValue) {
      // Must precede the field step, which would take "{Name}" out of "?{Name}".
      line = this.replaceAll(line, placeholderName, ({ parts }) =>
        this.valueArgument(options.placeholderValue!(parts[1])),
      );
    }
    line = this.replaceAll(line, /\{[A-Za-z_][\w.]*\}/g, ({ text: field }) =>
      this.argument('field', field),
    );
    line = this.replaceAll(line, identifier, ({ word }) =>
      word === 'true' || word === 'false' ? this.argument('boolean', word === 'true') : null,
    );
    // The longer form goes first, and before "not" becomes a token of its own: "a is not null"
    // turns into "a <> null".
    line = this.replaceAll(line, /\s+is\s+not\s+/gi, () => ' <> ');
    line = this.replaceAll(line, /\s+is\s+/gi, () => ' = ');
    line = this.replaceAll(line, identifier, ({ word }) =>
      word === 'not' ? this.token(OxCriteriaNodeKind.not, 'not', 'NOT') : null,
    );
    line = this.replaceAll(line, /\[[A-Za-z_]\w*\]\.\[\$*[A-Za-z_]\w*\]/g, ({ text: binding }) =>
      this.boundColumn(binding),
    );
    line = this.replaceAll(line, identifier, (match) => this.readIdentifier(match));
    line = this.replaceAll(line, /\d+(?:\.\d{1,2})?/g, ({ text: number, start }, whole) =>
      whole.endsWith('@@@', start) ? null : this.argument('number', Number(number)),
    );
    line = this.replaceAll(line, /\(\s*@@@\d+@a@\s*(?:,\s*@@@\d+@a@\s*)*\)/g, ({ text: list }) =>
      this.argument('in', list.match(/@@@\d+@a@/g)),
    );
    line = this.replaceAll(line, identifier, ({ word }) =>
      word === 'and' || word === 'or'
        ? this.token(OxCriteriaNodeKind.join, 'join', word.toUpperCase())
        : null,
    );
    line = this.replaceAll(line, /<>|>=|<=|=|>|<|[iI][nN]|contains|starts|ends/g, ({ word }) =>
      this.token(OxCriteriaNodeKind.operator, 'compare', word),
    );
    line = removeDoubleSpaces(line).trim();
    line = this.replaceAll(line, /@@@\d+@a@ @@@\d+@o@ @@@\d+@a@/g, ({ text: comparison }) =>
      this.criteriaToken(comparison),
    );
    // A column left on its own, such as b in "a = 5 and b", is a condition by itself. Columns
    // within comparisons have left the line by now.
    line = this.replaceAll(line, /@@@\d+@a@/g, ({ text: argument }) =>
      this.tokens.get(argument)?.type === 'column' ? this.criteriaToken(argument) : null,
    );
    return this.replaceBlocks(line);
  }

  /**
   * Replaces the matches for which the callback gives a text. A match that begins within a placeholder
   * is left alone; all replacements apply to the text as it was.
   */
  private replaceAll(
    text: string,
    shape: RegExp,
    replacement: (match: Match, whole: string) => string | null,
  ): string {
    let result = '';
    let end = 0;
    for (const parts of text.matchAll(shape)) {
      const start = parts.index;
      const match = {
        text: parts[0],
        word: parts[0].toLowerCase().trim(),
        parts,
        start,
        end: start + parts[0].length,
      };
      const isPlaceholder = /@@@\d+@$/.test(text.slice(Math.max(0, start - 20), start));
      const replaced = isPlaceholder ? null : replacement(match, text);
      if (replaced !== null) {
        result += text.slice(end, start) + replaced;
        end = match.end;
      }
    }
    return result + text.slice(end);
  }

  private replaceDates(text: string): string {
    const isOutside = outsideOfTexts(text);
    const line = this.replaceAll(text, /(?<!\w)Date\(\s*([^\s)]*)\s*\)/g, (match) => {
      if (!isOutside(match)) {
        return null;
      }
      const date = readDate(match.parts[1].replaceAll("'", '').trim());
      if (!date) {
        this.errors.push(`invalid date in expression: ${match.text}`);
        return null;
      }
      return this.argument('date', date);
    });
    const isOutsideNow = outsideOfTexts(line);
    return this.replaceAll(line, isoDate, (match) => {
      if (!isOutsideNow(match)) {
        return null;
      }
      const dateText = match.text.replaceAll("'", '');
      // Five digits or more, as in "12024-01-31", make no date; the match stays in the line,
      // quotes included.
      if (/^\d{5}/.test(dateText)) {
        return null;
      }
      // Decided before readDate, so a text that is merely searched for raises no date error.
      if (isSearched(match, line)) {
        return this.argument('string', dateText);
      }
      const date = dateText.startsWith('-') ? undefined : readDate(dateText);
      if (!date) {
        this.errors.push(`invalid date in expression: ${dateText}`);
        return dateText;
      }
      return this.argument('date', date);
    });
  }

  /**
   * The percent signs choose the operator: '%abc%' gives contains, 'abc%' starts, '%abc' ends and
   * 'abc' "=". Doubled quotes are kept, since replaceTexts undoes them later.
   */
  private replaceLike(text: string): string {
    const isOutside = outsideOfTexts(text);
    return this.replaceAll(text, /\s+like\s+'(%*)((?:[^'%]|'')*)(%*)'/gi, (match) => {
      if (!isOutside(match)) {
        return null;
      }
      const [, before, pattern, after] = match.parts;
      const operator = before ? (after ? 'contains' : 'ends') : after ? 'starts' : '=';
      return ` ${operator} '${pattern}'`;
    });
  }

  private replaceTexts(text: string, { placeholderValue }: OxCriteriaParseOptions): string {
    return this.replaceAll(text, quotedText, ({ text: quoted }) => {
      // Quotes are undone before values are put in, so a supplied "O'Neil" arrives unchanged. A
      // null value becomes an empty text.
      const value = quoted.slice(1, -1).replaceAll("''", "'").replaceAll('%_sq_%', "'");
      return this.argument(
        'string',
        placeholderValue
          ? value.replace(placeholderName, (_, name) => String(placeholderValue(name) ?? ''))
          : value,
      );
    });
  }

  private readIdentifier({ text, word }: Match): string | null {
    if (keywords.has(word)) {
      return null;
    }
    if (word === 'null' || word === 'undefined') {
      return this.argument(word, word === 'null' ? null : undefined);
    }
    // A dot needs two characters before it to mean a binding: "ab.c" goes to parseBinding, "a.b"
    // is a plain column.
    return text.indexOf('.') >= 2 ? this.boundColumn(text) : this.argument('column', text);
  }

  private boundColumn(text: string): string | null {
    const { view, column, oxBinding } = OxBindingService.parseBinding(text);
    return view && column ? this.argument('column', oxBinding) : null;
  }

  /** Puts innermost parentheses away as blocks until none are left. */
  private replaceBlocks(text: string): string {
    let line = text;
    // "(a = 1 or (b = 2 and c = 3))" takes two passes, the inner pair first; a third changes
    // nothing and ends the loop. A parenthesis without a partner stays in the line.
    for (let before = ''; before !== line;) {
      before = line;
      line = this.replaceAll(line, /\(([^()]*)\)/g, ({ parts }) =>
        this.token(OxCriteriaNodeKind.block, 'block', parts[1].trim()),
      );
    }
    return line;
  }

  private argument(type: OxCriteriaTokenType, value: unknown): string {
    return this.token(OxCriteriaNodeKind.argument, type, value);
  }

  private valueArgument(value: unknown): string {
    if (value === null || value === undefined) {
      return this.argument(value === null ? 'null' : 'undefined', value);
    }
    const type = isDate(value)
      ? OxCriteriaValueType.date
      : isNumber(value)
        ? OxCriteriaValueType.number
        : isBoolean(value)
          ? OxCriteriaValueType.boolean
          : OxCriteriaValueType.string;
    return this.argument(type, type === OxCriteriaValueType.string ? String(value) : value);
  }

  /**
   * The spaces keep neighbours apart, so that "a=1" also fits the comparison pattern.
   */
  private token(kind: OxCriteriaNodeKind, type: OxCriteriaTokenType, value: unknown): string {
    return ` ${this.keep(kind, type, value)} `;
  }

  private criteriaToken(value: string): string {
    return this.keep(OxCriteriaNodeKind.criteria, 'criteria', value);
  }

  private keep(kind: OxCriteriaNodeKind, type: OxCriteriaTokenType, value: unknown): string {
    const key = `@@@${this.tokens.size + 1}@${kind}@`;
    this.tokens.set(key, { key, kind, type, value });
    return key;
  }
}

/** Whether a text is looked for in another one, which makes a date no more than its letters. */
function isSearched({ start, end }: Match, line: string): boolean {
  return (
    /\b(?:contains|starts|ends)\s*$/.test(line.slice(0, start)) ||
    /^\s*(?:contains|starts|ends)\b/.test(line.slice(end))
  );
}

/** Tells whether a match neither begins nor ends inside one of the text's quoted strings. */
function outsideOfTexts(text: string): (match: Match) => boolean {
  const texts = Array.from(text.matchAll(quotedText), ({ 0: quoted, index }) => ({
    opening: index,
    closing: index + quoted.length - 1,
  }));
  // The bounds are exclusive, so a match that includes both quotes counts as outside: '2024-01-31'
  // can be a date, the one in 'Report 2024-01-31' cannot.
  return ({ start, end }) =>
    !texts.some(({ opening, closing }) =>
      [start, end - 1].some((place) => place > opening && place < closing),
    );
}
