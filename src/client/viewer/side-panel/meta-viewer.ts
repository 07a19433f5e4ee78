import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ViewEncapsulation,
  inject,
  input,
} from '@angular/core';
import type { DoCheck } from '@angular/core';
import { OxPanelCard } from '@platform/cards/panel-card';
import { OxPanelCardBodyDirective } from '@platform/cards/panel-card-templates';
import { OxButton } from '@platform/components/button/button';
import { oxFormat } from '@platform/core/utils/text';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { OxDropList, OxDropListEntry, OxDropListHandle } from '@platform/kit/list/drop-list';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from '../open-document';
import { ViewerMetaPanelModel } from './viewer-meta-panel-model';
import type { PanelEntry } from './viewer-meta-panel-model';

/** How long an open card unfolds, and what it holds takes its place, in milliseconds. */
const growingTime = 500;

/** The cards beside the pages of a document, which the user puts in order and folds. */
@Component({
  selector: 'app-meta-viewer',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgComponentOutlet,
    OxButton,
    OxDropList,
    OxDropListEntry,
    OxDropListHandle,
    OxFocusKeeper,
    OxPanelCard,
    OxPanelCardBodyDirective,
  ],
  templateUrl: './meta-viewer.html',
  styleUrl: './meta-viewer.scss',
})
export class MetaViewer implements DoCheck {
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();

  protected readonly strings = appStrings;
  protected readonly document = inject(OpenDocument);
  protected readonly model = inject(ViewerMetaPanelModel);
  /** What the cards were chosen by. */
  private grounds: readonly unknown[] = [];

  /**
   * Each package that comes decides anew which cards there are, and so do new approvals, another
   * content type and another step of the workflow in it.
   */
  ngDoCheck(): void {
    const data = this.bulkViewerDataPackage();
    const { Approvals, WFDocumentDataPackage } = data.getEntity();
    const { ContentTypeId } = data.DocumentPackage.Document;
    const grounds = [Approvals, ContentTypeId, WFDocumentDataPackage];
    if (grounds.some((ground, index) => ground !== this.grounds[index])) {
      this.grounds = grounds;
      this.model.initializePanel(data);
    }
  }

  /** Opens or folds a card. One that opens stays in sight while it grows. */
  protected async toggle(panel: PanelEntry, isOpen: boolean, card: HTMLElement): Promise<void> {
    const filling = this.model.onPanelExpand(panel, isOpen);
    if (isOpen) {
      const growth = new ResizeObserver(() => card.scrollIntoView({ block: 'nearest' }));
      growth.observe(card);
      await filling;
      setTimeout(() => growth.disconnect(), growingTime);
    }
  }

  protected nameHandle(title: string): string {
    return oxFormat(appStrings.moveCard, title);
  }

  /** Moves a card by an arrow key, as dragging does. */
  protected moveByKey(event: Event, index: number, step: number): void {
    event.preventDefault();
    const newIndex = index + step;
    if (this.model.panels[newIndex]) {
      this.model.movePanel(index, newIndex);
    }
  }
}
