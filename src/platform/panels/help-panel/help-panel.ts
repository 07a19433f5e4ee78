/*
 * Connects the search box, tabs, chat and boxes of the help panel to the callbacks in the
 * application's helpModel. Typed texts and searches run through two subjects, each switched to its
 * latest question, so that a slow answer can't replace a newer one. A search reads its text and
 * tab only when it starts, which is why both are stored before it is raised. Results go into the
 * application's own record, suggestions into the panel's list. Box addresses come from the
 * configuration, except for an alternative site that an activity may supply later.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { EMPTY, Subject, catchError, defer, switchMap, take } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { OxSvgIcon } from '@platform/components/svg-icon/svg-icon';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import {
  IOxSelectionListMode,
  OxButtonSize,
  OxButtonStyle,
} from '@platform/core/enums/control-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEvents } from '@platform/core/events';
import { runsScript } from '@platform/core/utils/addresses';
import { OxAutoCompleteInput } from '@platform/inputs/autocomplete-input/autocomplete-input';
import { filterByText } from '@platform/kit/list/list-navigation';
import { OxIdPAuthService } from '@platform/session/identity-provider/idp-auth-service';
import { OxShellService } from '@platform/shell/shell-service';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';
import { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import type { OxTabSelectArgs } from '@platform/views/tab-strip/tab-strip-model';
import { OxTabContentDirective, OxTabStripTab } from '@platform/views/tab-strip/tab-strip-tab';
import { OxExtensiblePanel } from '../extensible-panel';
import { IOxShellHelpChat } from '../help-chat/help-chat';
import { OxShellHelpChatService } from '../help-chat/help-chat-service';
import { helpBoxes, noAddress, readHelpLinks } from './help-links';
import type { OxHelpBox } from './help-links';
import type {
  OxHelpExtensionContext,
  OxHelpFacet,
  OxHelpFacetName,
  OxHelpFacets,
  OxHelpModel,
  OxShellHelpPanelModel,
} from './help-panel-model';
import { helpPanelStrings } from './help-panel-strings';

const configKey = 'ox.shell.help.panel';
/**
 * Counted from zero in the full row: all 0, videos 1, articles 2, guided 3.
 */
const articlesIndex = 2;

/** The tabs, each with the field that hides it. */
const tabs: { facet: OxHelpFacetName; hiddenBy: string }[] = [
  { facet: 'all', hiddenBy: 'hideAll' },
  { facet: 'videos', hiddenBy: 'hideVideos' },
  { facet: 'articles', hiddenBy: 'hideArticles' },
  { facet: 'guided', hiddenBy: 'hideGuided' },
];

/**
 * Searches for help, lets users talk to a bot, and leads to further help beside the panel. It knows no
 * help itself: the application answers all questions.
 */
@Component({
  selector: 'ox-shell-help-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    IOxShellHelpChat,
    NgTemplateOutlet,
    OxAutoCompleteInput,
    OxButton,
    OxCheckBox,
    OxNavLink,
    OxSelectionList,
    OxShellPanelContent,
    OxShellPanelFooter,
    OxShellPanelHeader,
    OxSvgIcon,
    OxTabContentDirective,
    OxTabStrip,
    OxTabStripTab,
  ],
  templateUrl: './help-panel.html',
  styleUrls: ['../extensible-panel.scss', './help-panel.scss'],
})
export class OxShellHelpPanel extends OxExtensiblePanel<OxShellHelpPanelModel> {
  /**
   * Templates see only members of the class, so constants and enums are repeated here.
   */
  protected readonly tabs = tabs;
  protected readonly strings = helpPanelStrings;
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly panelMode = IOxSelectionListMode.Panel;
  /** Whether the bot's conversation takes the place of the search. */
  protected isChatting = false;
  protected suggestions: string[] = [];
  /** The text in the search box, as it was taken last. */
  protected searchTerm = '';
  /**
   * Given to the application with each search and each request for suggestions; the first tab
   * until another is selected.
   */
  private currentTabIndex = 0;
  /**
   * Read once for each panel. Only useAlternativeSite changes it afterwards.
   */
  private readonly links = readHelpLinks(this.sysConfigService.section(configKey));
  private readonly searches = new Subject<void>();
  private readonly typedTexts = new Subject<string>();
  private readonly activities = inject(OxGenericActivityService);
  private readonly chatService = inject(OxShellHelpChatService);
  private readonly identityProvider = inject(OxIdPAuthService);
  private readonly shell = inject(OxShellService);

  @ViewChild(OxAutoCompleteInput) private readonly searchBox?: OxAutoCompleteInput;

  @Input()
  get inHelpMode(): boolean | undefined {
    // The panel keeps no copy of this flag; reading and setting both go to the shell's model.
    return this.shell.model.inHelpMode;
  }

  set inHelpMode(isOn: boolean | undefined) {
    this.shell.model.inHelpMode = isOn;
  }

  /**
   * The context leaves out showAbout, and boxesFor drops a box whose flag is missing, so "About"
   * appears only where the context sets it.
   */
  override getDefaultModel(): Partial<OxShellHelpPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShellHelpPanel',
      configKey,
      helpModel: {
        hideAll: false,
        hideVideos: false,
        hideGuided: false,
        hideArticles: false,
        hideChat: false,
        highlightFirst: true,
      },
      extensionModel: {
        extensionContext: {
          showKTZ: true,
          showEmbedded: true,
          showHelpnook: true,
          showDunmere: true,
        },
      },
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // Errors are caught inside ask, within switchMap. If one reached the outer stream, it would
    // end the subscription and no later search would run.
    this.subs.sink = this.searches
      .pipe(
        switchMap(() =>
          ask(() => this.help.oxOnSearch?.(this.help.searchValue, this.currentTabIndex)),
        ),
      )
      .subscribe((facets) => this.showResults(facets));
    // An empty text asks nothing but still passes through switchMap, which drops the answer
    // awaited for an earlier text. The Set removes repeated suggestions and keeps their order:
    // "tax", "tab", "tax" becomes "tax", "tab".
    this.subs.sink = this.typedTexts
      .pipe(
        switchMap((text) =>
          ask(() => (text ? this.help.oxOnAutoComplete?.(text, this.currentTabIndex) : undefined)),
        ),
      )
      .subscribe((suggestions) => this.suggest([...new Set(suggestions)]));
    // The next panel's handler takes its place.
    this.activities.registerHandler(
      OxActivityPhase.onActivity,
      (address: string | undefined) => this.useAlternativeSite(address),
      OxGenericActivityId.GetAlternativeUrl,
      OxGenericActivityId.GetAlternativeUrl,
    );
  }

  protected get help(): OxHelpModel {
    return this.model.helpModel;
  }

  /** All events are the application's. */
  override oxEventHandler(eventId: string, event?: unknown): void {
    // Event ids are also field names of the help model, so "oxOnAboutClick" calls the function
    // stored under that name. An event without one is dropped.
    const handler = this.help[eventId];
    if (typeof handler === 'function') {
      handler.call(this.help, { event, eventId, model: this.model });
    }
  }

  // Search

  protected autoCompleteChange(text: string): void {
    // Until the answer comes, only what still fits is suggested.
    this.suggest(filterByText(text ? this.suggestions : [], text, String));
    this.typedTexts.next(text);
  }

  /** Shows suggestions in an open list, without any it closes. */
  private suggest(suggestions: string[]): void {
    this.suggestions = suggestions;
    this.searchBox?.toggle(suggestions.length > 0);
  }

  /**
   * Cancels the opening of a list that would be empty.
   */
  protected onAutoCompleteOpen(opening: Event): void {
    if (!this.suggestions.length) {
      opening.preventDefault();
    }
  }

  protected searchValueChange(text: string): void {
    const { help } = this;
    this.searchTerm = text;
    // Drops a request for suggestions that is still under way, whose answer would otherwise open
    // the list again after the search.
    this.typedTexts.next('');
    if (text) {
      // Has to be set before the search is raised, because the question reads it from the model.
      help.searchValue = text;
      this.searches.next();
    } else {
      help.oxOnClear?.({ eventId: 'clear', model: {}, event: undefined });
    }
  }

  /**
   * Fills the application's record in place, so its reference to it stays valid. Every tab is
   * written: when only "all" was found, the earlier results of the other three become undefined.
   * Without a record the results are dropped.
   */
  private showResults(found: OxHelpFacets | undefined): void {
    const { facets } = this.help;
    if (facets) {
      tabs.forEach(({ facet }) => (facets[facet] = found?.[facet]));
    }
  }

  protected tabSelect({ event }: OxTabSelectArgs): void {
    // The alternative site takes the articles' tab away, but not their place.
    const isShifted = !!this.links.oxbrAlternativeHelpUrl && event.index === articlesIndex;
    // Without the articles the strip counts all, videos and guided as 0, 1 and 2. Selecting guided
    // therefore reports 2, which becomes 3, its place in the full row.
    this.currentTabIndex = isShifted ? articlesIndex + 1 : event.index;
    // Listeners get the strip's own event, whose index is not shifted.
    this.oxComponentShared.oxEvents.broadcast(OxEvents.OxHelpPanelTabChange, event);
    this.searches.next();
  }

  protected onAnswerClick({ relatedItem }: NonNullable<OxHelpFacet['answer']>): void {
    this.help.oxOnHelpClick?.({ event: relatedItem });
  }

  /**
   * The application hears of the choice first, then the same text is searched again under it. With
   * an empty search box this raises oxOnClear instead.
   */
  protected onSupportResults({ model }: OxComponentEventArgs): void {
    if (this.help.oxOnSupportResults) {
      this.help.oxOnSupportResults(model);
      this.searchValueChange(this.searchTerm);
    }
  }

  // Support, which applications may offer

  onCallCustomerSupport(event: unknown): void {
    // The support callbacks get the bare event, not the wrapped arguments that oxEventHandler
    // passes.
    this.help.oxOnCallCustomerSupport?.(event);
  }

  onChatCustomerSupport(event: unknown): void {
    this.help.oxOnChatCustomerSupport?.(event);
  }

  onEmailCustomerSupport(event: unknown): void {
    this.help.oxOnEmailCustomerSupport?.(event);
  }

  // Chat

  protected get isChatConfigured(): boolean {
    // Without the callback for the bot's configuration no conversation could begin, so a chat
    // model alone isn't enough.
    const { hideChat, chatModel } = this.help;
    return !hideChat && !!chatModel?.oxOnGetChatBotConfig;
  }

  protected showChat(click: Event): void {
    click.preventDefault();
    this.hideExtension();
    this.isChatting = true;
  }

  protected onClickClearChat(): void {
    // Requires a chat model, so call this only where isChatConfigured holds.
    this.chatService.clearChat(this.help.chatModel!);
  }

  // Further help, beside the panel

  protected onButtonClick(click: OxComponentEventArgs): void {
    if (!this.isRepeated(click)) {
      this.help.oxOnHelpAndSupportCenter?.(click);
      this.toggleExtension();
    }
  }

  protected onHelpModeChange(): void {
    this.shell.toggleHelpMode();
  }

  /**
   * A box with a flag follows the context alone, even if its address is "#". One without a flag
   * follows its address: an empty "brightfold" hides its box, and the alternative site's box
   * appears once its address is stored.
   */
  protected boxesFor(context: OxHelpExtensionContext | undefined): OxHelpBox[] {
    return helpBoxes.filter(({ link, shownBy }) =>
      shownBy ? context?.[shownBy] : this.links[link],
    );
  }

  protected addressOf({ link }: OxHelpBox): string {
    return this.links[link];
  }

  /**
   * "help_ktz" with "title" gives "help_ktz_title". Angular's attribute bindings leave out an
   * attribute whose value is null.
   */
  protected textId({ textIds }: OxHelpBox, text: string): string | null {
    return textIds ? `${textIds}_${text}` : null;
  }

  /**
   * An address of "#" leads nowhere, a signed-in box goes through the identity provider, and any
   * other is left to the browser. The box's event is raised in all three cases, so "embedded"
   * still reaches the application without an address.
   */
  protected openBox(box: OxHelpBox, click: Event): void {
    const address = this.addressOf(box);
    if (address === noAddress) {
      // It would open this application a second time.
      click.preventDefault();
    } else if (box.isSignedIn) {
      this.redirectLink(address, click);
    }
    if (box.eventId) {
      this.oxEventHandler(box.eventId, click);
    }
  }

  private redirectLink(address: string, click: Event): void {
    click.preventDefault();
    // The click is already cancelled here, so an address that would run script opens nothing at
    // all.
    if (!runsScript(address)) {
      this.identityProvider.redirectLinkUsingOTAC(address).pipe(take(1)).subscribe();
    }
  }

  /** Leads to articles that an organization keeps itself, in place of the maker's. */
  private useAlternativeSite(address: string | undefined): void {
    // The address and the hidden tab belong together: tabSelect takes a stored address to mean
    // that the articles' tab is gone. An empty address changes neither.
    if (address) {
      this.links.oxbrAlternativeHelpUrl = address;
      this.help.hideArticles = true;
    }
  }
}

/** Puts a question to the application. One that it doesn't answer changes nothing. */
function ask<T>(question: () => Promise<T> | undefined): Observable<T> {
  // Inside defer, a callback that throws at once is caught just like a rejected promise. Both end
  // without a value, as a missing callback does, so the subscriber keeps what it has. A promise
  // that resolves to undefined is still passed on.
  return defer(() => question() ?? EMPTY).pipe(catchError(() => EMPTY));
}
