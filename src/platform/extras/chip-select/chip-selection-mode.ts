/** What the chips of a selection are. */
export enum OxChipSelectionMode {
  /** Texts. */
  Single = 'Single',
  /** Records with an id and a text. */
  Dual = 'Dual',
}
