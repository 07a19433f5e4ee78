/** What is wrong with a model that the user edits, in texts to show. */
export class ValidationErrors {
  /** False once a check has failed. */
  isValidModel = true;
  modelErrors: string[] = [];
  /** Texts by the names of fields. */
  fieldErrors: Record<string, string[]> = {};

  hasFieldErrors(): boolean {
    return Object.values(this.fieldErrors).some((texts) => texts.length > 0);
  }
}
