/*
 * Describes the tools of a rich-text tool bar as plain objects and arranges them into the groups
 * of a full and a short bar. A tool's run changes the Squire editor that it is given, and its
 * read, where there is one, asks the same editor what the selection has. Nothing is remembered
 * here: the component calls run, reads the states again and uses the tool objects themselves as
 * keys. Both bars share these objects, so a change to one tool reaches each bar that has it.
 */
import type Squire from 'squire-rte';
import { richTextStrings } from './rich-text-strings';

/**
 * A title is a key of richTextStrings, not the text itself. The two keys with a dollar sign are
 * kept out, so that no tool can be named by them.
 */
type TextKey = Exclude<keyof typeof richTextStrings, '$id' | '$source'>;

/** A choice of a drop-down. */
export interface RichTextChoice {
  text: string;
  value: string;
}

/** A button, a drop-down where there are choices, or a colour. */
export interface RichTextTool {
  title: TextKey;
  /** Icon classes. */
  icon?: string;
  /**
   * A function, so that the strings are read when the choices are asked for and not when this
   * module loads.
   */
  choices?: () => RichTextChoice[];
  isColor?: boolean;
  /** Changes the selected text; drop-downs and colours give what was chosen. */
  run(editor: Squire, value: string): void;
  /** What the selected text has: the value of a choice, or a truth where a button is pressed. */
  read?(editor: Squire): string | boolean;
}

const blocks = 'div, p, h1, h2, h3, h4, h5, h6, pre';

/**
 * The tag and the method must mean the same format: read and removal go by the tag, adding goes by
 * the method. With 'B' and 'bold', a first press calls bold() and a second one takes the B element
 * away.
 */
function format(
  title: TextKey,
  icon: string,
  tag: string,
  add: 'bold' | 'italic' | 'underline' | 'strikethrough' | 'subscript' | 'superscript',
): RichTextTool {
  return {
    title,
    icon,
    run: (editor) => (editor.hasFormat(tag) ? editor.changeFormat(null, { tag }) : editor[add]()),
    read: (editor) => editor.hasFormat(tag),
  };
}

/**
 * Squire marks an aligned block with a class, which shows up in the path: for 'center', read looks
 * for ".align-center".
 */
function alignment(title: TextKey, icon: string, side: string): RichTextTool {
  return {
    title,
    icon,
    run: (editor) => editor.setTextAlignment(side),
    read: (editor) => editor.getPath().includes(`.align-${side}`),
  };
}

/**
 * Only a list of the same kind is removed. In a bulleted list that lies in no numbered one,
 * hasFormat('OL') is false, so the numbered tool calls makeOrderedList instead.
 */
function list(
  title: TextKey,
  icon: string,
  tag: string,
  make: 'makeOrderedList' | 'makeUnorderedList',
): RichTextTool {
  return {
    title,
    icon,
    run: (editor) => (editor.hasFormat(tag) ? editor.removeList() : editor[make]()),
    read: (editor) => editor.hasFormat(tag),
  };
}

/** Makes another element of each paragraph, with all that it has. */
function setBlockTag(editor: Squire, tag: string): void {
  editor.modifyBlocks((fragment) => {
    // The result of querySelectorAll is a fixed list, so blocks can be replaced while the loop
    // runs.
    for (const block of fragment.querySelectorAll(blocks)) {
      // A block around other blocks stays as it is; otherwise a heading could end up with headings
      // inside it.
      if (!block.querySelector(blocks)) {
        const other = document.createElement(tag);
        // The attributes go along, so that an alignment survives the change from a paragraph to a
        // heading.
        for (const { name, value } of block.attributes) {
          other.setAttribute(name, value);
        }
        other.append(...block.childNodes);
        block.replaceWith(other);
      }
    }
    return fragment;
  });
}

const standard = () => ({ text: richTextStrings.standard, value: '' });
const plain = (values: readonly string[]) => values.map((value) => ({ text: value, value }));

const history: RichTextTool[] = [
  { title: 'undo', icon: 'mdi-undo', run: (editor) => editor.undo() },
  { title: 'redo', icon: 'mdi-redo', run: (editor) => editor.redo() },
];
const formats = [
  format('bold', 'mdi-format-bold', 'B', 'bold'),
  format('italic', 'mdi-format-italic', 'I', 'italic'),
  format('underline', 'mdi-format-underline', 'U', 'underline'),
  format('strikethrough', 'mdi-format-strikethrough', 'S', 'strikethrough'),
];
const scripts = [
  format('subscript', 'mdi-format-subscript', 'SUB', 'subscript'),
  format('superscript', 'mdi-format-superscript', 'SUP', 'superscript'),
];
const alignments = [
  alignment('alignLeft', 'mdi-format-align-left', 'left'),
  alignment('alignCenter', 'mdi-format-align-center', 'center'),
  alignment('alignRight', 'mdi-format-align-right', 'right'),
  alignment('justify', 'mdi-format-align-justify', 'justify'),
];
const paragraphStyle: RichTextTool = {
  title: 'paragraphStyle',
  choices: () => [
    { text: richTextStrings.text, value: 'div' },
    { text: richTextStrings.heading1, value: 'h1' },
    { text: richTextStrings.heading2, value: 'h2' },
    { text: richTextStrings.heading3, value: 'h3' },
  ],
  run: setBlockTag,
  // A path such as "BLOCKQUOTE>H2>B" gives "h2". Whatever has no choice of its own, h4 for
  // instance, counts as 'div'.
  read: (editor) => /\bH[1-3]\b/.exec(editor.getPath())?.[0].toLowerCase() ?? 'div',
};
const font: RichTextTool = {
  title: 'font',
  choices: () => [
    standard(),
    ...plain(['Arial', 'Courier New', 'Georgia', 'Times New Roman', 'Verdana']),
  ],
  // The standard choice has an empty value, which becomes null and so takes the font away.
  run: (editor, name) => editor.setFontFace(name || null),
  // Reduces a font list to the name that the choices use: '"Courier New", monospace' becomes
  // 'Courier New'. Without a font the result equals the value of the standard choice.
  read: (editor) => editor.getFontInfo()['fontFamily']?.split(',')[0].replace(/["']/g, '') ?? '',
};
const size: RichTextTool = {
  title: 'size',
  choices: () => [standard(), ...plain(['10px', '13px', '18px', '24px', '32px'])],
  run: (editor, height) => editor.setFontSize(height || null),
  read: (editor) => editor.getFontInfo()['fontSize'] ?? '',
};
const textColor: RichTextTool = {
  title: 'textColor',
  icon: 'mdi-format-color-text',
  isColor: true,
  run: (editor, color) => editor.setTextColor(color),
};
const backgroundColor: RichTextTool = {
  title: 'backgroundColor',
  icon: 'mdi-format-color-highlight',
  isColor: true,
  run: (editor, color) => editor.setHighlightColor(color),
};
const lists: RichTextTool[] = [
  list('numberedList', 'mdi-format-list-numbered', 'OL', 'makeOrderedList'),
  list('bullets', 'mdi-format-list-bulleted', 'UL', 'makeUnorderedList'),
  {
    title: 'indent',
    icon: 'mdi-format-indent-increase',
    // The same button serves lists and quotes: outside a list item, indenting puts the paragraph
    // one quote level deeper, and outdenting undoes that.
    run: (editor) =>
      editor.hasFormat('LI') ? editor.increaseListLevel() : editor.increaseQuoteLevel(),
  },
  {
    title: 'outdent',
    icon: 'mdi-format-indent-decrease',
    run: (editor) =>
      editor.hasFormat('LI') ? editor.decreaseListLevel() : editor.decreaseQuoteLevel(),
  },
];
/** Its address is asked for before. */
export const linkTool: RichTextTool = {
  title: 'link',
  icon: 'mdi-link',
  run: (editor, address) => editor.makeLink(address),
  read: (editor) => editor.hasFormat('A'),
};
const links: RichTextTool[] = [
  linkTool,
  { title: 'unlink', icon: 'mdi-link-off', run: (editor) => editor.removeLink() },
];
const quote: RichTextTool = {
  title: 'quote',
  icon: 'mdi-format-quote-close',
  run: (editor) =>
    editor.hasFormat('BLOCKQUOTE') ? editor.removeQuote() : editor.increaseQuoteLevel(),
  read: (editor) => editor.hasFormat('BLOCKQUOTE'),
};
const clearFormatting: RichTextTool = {
  title: 'clearFormatting',
  icon: 'mdi-format-clear',
  run: (editor) => editor.removeAllFormatting(),
};
const line: RichTextTool = {
  title: 'line',
  icon: 'mdi-minus',
  run: (editor) => editor.insertHTML('<hr>'),
};

/**
 * Each inner array is a group, which stays in the bar or moves to the popup as a whole.
 */
export const fullToolBar: readonly RichTextTool[][] = [
  history,
  formats,
  scripts,
  alignments,
  [paragraphStyle],
  [font],
  [size],
  [textColor, backgroundColor],
  lists,
  links,
  [quote, clearFormatting, line],
];

/**
 * The slice relies on the order of formats: it takes bold, italic and underline and leaves
 * strikethrough out.
 */
export const shortToolBar: readonly RichTextTool[][] = [
  formats.slice(0, 3),
  [paragraphStyle],
  alignments,
  lists,
  links,
  [clearFormatting],
];
