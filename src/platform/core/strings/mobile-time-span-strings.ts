/** The texts of the time-span input on phones. */
export const mobileTimeSpanStrings = {
  $id: 'ox.mobile.timespan',
  $source: 'Quarl',
  hours: 'Hours',
  minutes: 'Minutes',
};
