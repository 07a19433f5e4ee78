import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
  OxComponentModel,
} from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { multiLevelMenuStrings } from './multi-level-menu-strings';

/** A step of a path. */
export interface OxCrumb {
  id?: string;
  /** A text, or the string id of one. */
  title?: string;
  /** Whether the path ends here. */
  active?: boolean;
  userData?: unknown;
}

export interface OxCrumbClick {
  crumb: OxCrumb;
  index: number;
}

export interface OxCrumbBarModel extends OxComponentModel {
  items?: OxCrumb[];
  /** The event is an `OxCrumbClick`. */
  oxOnItemClick?: OxComponentEventHandler;
}

/** The path to what is on show; each step but the last leads back to its place. */
@Component({
  selector: 'ox-crumb-bar',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    <nav
      #oxComponentTopElement
      class="ox-component-top-element ox-crumb-bar"
      [attr.aria-label]="strings.path"
    >
      <ol>
        @for (crumb of items; track $index; let index = $index) {
          <li>
            @if (crumb.active) {
              <span aria-current="location">{{ getString(crumb.title) }}</span>
            } @else {
              <button type="button" (click)="oxEventHandler('oxOnItemClick', { crumb, index })">
                {{ getString(crumb.title) }}
              </button>
            }
          </li>
        }
      </ol>
    </nav>
  `,
  styleUrl: './crumb-bar.scss',
})
export class OxCrumbBar extends OxBaseComponent<OxCrumbBarModel> {
  /** The present path. */
  @Input() @ModelField() items?: OxCrumb[];
  @Output() readonly oxOnItemClick = new EventEmitter<OxComponentEventArgs>();

  protected readonly strings = multiLevelMenuStrings;

  override getDefaultModel(): Partial<OxCrumbBarModel> {
    return { ...super.getDefaultModel(), objectName: 'OxCrumbBar', configKey: 'ox-crumb-bar' };
  }
}
