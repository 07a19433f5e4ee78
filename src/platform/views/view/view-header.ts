/*
 * Supplies the header template with the view's model, localized texts and the knowledge whether
 * the shell runs in an iframe. It changes nothing in the view itself and passes a request for help
 * on to its parent through an output.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxLabel } from '@platform/inputs/label/label';
import { OxActions } from '@platform/shell/actions/actions';
import { OxShellService } from '@platform/shell/shell-service';
import { OxStatus } from '@platform/shell/view/status';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxHeroBar } from './hero-bar';
import { viewStrings } from './view-strings';

/** What a wide screen shows above the content of a view: title, key items, status and actions. */
@Component({
  selector: 'ox-view-header',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxActions, OxHeroBar, OxLabel, OxStatus],
  templateUrl: './view-header.html',
  styleUrl: './view-header.scss',
})
export class OxViewHeader {
  /**
   * Required, so the Angular compiler rejects a use in a template that does not bind it.
   */
  @Input({ required: true }) view!: OxViewModel;
  /** What the navigation shows in the second row. */
  @Input() topRowTemplate?: TemplateRef<unknown>;

  @Output() readonly help = new EventEmitter<Event>();

  protected readonly strings = viewStrings;
  /**
   * Read once when the header is created; a later change in the shell service would not show here.
   */
  protected readonly isIframe = inject(OxShellService).isIframe;
  private readonly localization = inject(OxLocalizationService);

  protected textOf(id: string | undefined): string {
    // A missing or empty id gives empty text without asking the localization service.
    return id ? this.localization.getStringById(id) : '';
  }
}
