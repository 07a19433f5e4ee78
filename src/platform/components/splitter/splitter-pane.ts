/*
 * Turns an element written inside a splitter into a pane model. It shows nothing in its own place:
 * the content waits in a template, which the splitter receives through the model and draws itself.
 * The splitter asks for that model at every content check.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import type { OxComponentEventArgs } from '../base/component-model';
import { ModelField } from '../base/model-field';
import type { OxSplitterPaneModel } from './splitter-model';

type PaneEventArgs = OxComponentEventArgs<OxSplitterPaneModel>;

/** Describes one pane of the splitter around it, which shows its content. */
@Component({
  selector: 'ox-splitter-pane',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<ng-template><ng-content /></ng-template>',
})
export class OxSplitterPane {
  @Input() model: OxSplitterPaneModel = { resizable: true };
  @Input() @ModelField() size?: string;
  @Input() @ModelField() min?: string;
  @Input() @ModelField() max?: string;
  @Input() @ModelField() resizable?: boolean;
  @Input() @ModelField() scrollable?: boolean;
  @Input() @ModelField() collapsible?: boolean;
  @Input() @ModelField() collapsed?: boolean;
  @Input() @ModelField() hidden?: boolean;

  @Output() readonly oxOnSizeChange = new EventEmitter<PaneEventArgs>();
  @Output() readonly oxOnCollapsedChange = new EventEmitter<PaneEventArgs>();
  @Output() readonly oxOnClick = new EventEmitter<PaneEventArgs>();

  /**
   * Static, so that the template is found before the splitter first asks for the model.
   */
  @ViewChild(TemplateRef, { static: true }) private readonly content?: TemplateRef<unknown>;

  /** The model, completed by what the element itself brings. */
  getModel(): OxSplitterPaneModel {
    const { model } = this;
    // A template that the given model brings is replaced.
    model.template = this.content;
    // Emitters that the model brings stay, so outputs of the element fill only the gaps.
    model.oxOnSizeChange ??= this.oxOnSizeChange;
    model.oxOnCollapsedChange ??= this.oxOnCollapsedChange;
    model.oxOnClick ??= this.oxOnClick;
    // The same object each time: the splitter tells by identity which panes it has already shown.
    return model;
  }
}
