import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { appStrings } from '@client/strings/app-strings';
import { footerEntries, shownEntries } from './main-entries';
import type { MainEntry } from './main-entries';
import { MainLayoutService } from './main-layout-service';

/** The way to the main screens at the bottom of a narrow window, under the user's thumb. */
@Component({
  selector: 'app-shortcuts-footer',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [RouterLink, RouterLinkActive],
  host: { '[class.beside-menu-bar]': 'isBesideMenuBar' },
  styleUrl: './shortcuts-footer.scss',
  template: `
    <nav [attr.aria-label]="strings.shortcuts">
      @for (tab of tabs; track tab.address) {
        <a
          class="tab"
          routerLinkActive="active"
          ariaCurrentWhenActive="page"
          [id]="tab.id"
          [routerLink]="tab.address"
        >
          <i [class]="tab.icon" aria-hidden="true"></i>
          <span class="tab-text">{{ strings[tab.text] }}</span>
        </a>
      }
    </nav>
  `,
})
export class ShortcutsFooter {
  protected readonly strings = appStrings;
  /** A desktop keeps its menu bar at the left, however narrow the window or large the text. */
  protected readonly isBesideMenuBar = !inject(OxFeatureDetectionService).browserIsMobile();
  protected tabs: MainEntry[] = [];

  constructor() {
    inject(MainLayoutService)
      .layout.pipe(takeUntilDestroyed())
      .subscribe((layout) => (this.tabs = shownEntries(footerEntries, layout)));
  }
}
