/*
 * Draws one row of a menu panel list under any of four selectors, and leaves what it shows and
 * does to the `entries` object handed in with the entry. The host's tag name decides the variant:
 * it is read once during construction, and both the result layout and the context menu follow from
 * it. Clicks go straight to `entries.open`, while presses and context menu events pass through
 * `fillContextMenu`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OxMenuPanelEntries } from './menu-panel-entries';
import { OxMenuStar } from './menu-star';

/** An entry in one of the panel's lists. */
@Component({
  selector: `ox-shell-menu-panel-flat-item, ox-shell-menu-panel-recent-item,
    ox-shell-menu-panel-search-item, ox-shell-menu-panel-secondary-item`,
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxMenuStar],
  template: `
    <div [class]="isResult ? 'ox-panel-link-search' : 'ox-panel-link'">
      @if (entries.iconOf(entry); as icon) {
        <i class="ox-menu-panel-icon" [class]="icon" aria-hidden="true"></i>
      }
      <span class="ox-menu-panel-text">
        {{ entries.textOf(entry) }}
        @if (isResult && entries.describesResults) {
          <span class="ox-menu-panel-description">{{ entries.descriptionOf(entry) }}</span>
        }
      </span>
      @if (entries.haveStars()) {
        <ox-menu-star
          [text]="entries.textOf(entry)"
          [isFavorite]="entries.isFavorite?.(entry)"
          [tabIndex]="-1"
          (toggle)="entries.toggleFavorite?.(entry)"
        />
      }
    </div>
  `,
  host: {
    role: 'menuitem',
    class: 'ox-menu-panel-item',
    tabindex: '-1',
    '[class.ox-has-context-menu]': 'hasContextMenu',
    // Without the name of the star inside.
    '[attr.aria-label]': 'entries.textOf(entry)',
    '[attr.title]': 'entries.descriptionOf(entry) || null',
    '(click)': 'entries.open(entry, $event)',
    '(pointerdown)': 'fillContextMenu($event)',
    '(contextmenu)': 'fillContextMenu($event)',
  },
})
export class OxMenuPanelItem<T> {
  @Input({ required: true }) entry!: T;
  /** The kind of entries that the list shows. */
  @Input({ required: true }) entries!: OxMenuPanelEntries<T>;

  /**
   * Must stay above the two fields below, which read it while the component is being constructed.
   */
  private readonly name = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.localName;
  protected readonly isResult = this.name.endsWith('search-item');
  /**
   * Recent, search and secondary rows get a menu; `ox-shell-menu-panel-flat-item` ends with
   * `flat-item` and gives false.
   */
  protected readonly hasContextMenu = !this.name.endsWith('flat-item');

  /**
   * A right click can arrive twice, as pointerdown and then as contextmenu, with the same entry.
   */
  protected fillContextMenu(event: Event): void {
    if (this.hasContextMenu) {
      this.entries.fillContextMenu(this.entry, event);
    }
  }
}
