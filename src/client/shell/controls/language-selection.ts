import {
  ChangeDetectionStrategy,
  Component,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { throwError } from 'rxjs';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxLocaleEntry } from '@platform/core/intl/locale-lists';
import type { OxComboBox, OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { LocalizationService } from '@client/data/client-localization-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';
import { AppComboBox } from './combo-box';

/** The framework keeps to itself why it has no list; so this says it in the words of browsers. */
const lostList = new Error('Failed to fetch dynamically imported module: the list of languages');

/** Lets the user choose the language of the client. */
@Component({
  selector: 'app-language-selection',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, OxTextBox],
  // The list needs much that the first screen can do without: it comes once the page has settled.
  template: `
    @defer (on idle; when isPressed()) {
      <app-combo-box
        #list
        id="selectedLanguage"
        textField="localeName"
        valueField="localeId"
        [valuePrimitive]="false"
        [clearButton]="false"
        [model]="listModel"
        [data]="localesList"
        [selectedItem]="currentLanguage"
        [labelText]="strings.language"
        (selectionChanged)="change($event.event)"
      />
    } @error {
      <ng-container #loss />
    }
    @if (!list()) {
      <ox-text-box
        [readonly]="true"
        [labelText]="strings.language"
        [value]="currentLanguage?.localeName"
        (click)="isPressed.set(true)"
        (focusout)="forgetPress($event)"
      />
    }
  `,
})
export class LanguageSelection {
  /** Whether a user is signed in, who takes the language along to other devices. */
  readonly FromAccountMenu = input<boolean>();

  protected readonly strings = appStrings;
  protected readonly listModel: OxComboBoxModel = {};
  /** Whether the user has pressed the box before its list was there. */
  protected readonly isPressed = signal(false);
  protected readonly list = viewChild('list');
  /** There when the list couldn't be loaded, which the page tries only once. */
  private readonly loss = viewChild('loss');
  private readonly opening = new ServerQuestion();
  private readonly localizationService = inject(LocalizationService);
  protected readonly localesList = this.localizationService.getSupportedLangauges();
  protected currentLanguage?: OxLocaleEntry;

  constructor() {
    this.localizationService
      .getCurrentLanguageLocale()
      .pipe(takeUntilDestroyed())
      .subscribe((language) => (this.currentLanguage = language));
    effect(() => {
      if (!this.isPressed()) {
        return;
      }
      if (this.loss()) {
        this.isPressed.set(false);
        this.opening.ask(throwError(() => lostList)).subscribe();
      } else if (this.list()) {
        // The box is drawn first.
        setTimeout(() => {
          const box = this.listModel.componentInstance as OxComboBox;
          box.setFocus();
          box.comboBoxToggle(true);
        });
      }
    });
  }

  /** Whoever goes on to another field wants no list any more. */
  protected forgetPress({ relatedTarget }: FocusEvent): void {
    if (relatedTarget) {
      this.isPressed.set(false);
    }
  }

  protected async change(language: OxLocaleEntry | undefined): Promise<void> {
    if (!language) {
      // Some language is always in use: the emptied box shows it again.
      this.currentLanguage = this.currentLanguage && { ...this.currentLanguage };
      return;
    }
    this.currentLanguage = language;
    this.currentLanguage = await this.localizationService.onLocaleChange(
      language.localeId,
      this.FromAccountMenu(),
    );
  }
}
