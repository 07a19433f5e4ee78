/*
 * Shows the list of a choice control inside its popup, taking its settings from the control that
 * is passed in. Once the view exists it hands its option list to that control, and withdraws it on
 * destruction, so the control holds a list just as long as one is on the page.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import { OxOptionList } from '@platform/kit/list/option-list';
import { OxChoiceCells } from './choice-cells';
import type { OxChoiceControl } from './choice-model';
import { choiceStrings } from './choice-strings';

/** What the popup of a drop-down or combo box shows. */
@Component({
  selector: 'ox-choice-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxChoiceCells, OxOptionList],
  templateUrl: './choice-list.html',
  styleUrl: './choice-list.scss',
})
export class OxChoiceList implements AfterViewInit, OnDestroy {
  @Input({ required: true }) control!: OxChoiceControl;
  /** Stands in place of an empty list. */
  @Input() noDataText?: string;

  @ViewChild(OxOptionList) private options?: OxOptionList;
  protected readonly strings = choiceStrings;

  ngAfterViewInit(): void {
    // The view query has no sure result before this hook, so this can't move to the constructor.
    this.control.options = this.options;
  }

  ngOnDestroy(): void {
    this.control.options = undefined;
  }
}
