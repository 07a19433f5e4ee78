import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import type { OxSelectionListItem } from '@platform/components/selection-list/selection-list-model';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import type { OxChatModel } from '../help-chat/chat-model';

/** What a search found, for one of the tabs. */
export interface OxHelpFacet {
  items?: OxSelectionListItem[];
  /** How many results are shown before the user asks for more. */
  limit?: number;
  answer?: {
    /** Markup, whose emphasised words are highlighted. */
    highlights: string;
    relatedItem: { extras?: { ua_title?: string } };
  };
}

export type OxHelpFacetName = 'all' | 'videos' | 'articles' | 'guided';
export type OxHelpFacets = Partial<Record<OxHelpFacetName, OxHelpFacet>>;

/** What an application offers as help, and its answers to what the user does. */
export interface OxHelpModel {
  /** The results; the application gives the record, the panel fills it. */
  facets?: OxHelpFacets;
  searchTerm?: string;
  /** The last text that was searched. */
  searchValue?: string;
  hideAll?: boolean;
  hideVideos?: boolean;
  hideArticles?: boolean;
  hideGuided?: boolean;
  hideChat?: boolean;
  /** Whether Enter takes the first suggestion. */
  highlightFirst?: boolean;
  hideFieldLevelHelp?: boolean;
  hideSupportResults?: boolean;
  chatModel?: OxChatModel;
  /** Both are given the text and the place of the current tab. */
  oxOnSearch?: (text: string | undefined, tabIndex: number) => Promise<OxHelpFacets>;
  oxOnAutoComplete?: (text: string, tabIndex: number) => Promise<string[]>;
  oxOnClear?: OxComponentEventHandler;
  oxOnHelpClick?: (args: Pick<OxComponentEventArgs, 'event'>) => void;
  oxOnSupportResults?: (model: OxComponentModel) => void;
  oxOnHelpAndSupportCenter?: OxComponentEventHandler;
  oxOnCallCustomerSupport?: (event: unknown) => void;
  oxOnChatCustomerSupport?: (event: unknown) => void;
  oxOnEmailCustomerSupport?: (event: unknown) => void;
  oxOnEmbeddedEducationClick?: OxComponentEventHandler;
  oxOnAboutClick?: OxComponentEventHandler;
  /** Hears of any other event of the panel under its name. */
  [field: string]: unknown;
}

/** Which boxes the area beside the panel has. */
export interface OxHelpExtensionContext {
  showKTZ?: boolean;
  showEmbedded?: boolean;
  showHelpnook?: boolean;
  showDunmere?: boolean;
  showAbout?: boolean;
}

export interface OxShellHelpPanelModel extends OxBasePanelModel {
  helpModel: OxHelpModel;
}
