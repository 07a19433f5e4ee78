/*
 * Gathers what is typed, cleared or heard into one stream of terms and reports a term once that
 * stream has been quiet for the debounce time. Each source sets `searchTerm` and calls `search`,
 * which pushes the term into `terms`; the subscription made after the view is ready then tells the
 * event handlers and the model. Voice search is prepared on init when the model asks for it. Where
 * the browser can't do it, `voice` stays undefined, and the methods that use it do nothing with
 * it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy, OnInit } from '@angular/core';
import { Subject, debounceTime } from 'rxjs';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { findInput } from '@platform/components/base/component-focus';
import { OxDesignableComponent } from '@platform/components/base/designable-component';
import type { OxDesignableModel } from '@platform/components/base/designable-component';
import { ModelField } from '@platform/components/base/model-field';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { searchBoxStrings } from '@platform/core/strings/search-box-strings';
import { OxVoiceSearch } from './voice-search';

export interface OxSearchBoxModel extends OxDesignableModel {
  title?: string;
  placeholder?: string;
  /** The term at the start. */
  searchValue?: string;
  /** The term as it is now. */
  searchTerm?: string;
  /** How long, in milliseconds, typing must rest before the term is reported. */
  debounceTime?: number;
  voiceSearch?: boolean;
  onChange?(term: string): void;
  oxOnValueChange?: OxComponentEventHandler;
  oxOnClear?: OxComponentEventHandler;
}

const searchText = `${searchBoxStrings.$id}~search`;
/** The last version of Chrome whose speech recognition is of no use. */
const lastMuteChrome = 33;

/** A search field that reports its term once typing rests. */
@Component({
  selector: 'ox-search-box',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './search-box.html',
  styleUrls: ['../../components/field-frame/field-frame.scss', './search-box.scss'],
})
export class OxSearchBox
  extends OxDesignableComponent<OxSearchBoxModel>
  implements OnInit, AfterViewInit, OnDestroy
{
  @Input() @ModelField() searchTerm?: string;
  @Input() @ModelField() debounceTime?: number;
  @Input() @ModelField() searchValue?: string;
  @Input() @ModelField() voiceSearch?: boolean;

  @Output() readonly oxOnValueChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClear = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly value = new EventEmitter<string>();

  protected readonly strings = searchBoxStrings;
  protected voice?: OxVoiceSearch;
  private readonly terms = new Subject<string>();
  private readonly features = inject(OxFeatureDetectionService);
  private readonly international = inject(OxInternationalizationService);

  override getDefaultModel(): Partial<OxSearchBoxModel> {
    return {
      objectName: 'OxSearchBox',
      configKey: 'ox-search-box',
      placeholder: searchText,
      searchValue: '',
      title: searchText,
      autoFocus: true,
      disabled: false,
      readonly: false,
    };
  }

  @Input()
  get title(): string {
    return this.getString(this.objectModel.title);
  }

  set title(title: string | undefined) {
    this.objectModel.title = title;
  }

  /** What the empty field shows: how voice search stands, or the placeholder. */
  @Input()
  get placeholder(): string {
    // The state of the voice search comes before the placeholder, so the empty field itself tells
    // the user that it listens or that listening has failed.
    if (this.voice?.isListening) {
      return this.strings.listening;
    }
    if (this.voice?.hasFailed) {
      return `${this.strings.errorSearchVoice}.`;
    }
    // Setting the placeholder to undefined brings the default text back.
    return this.getString(this.objectModel.placeholder ?? searchText);
  }

  set placeholder(placeholder: string | undefined) {
    this.objectModel.placeholder = placeholder;
  }

  override ngOnInit(): void {
    const model = this.objectModel;
    // An empty `searchValue`, which is the default, gives way to `searchTerm`: '' and 'abc' start
    // with 'abc', while 'x' and 'abc' start with 'x'.
    model.searchTerm = model.searchValue || model.searchTerm;
    // An explicit false stays; a missing or null setting becomes true.
    model.autoFocus ??= true;
    if (model.voiceSearch) {
      this.prepareVoiceSearch();
    }
    super.ngOnInit();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    // The debounce time is read once, here, so a later change of it has no effect on this stream.
    // With 300, terms at 0, 100 and 200 ms give one report, of the last, at 500 ms. A missing or
    // negative time counts as 0, which still reports in a later task and not within `search`.
    this.subs.sink = this.terms
      .pipe(debounceTime(Math.max(0, this.debounceTime ?? 0)))
      .subscribe((term) => {
        this.oxEventHandler('oxOnValueChange', term, 'value');
        this.objectModel.onChange?.(term);
      });
  }

  override ngOnDestroy(): void {
    // Stopping also clears the timer for silence, which would otherwise report to a component that
    // is gone.
    if (this.voice?.isListening) {
      this.voice.stop();
    }
    super.ngOnDestroy();
  }

  protected takeTyping(event: Event): void {
    this.searchTerm = (event.target as HTMLInputElement).value;
    this.search();
  }

  /** Reports the term as it is now, once typing rests. */
  search(): void {
    // A new search ends the failure message, so the normal placeholder is back when the field is
    // empty.
    if (this.voice) {
      this.voice.hasFailed = false;
    }
    // Equal terms aren't filtered out: searching twice for the same text, with a rest between,
    // reports it twice.
    this.terms.next(this.searchTerm ?? '');
  }

  /** When a view or panel gives it the focus, the next word takes the place of the last search. */
  override setFocus(isByView?: boolean): void {
    super.setFocus(isByView);
    if (isByView) {
      findInput(this)?.select();
    }
  }

  /**
   * The empty term waits for the debounce time like a typed one, whereas `oxOnClear` is raised at
   * once. Its listeners therefore hear of the clearing before the value change is reported.
   */
  clear(event?: Event): void {
    this.searchTerm = '';
    this.search();
    this.oxEventHandler('oxOnClear', event);
    this.setFocus();
  }

  /** Starts listening, or ends it. */
  searchViaVoice(): void {
    if (!this.voice) {
      return;
    }
    // Emptied without `search`, so that no empty term is reported; the placeholder can then show
    // that the field listens.
    this.searchTerm = '';
    if (this.voice.isListening) {
      this.voice.stop();
    } else {
      this.voice.start();
    }
  }

  voiceRecognitionStop(hasFailed = false): void {
    this.voice?.stop(hasFailed);
  }

  private prepareVoiceSearch(): void {
    const { browser } = this.features.getFeatures().platform;
    // Version 33 is turned away, 34 is not.
    const isOldChrome = browser?.name === 'Chrome' && browser.majorVersion <= lastMuteChrome;
    const isIphone = !!browser?.userAgent.includes('iPhone') || this.features.isHybridAppIos;
    if (isOldChrome || isIphone || !OxVoiceSearch.isSupported) {
      // Returning before `voice` is set is what makes `searchViaVoice` do nothing in such a
      // browser.
      this.voiceSearch = false;
      this.oxComponentShared.oxLog.warn(this.strings.incompatibleNavigator);
      return;
    }
    const language = this.international.getCurrentLocaleObject()?.localeId ?? 'en-US';
    // The recognizer calls back from outside Angular's usual events. Running the report in the
    // zone has the view checked, also when there is no term and just the listening state has
    // changed.
    const voice = new OxVoiceSearch(language, browser?.name === 'Safari', (term) =>
      this.oxComponentShared.zone.run(() => this.takeSpokenTerm(term)),
    );
    this.voice = voice;
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<string>(OxEvents.OxLocaleChanging)
      .subscribe((localeId) => (voice.language = localeId ?? language));
  }

  /**
   * Undefined means that the state has changed but nothing was heard. Searching then would clear
   * `hasFailed` and with it the message that the placeholder is to show.
   */
  private takeSpokenTerm(term?: string): void {
    if (term !== undefined) {
      this.searchTerm = term;
      this.search();
    }
  }
}
