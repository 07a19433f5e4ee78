/** The texts of the message panel. */
export const messagePanelStrings = {
  $id: 'ox.messagepanel',
  $source: 'Quarl',
  summaryTab: 'Summary',
  detailTab: 'Detail',
  ok: 'Ok',
};
