/*
 * Names the buttons of an expression builder and gives the shape that ties a button's id to what
 * it inserts into a code editor.
 */
import type { OxCodeEditorModel } from './code-editor-model';

/** The buttons of an expression builder. */
export enum OxExpressionButtonId {
  plusButton = 'plusButton',
  minusButton = 'minusButton',
  timesButton = 'timesButton',
  divideButton = 'divideButton',
  equalButton = 'equalButton',
  ltButton = 'ltButton',
  gtButton = 'gtButton',
  notEqualButton = 'notEqualButton',
  leButton = 'leButton',
  geButton = 'geButton',
  leftParenButton = 'leftParenButton',
  rightParenButton = 'rightParenButton',
  quoteButton = 'quoteButton',
  commaButton = 'commaButton',
  colonButton = 'colonButton',
  bracketsButton = 'bracketsButton',
  andButton = 'andButton',
  orButton = 'orButton',
  notButton = 'notButton',
  trueButton = 'trueButton',
  falseButton = 'falseButton',
}

/**
 * The id is a plain string, so it isn't limited to the enum's values. The type of insert follows
 * the editor's model.
 */
export interface OxExpressionButton {
  id: string;
  userData: Pick<OxCodeEditorModel, 'insert'>;
}
