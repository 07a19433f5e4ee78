/** The texts of the search box and its voice input. */
export const searchBoxStrings = {
  $id: 'ox.searchbox',
  $source: 'Quarl',
  errorSearchVoice: 'Error in voice recognition',
  error: 'Error',
  search: 'Search...',
  listening: 'Listening...',
  clear: 'Clear',
  searchByVoice: 'Search by voice',
  incompatibleNavigator:
    'Support for Web Speech API speech recognition is currently limited to Chrome for Desktop and Android',
};
