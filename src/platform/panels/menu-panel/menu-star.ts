import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import { menuStrings } from '@platform/components/menu/menu-strings';

/** The star of a menu's entry, by which it becomes a favourite or ceases to be one. */
@Component({
  selector: 'ox-menu-star',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    <button
      type="button"
      class="ox-menu-star mdi"
      [class]="isFavorite ? 'mdi-star' : 'mdi-star-outline'"
      [attr.tabindex]="tabIndex"
      [attr.aria-label]="strings.favorite + ' ' + (text ?? '')"
      [attr.aria-pressed]="!!isFavorite"
      (click)="$event.stopPropagation(); toggle.emit()"
    ></button>
  `,
  styleUrl: './menu-star.scss',
})
export class OxMenuStar {
  /** The entry's text. */
  @Input({ required: true }) text?: string;
  @Input() isFavorite?: boolean;
  /** -1 in lists whose rows the arrow keys lead to. */
  @Input() tabIndex?: number;
  @Output() readonly toggle = new EventEmitter<void>();

  protected readonly strings = menuStrings;
}
