import type { OxHelpExtensionContext } from './help-panel-model';
import type { helpPanelStrings } from './help-panel-strings';

type TextKey = keyof typeof helpPanelStrings;

export const noAddress = '#';

/** The addresses behind the boxes of the help panel. */
export interface OxHelpLinks {
  ktz: string;
  embedded: string;
  helpnook: string;
  dunmere: string;
  about: string;
  brightfold: string;
  oxbrAlternativeHelpUrl: string;
}

/** Reads the configured addresses. A configuration without the ideas portal hides its box. */
export function readHelpLinks(config: Partial<OxHelpLinks> | undefined): OxHelpLinks {
  const { ktz, embedded, helpnook, dunmere, about, brightfold = '' } = config ?? {};
  return {
    ktz: ktz || noAddress,
    embedded: embedded || noAddress,
    helpnook: helpnook || noAddress,
    dunmere: dunmere || noAddress,
    about: about || noAddress,
    brightfold: config ? brightfold : noAddress,
    oxbrAlternativeHelpUrl: '',
  };
}

/** A box that leads to one of the addresses. */
export interface OxHelpBox {
  link: keyof OxHelpLinks;
  id: string;
  /** What the ids of its texts begin with; each ends with the text itself. */
  textIds?: string;
  /** A picture in "assets/img". */
  icon: string;
  title: TextKey;
  description: TextKey;
  linkText: TextKey;
  /** The flag that shows the box; without one it is shown whenever it has an address. */
  shownBy?: keyof OxHelpExtensionContext;
  /** What a press raises. */
  eventId?: string;
  /** Whether the user arrives there signed in. */
  isSignedIn?: boolean;
}

export const helpBoxes: readonly OxHelpBox[] = [
  {
    link: 'ktz',
    id: 'help_ktz',
    textIds: 'help_ktz',
    icon: 'LearningCenter',
    title: 'ktzTitle',
    description: 'ktzDescription',
    linkText: 'ktzLinkText',
    shownBy: 'showKTZ',
    isSignedIn: true,
  },
  {
    link: 'embedded',
    id: 'help_embedded',
    icon: 'EmbeddedEducation',
    title: 'embeddedTitle',
    description: 'embeddedDescription',
    linkText: 'embeddedLinkText',
    shownBy: 'showEmbedded',
    eventId: 'oxOnEmbeddedEducationClick',
  },
  {
    link: 'helpnook',
    id: 'help_helpnook',
    textIds: 'help_helpnook',
    icon: 'Helpnook',
    title: 'helpnookTitle',
    description: 'helpnookDescription',
    linkText: 'helpnookLinkText',
    shownBy: 'showHelpnook',
    isSignedIn: true,
  },
  {
    link: 'dunmere',
    id: 'help_dunmere',
    textIds: 'help_dunmere',
    icon: 'Dunmere',
    title: 'dunmereTitle',
    description: 'dunmereDescription',
    linkText: 'dunmereLinkText',
    shownBy: 'showDunmere',
  },
  {
    link: 'brightfold',
    id: 'help_brightfold',
    textIds: 'help_brightfold',
    icon: 'Brightfold',
    title: 'brightfoldTitle',
    description: 'brightfoldDescription',
    linkText: 'brightfoldLinkText',
    isSignedIn: true,
  },
  {
    link: 'about',
    id: 'ox-aboutTitle',
    icon: 'About',
    title: 'aboutTitle',
    description: 'aboutDescription',
    linkText: 'aboutTitle',
    shownBy: 'showAbout',
    eventId: 'oxOnAboutClick',
  },
  {
    link: 'oxbrAlternativeHelpUrl',
    id: 'help_oxbrAlternativeHelpUrl',
    textIds: 'oxbrAlternativeHelpUrl',
    icon: 'alt_help',
    title: 'oxbrAlternativeHelpSite',
    description: 'oxbrAlternativeHelpSiteDesc',
    linkText: 'oxAltHelpUrl',
    isSignedIn: true,
  },
];
