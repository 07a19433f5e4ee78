import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  input,
  viewChild,
} from '@angular/core';
import type { AfterViewChecked, DoCheck, OnChanges } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxAnewFor } from '@platform/kit/anew-for';
import { enumNameOf } from '@client/data/enums/enum-names';
import { ExceptionResolution, WorkflowState } from '@client/data/enums/workflow-enums';
import type { Approval } from '@client/data/records/approval-records';
import type { WFDocument } from '@client/data/records/workflow-records';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings, appText } from '@client/strings/app-strings';
import { OpenDocument } from '@client/viewer/open-document';
import { WorkflowTasks } from '../tasks/workflow-tasks';
import { WorkflowChat } from './workflow-chat';
import { WorkflowExceptions } from './workflow-exceptions';
import { WorkflowPanelViewModel } from './workflow-panel-view-model';
import { WorkflowRecording } from './workflow-recording';

/** Where the open document stands in its workflow, and what the user can do there. */
@Component({
  selector: 'app-workflow',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    OxAnewFor,
    OxButton,
    WorkflowChat,
    WorkflowExceptions,
    WorkflowRecording,
    WorkflowTasks,
  ],
  templateUrl: './workflow-panel.html',
  styleUrl: './workflow-panel.scss',
})
export class WorkflowPanel implements AfterViewChecked, DoCheck, OnChanges {
  /** Each package that comes may stand elsewhere. */
  readonly bulkViewerDataPackage = input.required<ViewerDataModel>();
  /** The decisions on the document, which a task may ask for. */
  readonly approvals = input.required<readonly Approval[]>();

  protected readonly strings = appStrings;
  protected readonly states = WorkflowState;
  protected readonly restart = ExceptionResolution.Restart;
  protected readonly workflowVM = inject(WorkflowPanelViewModel);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly openDocument = inject(OpenDocument);
  /** Whether something in here had the focus when the check began. */
  private hadFocus = false;
  private wasLeaving = false;

  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');

  ngOnChanges(): void {
    this.workflowVM.getWorkflowDetails();
  }

  ngDoCheck(): void {
    const { isLeaving } = this.openDocument;
    // What has the focus loses it until the next document is there.
    if (!isLeaving && !this.wasLeaving) {
      this.hadFocus = this.element.contains(document.activeElement);
    }
    this.wasLeaving = isLeaving;
  }

  /** A step that is done takes its buttons along: the focus goes to where the document stands now. */
  ngAfterViewChecked(): void {
    if (this.hadFocus && document.activeElement === document.body) {
      this.place().nativeElement.focus();
    }
  }

  protected get workflow(): WFDocument {
    return this.workflowVM.WFDocumentDataPackage.WFDocument;
  }

  protected get status(): string {
    const { isOCRTask, state } = this.workflowVM;
    const shown = isOCRTask ? WorkflowState.QueuedForService : state;
    return appText(`wfs_${enumNameOf(WorkflowState, shown)}`) ?? '';
  }
}
