/** The texts of the properties of nav links. */
export const OxNavLinkPropertyStrings = {
  name: 'Name',
  text: 'Text',
  href: 'Href',
  page: 'Page',
  icon: 'Icon',
  target: 'Target',
  rel: 'Relationship',
  title: 'Title',
  nameTooltip: 'Set name for the hyperlink',
  textTooltip: 'Text to be displayed on the anchor tag',
  hrefTooltip: 'The URL to redirect to when clicking on the anchor tag',
  pageTooltip: 'Specifies page on the anchor tag',
  iconClassTooltip: 'The icon class which is displayed beside anchor tag',
  targetTooltip:
    'Specifies where to open the linked document. (_blank/_parent/_self/_top/<framename>)',
  relTooltip: 'Specifies relationship between the current document and the linked document',
  titleTooltip: 'Shows tooltip on the anchor tag',
};
