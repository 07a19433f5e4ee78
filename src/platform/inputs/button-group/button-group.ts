import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  Input,
  TemplateRef,
  ViewEncapsulation,
} from '@angular/core';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import { OxDesignableComponent } from '@platform/components/base/designable-component';
import type { OxDesignableModel } from '@platform/components/base/designable-component';
import { ModelField } from '@platform/components/base/model-field';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';

export interface OxButtonGroupItem {
  /** The id of the button's element. */
  id?: string;
  /** A text, or the string id of one; so is `title`. */
  labelText?: string;
  /** The tool tip, which also names a button without text. */
  title?: string;
  /** The look, where it isn't that of the group. */
  style?: OxButtonStyle;
  /** The size, where it isn't that of the group. */
  size?: OxButtonSize;
  /** CSS classes of the icon, such as "mdi mdi-check". */
  icon?: string;
  /** Whether a button of the Toggle style is pressed. */
  selected?: boolean;
  disabled?: boolean;
  tabIndex?: number;
}

export interface OxButtonGroupModel extends OxDesignableModel {
  data?: OxButtonGroupItem[];
  size?: OxButtonSize;
  buttonStyle?: OxButtonStyle;
  /** Receives the pressed item as `event`. */
  oxOnClick?: OxComponentEventHandler;
}

/** Buttons in a row that belong together; `labelText` names them for screen readers. */
@Component({
  selector: 'ox-button-group',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet],
  templateUrl: './button-group.html',
  styleUrls: ['../../components/button/button.scss', './button-group.scss'],
})
export class OxButtonGroup extends OxDesignableComponent<OxButtonGroupModel> {
  @Input() @ModelField() data?: OxButtonGroupItem[];
  @Input() @ModelField() size?: OxButtonSize;
  @Input() @ModelField() buttonStyle?: OxButtonStyle;

  /** Stands before the text of each button; it is given the item. */
  @ContentChild(TemplateRef)
  protected contentTemplate?: TemplateRef<{ $implicit: OxButtonGroupItem }>;

  protected readonly OxButtonStyle = OxButtonStyle;

  override getDefaultModel(): Partial<OxButtonGroupModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxButtonGroup',
      configKey: 'ox-button-group',
      size: OxButtonSize.Regular,
      buttonStyle: OxButtonStyle.Outline,
    };
  }

  protected styleOf(item: OxButtonGroupItem): OxButtonStyle | undefined {
    return item.style ?? this.buttonStyle;
  }

  protected onOxButtonClick(item: OxButtonGroupItem): void {
    // A click under a view lock or in a designer changes nothing, the pressed state included.
    if (this.preventIfViewLockInProgress('oxOnClick', item)) {
      return;
    }
    if (this.styleOf(item) === OxButtonStyle.Toggle && !this.isDesignMode) {
      item.selected = !item.selected;
    }
    this.oxEventHandler('oxOnClick', item);
  }
}
