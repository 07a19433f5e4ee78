import { NgZone, inject } from '@angular/core';
import type { OxDroppableModel } from '@platform/components/drag-drop/droppable';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { oxFormat } from '@platform/core/utils/text';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import {
  OxAttachmentDrop,
  attachTo,
  findAttachmentAction,
  isUsable,
} from '@platform/views/attachments/attachment-drop';
import { attachmentStrings } from '@platform/views/attachments/attachment-strings';
import { OxNavigationService } from '@platform/views/navigation/navigation-service';
import type { OxCardDropArgs, OxPanelCardModel } from './panel-card-model';
import { panelCardStrings } from './panel-card-strings';

/** What an action for attachments says of the records that its card shows. */
interface AttachmentInfo {
  dataView?: { oxBind?: { oxBinding?: string } };
  /** The columns that tell one record from another. */
  keys?: string[];
}

interface DropTarget {
  binding?: string;
  /** What the panel for attachments is called. */
  title?: string;
  /** What the user reads before he drops the files. */
  offer?: string;
}

/** What a stored title begins with. */
const titleStart = 'Attachments -';

/** Takes files that are dropped on a card as attachments of the record that the card shows. */
export class OxPanelCardDrop {
  /** What a drop would do; nothing while no files that can be taken are held over the card. */
  overlayText?: string;
  readonly zoneModel: OxDroppableModel = {
    oxEvaluateOnEnter: (event, zone) => {
      const { card } = this;
      card.onDropEnterEvaluate?.(event, zone, card);
    },
    oxOnDragOver: (args: OxCardDropArgs) => this.onDragOver(args),
    oxOnDragLeave: () => this.removeOverlay(),
    oxOnDropItem: (args: OxCardDropArgs) => this.onDropItem(args),
  };
  private readonly attachments = inject(OxAttachmentDrop);
  private readonly dataModel = inject(OxDataViewModelService);
  private readonly navigation = inject(OxNavigationService);
  private readonly settings = inject(OxLocalStorageService);
  private readonly zone = inject(NgZone);

  constructor(private readonly getCard: () => OxPanelCardModel) {}

  private get card(): OxPanelCardModel {
    return this.getCard();
  }

  /** Whether the card itself has a say in what is dropped on it. */
  get hasHooks(): boolean {
    const { onDragOver, onDropEnterEvaluate, onDropItem } = this.card;
    return !!(onDragOver || onDropEnterEvaluate || onDropItem);
  }

  private onDragOver(args: OxCardDropArgs): void {
    const isHandled = this.card.onDragOver?.(args, this.card) === false;
    if (isHandled || this.overlayText !== undefined || !this.attachments.hasFiles(args.event)) {
      return;
    }
    const offer = this.findTarget()?.offer;
    if (offer !== undefined) {
      this.zone.run(() => (this.overlayText = offer));
    }
  }

  private removeOverlay(): void {
    this.overlayText = undefined;
  }

  private onDropItem(args: OxCardDropArgs): void {
    this.removeOverlay();
    const isHandled = this.card.onDropItem?.(args, this.card) === false;
    if (isHandled || !this.attachments.hasFiles(args.event)) {
      return;
    }
    const target = this.findTarget();
    if (!target) {
      this.attachments.refuse();
    } else if (target.binding) {
      const { binding: currentBinding, title } = target;
      this.attachments.handOver(args.event, this.card, { currentBinding, title });
    }
  }

  /** Where dropped files would go; nothing when they are refused. */
  private findTarget(): DropTarget | undefined {
    // An application may have one panel for all attachments, and store what it shows.
    const storedBinding = this.settings.get<string>(panelCardStrings.attachmentPanelBinding);
    const title = this.settings.get<string>(panelCardStrings.attachmentPanelTitle);
    if (storedBinding) {
      const offer = title?.replace(titleStart, attachTo().trim()) ?? '';
      return { binding: storedBinding, title, offer };
    }
    const ownAction = findAttachmentAction(this.card.actionData);
    if (!isUsable(ownAction ?? this.attachments.viewAction)) {
      return undefined;
    }
    const record = this.findRecord(ownAction);
    if (record) {
      const { binding, name } = record;
      return {
        binding,
        title: oxFormat(attachmentStrings.attachmentsOf, name),
        offer: attachTo(name),
      };
    }
    const binding = this.navigation.getCurrentSysPage()?.oxBinding;
    return { binding, title, offer: binding && attachTo(this.attachments.viewTitle) };
  }

  /** The record that the card's own action attaches to, by the card's title and its place. */
  private findRecord(
    ownAction: OxActionItem | undefined,
  ): { binding: string; name: string } | undefined {
    const dataInfo = ownAction?.userData?.['dataInfo'] as AttachmentInfo | undefined;
    const binding = dataInfo?.dataView?.oxBind?.oxBinding;
    if (!binding) {
      return undefined;
    }
    const view = this.dataModel.view(OxBindingService.parseBinding(binding, true));
    const current = view?.curDataRow;
    const index = (view?.table.data ?? []).findIndex((row) =>
      (dataInfo.keys ?? []).every((key) => row[key] === current?.[key]),
    );
    const title = OxLocalizationService.getStringById(this.card.title ?? '');
    return { binding, name: `${title} - ${index + 1}` };
  }
}
