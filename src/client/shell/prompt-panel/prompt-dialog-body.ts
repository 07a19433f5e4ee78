import type { OxCheckBoxModel } from '@platform/components/check-box/check-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import type { OxTextAreaModel } from '@platform/inputs/text-area/text-area';

export interface CheckBoxPrompt {
  checkBoxPrompt: OxCheckBoxModel;
  checked: boolean[];
}

export interface TextAreaPrompt {
  textAreaLabel: string;
  textAreaPrompt: OxTextAreaModel;
  textAreaModelData: string[];
}

export interface InputPrompt {
  inputLabel: string;
  inputPrompt: OxTextBoxModel;
  inputModelData: string[];
}

export interface SelectionPrompt {
  selectionLabel: string;
  selectionPrompt: OxComboBoxModel;
  selectionData: unknown[];
}

/**
 * What the prompt panel shows and asks. The user's answers are written into the lists of the entries,
 * where the handlers of the caller's buttons read them: that of the first entry at position 0 of its
 * own list, that of the second at position 1, and so on.
 */
export interface PromptDialogBody {
  message?: string[];
  checkBoxPrompt?: CheckBoxPrompt[];
  textAreaPrompt?: TextAreaPrompt[];
  inputPrompt?: InputPrompt[];
  selectionPrompt?: SelectionPrompt[];
  /** Further lines of text, below all others. */
  labelPrompt?: string[];
}

export interface PromptAnswer {
  data: unknown;
  label?: string;
}

/** The answers to each kind of question that the prompt asks. */
export function collectAnswers(body: PromptDialogBody): PromptAnswer[][] {
  const { inputPrompt = [], selectionPrompt = [], textAreaPrompt = [], checkBoxPrompt = [] } = body;
  return [
    inputPrompt.map(({ inputLabel: label, inputModelData }, index) => ({
      data: inputModelData[index],
      label,
    })),
    selectionPrompt.map(({ selectionLabel: label, selectionData }, index) => ({
      data: selectionData[index],
      label,
    })),
    textAreaPrompt.map(({ textAreaLabel: label, textAreaModelData }, index) => ({
      data: textAreaModelData[index],
      label,
    })),
    checkBoxPrompt.map(({ checkBoxPrompt: { labelText: label }, checked }, index) => ({
      data: checked[index],
      label,
    })),
  ].filter((answers) => answers.length > 0);
}
