import { inject } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { emptyGuid } from '@platform/core/utils/guid';
import { oxFormat, oxStrEqCi } from '@platform/core/utils/text';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { sentText } from '@client/data/conversions/date-text';
import { readTyped, writeTyped } from '@client/data/conversions/typed-values';
import { enumNameOf } from '@client/data/enums/enum-names';
import { DataType } from '@client/data/enums/search-enums';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import type { CustomFieldValue } from '@client/data/records/custom-field-records';
import type { SlimInbox } from '@client/data/records/shared-records';
import type { PromptDialogBody } from '@client/shell/prompt-panel/prompt-dialog-body';
import { PromptPanel } from '@client/shell/prompt-panel/prompt-panel';
import { appStrings, appText } from '@client/strings/app-strings';
import { ContentFieldTags } from './content-field-view';
import type { ContentFieldView } from './content-field-view';
import { findChoice } from './data-link-lookup';
import { EditedDocument } from './edited-document';
import { changeField, findValue } from './field-changes';
import { FieldQuestions } from './field-questions';
import { fitsType, getTypedNumber, getValue, hasValue, isTypedNumber } from './field-values';

/** The rows in which a text was refused, by their values, for those that are built in their place. */
const refusedRows = new WeakMap<CustomFieldValue, ContentFieldView>();

/** The rows of the fields panel, and the values that the user enters there. */
export abstract class EditedFields extends EditedDocument {
  fieldViews: ContentFieldView[] = [];
  protected readonly intl = inject(OxInternationalizationService);
  protected readonly questions = new FieldQuestions();

  protected get values(): CustomFieldValue[] {
    return this.documentGetPackage?.Version.CustomFieldValues ?? [];
  }

  /** Takes what the user entered into a row. A text that the field's type refuses is only marked. */
  setContentFieldValue(entered: unknown, row: ContentFieldView): void {
    this.disableSave = false;
    this.writeValue(entered ?? '', row);
  }

  private writeValue(value: unknown, row: ContentFieldView): void {
    const isAccepted = fitsType(value, row.type);
    row.value = value;
    this.markRefused(row, !isAccepted);
    const change = (accepted: unknown) =>
      changeField(row, accepted, this.documentGetPackage!, this.documentSlimUpdate);
    if (isAccepted) {
      change(value);
      return;
    }
    const record = findValue(row, this.values);
    if (!record || !hasValue(record)) {
      // Without any value, the row would be gone under another content type, and the refused text with it.
      change('');
    }
    refusedRows.set(findValue(row, this.values)!, row);
  }

  /** Takes what was typed into a row, which goes on showing it as it was typed. */
  takeTyped(typed: unknown, row: ContentFieldView): void {
    this.setContentFieldValue(readTyped(typed, row.type, this.intl), row);
    row.value = typed;
  }

  /** Notes whether an editor holds what can't be the row's value. That keeps all from being saved. */
  markRefused(row: ContentFieldView, isRefused: boolean): void {
    const typeName = appText(`ty_${enumNameOf(DataType, row.type ?? DataType.Date)}`);
    row.validationErrorMsg = isRefused ? oxFormat(appStrings.invalidValue, typeName) : undefined;
  }

  /** Takes the record that was chosen in a row of such; nothing means that the choice was cleared. */
  chooseRecord(chosen: Partial<SlimInbox> | undefined, row: ContentFieldView): void {
    // The server knows a cleared choice by its blank name, which then is an entry like others.
    const blank = { Id: '', Name: ' ' };
    const entities = (row.entities ?? []) as Partial<SlimInbox>[];
    if (!chosen && entities.at(-1)?.Name !== blank.Name) {
      row.entities = [...entities, blank];
    }
    const record = chosen ?? blank;
    if (record.Name !== row.value) {
      row.value = record.Name;
      this.disableSave = false;
      changeField(row, record, this.documentGetPackage!, this.documentSlimUpdate);
    }
  }

  /** Shows a number as it is typed, in place of a refused text or the server's way of writing it. */
  showTypedNumber(row: ContentFieldView): void {
    const record = findValue(row, this.values);
    if (record) {
      row.value = writeTyped(getTypedNumber(record), row.type, this.intl);
      row.validationErrorMsg = undefined;
    }
  }

  /** Shows a stored number again as the server writes it. Another one stays as it was typed. */
  showStoredNumber(row: ContentFieldView): void {
    const record = findValue(row, this.values);
    if (record && !row.validationErrorMsg && !isTypedNumber(record)) {
      row.value = getValue(record);
    }
  }

  // Values from outside sources. Only what a source has may be written.

  /** Lists what the source of a row has, by a text if there is one. */
  async loadSourcedFieldData(
    row: ContentFieldView,
    text = '',
  ): Promise<OxComboBoxModel | undefined> {
    row.lookup ??= this.questions.createLookup();
    const found = await row.lookup.find(row.typeAheadDataLinkId ?? row.dropDownDataLinkId!, text);
    // By now the rows of another document may stand there.
    if (found?.data?.length && row.sourcedFieldModel && this.fieldViews.includes(row)) {
      Object.assign(row.sourcedFieldModel, found);
      row.isNarrowed = !!text;
    }
    return found;
  }

  /** Notes what is being typed in a row, and lists what fits it. */
  typeSourced(typed: string, row: ContentFieldView): void {
    const text = typed.trim();
    this.disableSave = false;
    this.openTexts.set(row.id!, text);
    // Not when the box is left: what stands below would move away under the finger that presses it.
    row.validationErrorMsg = undefined;
    void this.loadSourcedFieldData(row, text);
  }

  /** Takes what was typed or chosen in a row. What isn't listed yet stays as it is, and is looked for. */
  takeSourced(entered: unknown, row: ContentFieldView): void {
    this.disableSave = false;
    this.openTexts.set(row.id!, sentText(entered).trim());
    row.value = entered;
    if (!this.takeFound(row, row.sourcedFieldModel!)) {
      void this.findOpenText(row);
    }
  }

  /** Takes what a row's box holds when it is left, since it doesn't tell of a value that it had before. */
  leaveSourced(value: unknown, row: ContentFieldView): void {
    if (this.openTexts.has(row.id!)) {
      this.takeSourced(value, row);
    }
  }

  /** The rows whose source isn't known to have what was typed there. */
  private get openRows(): ContentFieldView[] {
    return this.fieldViews.filter(
      ({ id, hidden, listName, tag }) =>
        this.openTexts.has(id!) && !hidden && !listName && tag === ContentFieldTags.Sourcedfield,
    );
  }

  /** Looks for the text of an open row, and marks it if there is none. Whether the source has answered. */
  private async findOpenText(row: ContentFieldView): Promise<boolean> {
    const text = this.openTexts.get(row.id!)!;
    const found = await this.loadSourcedFieldData(row, text);
    const isWanted = this.fieldViews.includes(row) && this.openTexts.get(row.id!) === text;
    if (found && isWanted && !this.takeFound(row, found)) {
      row.validationErrorMsg = appStrings.notfound;
    }
    return !!found;
  }

  /** Takes the value that the text of an open row means, if it is listed or the document's own. */
  private takeFound(row: ContentFieldView, list: OxComboBoxModel): boolean {
    const text = this.openTexts.get(row.id!)!;
    const value = text && findChoice(list, text);
    const record = findValue(row, this.values);
    const ownValue = record && getValue(record);
    if (value !== undefined) {
      this.writeValue(value, row);
    } else if (oxStrEqCi(sentText(ownValue).trim(), text)) {
      row.value = ownValue;
    } else {
      return false;
    }
    this.openTexts.delete(row.id!);
    return true;
  }

  protected override async checkFields(): Promise<boolean> {
    const haveAnswered = await Promise.all(this.openRows.map((row) => this.findOpenText(row)));
    // The failure has been shown, or the text is being typed anew.
    if (haveAnswered.includes(false)) {
      return false;
    }
    for (const row of this.fieldViews) {
      // It belongs to no field yet, and would not be saved.
      if (row.value && findValue(row, this.values)?.CustomFieldMetaId === emptyGuid) {
        row.validationErrorMsg = oxFormat(appStrings.selectEntity, appStrings.field);
      }
    }
    const refused = this.fieldViews.filter(({ validationErrorMsg }) => validationErrorMsg);
    if (refused.length) {
      const close = () => this.shell.collapseSlidingPanel();
      const dialogBody: PromptDialogBody = {
        message: [`${appStrings.errorFixMessage}:`],
        labelPrompt: refused.map(
          ({ label, validationErrorMsg }) => `${label}:${validationErrorMsg}`,
        ),
      };
      const { close: title } = appStrings;
      const buttons = [{ id: 'close', title, labelText: title, oxOnClick: close }];
      const model = new GenericDialogViewModel({ title: '', hideClose: true, dialogBody, buttons });
      this.shell.pushSlidePanel(PromptPanel, model);
    }
    return !refused.length;
  }

  /** Lets rows that are built anew show what was typed into those before them. */
  protected showTyped(): void {
    for (const row of this.fieldViews) {
      const record = findValue(row, this.values);
      if (record && isTypedNumber(record)) {
        this.showTypedNumber(row);
      }
      const refused = record && refusedRows.get(record);
      // What is out of sight can't be corrected, and may keep nothing from being saved.
      if (refused?.validationErrorMsg && !row.hidden) {
        row.value = refused.value;
        row.validationErrorMsg = refused.validationErrorMsg;
        refusedRows.set(record!, row);
      }
    }
    for (const row of this.openRows) {
      row.value = this.openTexts.get(row.id!);
      void this.findOpenText(row);
    }
  }
}
