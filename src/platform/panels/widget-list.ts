/*
 * Draws one button per widget, with icon, title and description, and reports the widget that was
 * clicked. A click goes to oxEventHandler under the name oxOnWidgetClick, which the output and the
 * handler in the model also bear. Because encapsulation is off, the styles apply to the whole
 * page, so the class names must not be used for anything else.
 */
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
import { OxSvgIcon } from '@platform/components/svg-icon/svg-icon';

/**
 * The two icons are independent: an entry with both shows both, and one with neither keeps an
 * empty icon column at least 24px wide.
 */
export interface OxWidget {
  /** The classes of a font icon. */
  iconClass?: string;
  /** The file of a picture. */
  svgIcon?: string;
  editBarTitle?: string;
  /**
   * May be missing: the template then prints nothing, while the style's min-height still reserves
   * one line for it.
   */
  editBarDescription?: string;
}

export interface OxWidgetListModel extends OxComponentModel {
  widgets?: OxWidget[];
  oxOnWidgetClick?: OxComponentEventHandler;
}

/** Widgets to pick one from. */
@Component({
  selector: 'ox-widget-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxSvgIcon],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-widget-list">
      @for (widget of widgets; track widget) {
        <button
          type="button"
          class="ox-widget-entry"
          (click)="oxEventHandler('oxOnWidgetClick', widget)"
        >
          <span class="ox-widget-icon">
            @if (widget.iconClass) {
              <i [class]="widget.iconClass" aria-hidden="true"></i>
            }
            @if (widget.svgIcon) {
              <ox-svg-icon [fileName]="widget.svgIcon" />
            }
          </span>
          <span class="ox-widget-text">
            <span class="ox-widget-title">{{ widget.editBarTitle }}</span>
            <span class="ox-widget-description">{{ widget.editBarDescription }}</span>
          </span>
        </button>
      }
    </div>
  `,
  styles: `
    .ox-widget-entry {
      display: flex;
      gap: var(--ox-space-2);
      align-items: center;
      width: 100%;
      min-height: var(--ox-touch-target);
      padding: var(--ox-space-1) var(--ox-space-2);
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
      cursor: pointer;
    }

    .ox-widget-entry:focus-visible {
      outline-offset: -2px;
    }

    @media (hover: hover) {
      .ox-widget-entry:hover {
        background: var(--ox-color-surface-hover);
      }
    }

    .ox-widget-icon {
      display: flex;
      flex: none;
      min-width: 24px;
      color: var(--ox-color-accent);
      font-size: 24px;
    }

    .ox-widget-text {
      display: grid;
      min-width: 0;
      overflow-wrap: anywhere;
    }

    .ox-widget-title {
      font-weight: 600;
    }

    .ox-widget-description {
      min-height: 1lh;
      color: var(--ox-color-text-muted);
      font-size: var(--ox-font-size-small);
    }
  `,
})
export class OxWidgetList extends OxBaseComponent<OxWidgetListModel> {
  /**
   * Rows are tracked by object identity, so new objects with equal content make Angular rebuild
   * the buttons, and the same object should not appear twice. An undefined list shows no rows.
   */
  @Input() @ModelField() widgets?: OxWidget[];

  /**
   * The template refers to this event by a string, so renaming it means changing that string and
   * the handler in the model as well.
   */
  @Output() readonly oxOnWidgetClick = new EventEmitter<OxComponentEventArgs>();

  override getDefaultModel(): Partial<OxWidgetListModel> {
    return { ...super.getDefaultModel(), objectName: 'OxWidgetList', configKey: 'ox-widget-list' };
  }
}
