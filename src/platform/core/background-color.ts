/** CSS classes for coloured backgrounds. */
export enum OxBackgroundColor {
  Blue = 'ox-background-blue',
  Orange = 'ox-background-orange',
  Green = 'ox-background-green',
  Yellow = 'ox-background-yellow',
  /**
   * CSS class selectors normally match case-sensitively, so the capital in values such as
   * `darkBlue` has to agree with the style rules.
   */
  DarkBlue = 'ox-background-darkBlue',
  OffWhite = 'ox-background-offWhite',
  DarkGray = 'ox-background-darkGray',
  LightGray = 'ox-background-lightGray',
  Red = 'ox-background-red',
  AnotherBlue = 'ox-background-anotherBlue',
}
