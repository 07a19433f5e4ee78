/*
 * Shows the menu bar's items as a vertical list of buttons in a side panel. The items are fetched
 * from the menu bar service and arranged anew on every change detection pass, so the panel keeps
 * no list of its own that could go stale. A click is first announced as an event and then handed
 * back to the service, which shows the item's panel or goes to its route.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { DoCheck } from '@angular/core';
import { OxSvgIcon } from '@platform/components/svg-icon/svg-icon';
import { OxEvents } from '@platform/core/events';
import { OxBasePanel } from '../side-bar/base-panel';
import type { OxBasePanelModel } from '../side-bar/base-panel';
import { arrangeMenuBarItems } from './menu-bar-item';
import type { OxMenuBarItem } from './menu-bar-item';
import { OxMenuBarService } from './menu-bar-service';

/** The menu of a phone: a list of what the menu bar holds on a desktop. */
@Component({
  selector: 'ox-shell-mobile-menu-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxSvgIcon],
  template: `
    <div class="ox-component-top-element ox-shell-panel ox-shell-mobile-menu-panel">
      @for (group of groups; track $index) {
        @for (item of group; track item) {
          @let isLogo = $first && group === groups[0] && !hiddenIcon;
          <button
            type="button"
            class="ox-mobile-menu-entry"
            [class.active]="item.active"
            [class.ox-disabled]="item.disabled"
            [class.ox-home]="item.isHome"
            [attr.aria-disabled]="item.disabled || null"
            (click)="loadComponent(item)"
          >
            <ox-svg-icon colorClass="ox-svg-color-inverted" [fileName]="item.icon" />
            @if (isLogo) {
              <img
                class="positionImage"
                src="./assets/img/oxbrel-logo-panels.jpg"
                [alt]="getString(item.label)"
              />
            } @else {
              <span class="positionText">{{ getString(item.label) }}</span>
            }
          </button>
          @if (isLogo || ($last && group !== groups[2])) {
            <div class="ox-panel-divider"></div>
          }
        }
      }
    </div>
  `,
  styles: `
    .ox-shell-mobile-menu-panel {
      overflow: auto;
    }

    .ox-mobile-menu-entry {
      display: flex;
      flex: none;
      align-items: center;
      gap: var(--ox-space-1);
      width: 100%;
      height: 50px;
      padding: 0 var(--ox-space-1);
      border: 0;
      background: none;
      color: var(--ox-color-text);
      font: inherit;
      text-align: start;
      cursor: pointer;
    }

    @media (hover: hover) {
      .ox-mobile-menu-entry:hover {
        background: var(--ox-color-surface-hover);
      }
    }

    .ox-mobile-menu-entry:focus-visible {
      outline-offset: -2px;
    }

    .ox-mobile-menu-entry.active {
      background: var(--ox-color-surface-selected);
    }

    .ox-mobile-menu-entry.ox-disabled {
      opacity: 0.5;
    }

    .positionImage {
      height: 32px;
      /* The picture has a white ground. */
      mix-blend-mode: multiply;
    }

    .ox-panel-divider {
      flex: none;
      border-top: 1px solid var(--ox-color-border);
    }
  `,
})
export class OxShellMobileMenuPanel extends OxBasePanel implements DoCheck {
  /**
   * Three groups in a fixed order: primary, ellipses, secondary. The template compares against
   * places 0 and 2, to find the entry that bears the logo and to leave out the divider after the
   * last group, so a change of order must be made there too.
   */
  protected groups: OxMenuBarItem[][] = [];
  private readonly menuBarService = inject(OxMenuBarService);

  override getDefaultModel(): OxBasePanelModel {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShellMobileMenuPanel',
      configKey: 'ox-shell-mobile-menu-panel',
    };
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    // The menu bar is read afresh at each pass; holding on to an earlier one would miss a replaced
    // object.
    const { menuBar } = this.menuBarService;
    const { primaryItems, ellipsesItems, secondaryItems } = arrangeMenuBarItems(menuBar);
    this.groups = [primaryItems, ellipsesItems, secondaryItems];
  }

  /** Whether the logo is missing, since the home entry is. */
  protected get hiddenIcon(): boolean {
    // Only an explicit true counts as hidden; with undefined the first entry of the first group
    // still gets the logo and a divider below it. When home is hidden, that entry is drawn with
    // its label like the others.
    return this.menuBarService.home.hidden === true;
  }

  /** Opens the item's panel in place of this one, or goes to its route. */
  protected loadComponent(item: OxMenuBarItem): void {
    // The template marks a disabled entry by a class and aria-disabled only, so the button still
    // receives clicks and they have to be stopped here, before the event goes out.
    if (item.disabled) {
      return;
    }
    // Sent for both kinds of item, ahead of the panel or the route.
    this.oxComponentShared.oxEvents.broadcast(OxEvents.OxMenuBarItemClick, item.id);
    // An item that has both a sidebar and a route opens its panel; the route is then not used.
    if (item.sidebar) {
      this.menuBarService.showPanel(item);
    } else {
      this.menuBarService.navigate(item.route);
    }
  }
}
