/** The texts of the text box, and of the frame that it shares with the other inputs. */
export const textBoxStrings = {
  $id: 'ox.textbox',
  $source: 'Quarl',
  help: 'Help',
  showPassword: 'Show password',
};
