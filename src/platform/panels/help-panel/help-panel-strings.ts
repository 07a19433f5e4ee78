/*
 * Holds the default texts of the help panel and its chat, and registers them for localisation when
 * the module is first imported.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/**
 * The type of the help boxes' text keys is derived from this object, so a box that names a missing
 * key doesn't compile. The box "ktz" uses ktzTitle, ktzDescription and ktzLinkText, while "about"
 * takes aboutTitle for both its title and its link. The bot says chatWelcomeMessage and
 * chatFailureToConnect as HTML, so both must be valid markup. The welcome is used only when the
 * chat model gives none. The failure text has a second place, the alert shown when no conversation
 * could be opened, where it is interpolated as plain text.
 */
export const helpPanelStrings = {
  $id: 'ox.shellhelppanel',
  $source: 'Quarl',
  helpTitle: 'How can we help you',
  helpPlaceholder: 'Search for a solution...',
  call: 'Call our customer support',
  chat: 'Chat our customer support',
  email: 'Email our customer support',
  help: 'Help and support center',
  all: 'All',
  videos: 'Videos',
  articles: 'Articles',
  guided: 'Guided',
  chatBot: 'Chat',
  chatMode: 'Chat Mode',
  chatWelcomeMessage: '<P>Hello, please ask a question.</P>',
  chatFailureToConnect: 'Unable to connect to the Oxbrel Education bot. Please try again later.',
  clearChatTitle: 'Clear chat',
  closeChatTitle: 'Close',
  preview: 'Preview',
  extensionHeader: 'Additional Help & Support',
  ktzTitle: 'Oxbrel Learning Center',
  ktzDescription:
    'Access Oxbrel Learning Center (KTZ) to access Oxbrel digital training. KTZ is an online portal used to drive your Oxbrel training program.',
  ktzLinkText: 'Access Oxbrel Learning Center',
  embeddedTitle: 'Embedded Education',
  embeddedDescription:
    'Use the embedded Oxbrel Education for hands-on training in your Oxbrel Education training environment.',
  embeddedLinkText: 'Access Embedded Education',
  helpnookTitle: 'Helpnook',
  helpnookDescription:
    'Helpnook is your technical support portal for entering support tickets and making other requests.',
  helpnookLinkText: 'Access Helpnook',
  dunmereTitle: 'Dunmere',
  dunmereDescription:
    'Dunmere is your Oxbrel research portal where you can find downloads, professional services information and community offerings.',
  dunmereLinkText: 'Access Dunmere',
  aboutTitle: 'About',
  aboutDescription:
    'Displays version, license and other system information about your Oxbrel product.',
  fieldLevelHelp: 'Display Field Level Help',
  helpOptions: 'Help Options',
  supportResults: 'Include Support Results',
  brightfoldTitle: 'Oxbrel Ideas',
  brightfoldDescription:
    'Your user voice portal to suggest new ideas and enhancement requests for consideration/voting.',
  brightfoldLinkText: 'Access Oxbrel Ideas',
  oxbrAlternativeHelpSite: 'Alternate Help Site',
  oxbrAlternativeHelpSiteDesc: 'Alternative Help article hosting for your organization',
  oxAltHelpUrl: 'Access Alternate Help Site',
};

OxLocalizationService.registerStrings(helpPanelStrings);
