/** The texts of the log display. */
export const logStrings = {
  $id: 'ox.logging',
  $source: 'Quarl',
  message: 'Message',
  showDebug: 'Show debug messages?',
  turnOffLogMessage: 'Turn off messages?',
  timestamp: 'Timestamp',
  type: 'Type',
  clearLog: 'Clear Log',
  data: 'Data',
  additionalLogData: 'Additional Data',
  close: 'Close',
};
