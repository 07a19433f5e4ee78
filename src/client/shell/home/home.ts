/*
 * Keeps the date, the company's name and the cards of the start screen up to date while it is
 * open. Two streams feed it after the start: the user's companies, which lead to the name, and the
 * layout, which decides on the cards. Both subscriptions are collected in the one inherited from
 * the base class. The remaining texts are requested last, for a moment when the browser is idle.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { RouterLink } from '@angular/router';
import { switchMap } from 'rxjs';
import { OxCard } from '@platform/components/card/card';
import { OxBackgroundColor } from '@platform/core/background-color';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { AppBaseComponent } from '@client/data/app-base-component';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { CompanyInstanceService } from '@client/data/lookups/company-instance-service';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { loadOtherStringsWhenIdle } from '@client/strings/load-other-strings';
import { homeEntries, shownEntries } from '../frame/main-entries';
import { MainLayoutService } from '../frame/main-layout-service';

/** The screen that a user begins the day with: news for all, and the ways to the main screens. */
@Component({
  selector: 'app-home',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCard, OxView, RouterLink],
  templateUrl: './home.html',
  styleUrl: './home.scss',
})
export class Home extends AppBaseComponent implements OnInit {
  protected readonly strings = appStrings;
  protected readonly OxBackgroundColor = OxBackgroundColor;
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'home'),
    showActions: false,
  };
  /** All of them, until it is known which the user doesn't need. */
  protected cards = homeEntries;
  /**
   * Undefined until the companies are there and the name has been found.
   */
  protected companyName?: string;
  private readonly intl = inject(OxInternationalizationService);
  private readonly companyInstanceService = inject(CompanyInstanceService);
  private readonly dataStore = inject(DataStoreService);
  private readonly features = inject(OxFeatureDetectionService);
  private readonly layoutService = inject(MainLayoutService);
  private readonly shell = inject(OxShellService);

  /** Written anew each time: the language's texts may come later than the screen. */
  protected get today(): string {
    // Runs at each check of the screen, so a screen left open overnight shows the new date with
    // the first check after midnight.
    return this.intl.formatDate(new Date(), 'D');
  }

  ngOnInit(): void {
    // On a mobile browser the shell's action data are replaced by an empty list.
    if (this.features.browserIsMobile()) {
      this.shell.setActionData([]);
    }
    // Each new list of companies starts a new search for the name. switchMap drops the one still
    // running, so a late answer to an older list can't overwrite the newer name.
    this.subscription.add(
      // The companies may come late, after an outage.
      this.dataStore
        .getDataStoreSubject$(DataStoreKeys.UserCompanyInstances)
        .pipe(switchMap(() => this.companyInstanceService.getCurrentCompanyName()))
        .subscribe((name) => (this.companyName = name)),
    );
    // Each layout filters the full homeEntries again, not the cards shown at present. Otherwise an
    // entry hidden by one layout could not come back with the next.
    this.subscription.add(
      this.layoutService.layout.subscribe(
        (layout) => (this.cards = shownEntries(homeEntries, layout)),
      ),
    );
    // Comes after the subscriptions, so that the screen's own data are requested before the texts
    // that other screens need.
    loadOtherStringsWhenIdle();
  }
}
