import { Injectable } from '@angular/core';
import { askBeforeDropping } from '@client/shell/ask-before-leaving';
import type { WorkflowTaskEntry } from './workflow-task-entry';

/**
 * The tasks that the user has seen, by the steps at which their documents wait. Who turns to another
 * document finds what was answered on the way back.
 */
@Injectable({ providedIn: 'root' })
export class BegunTasks extends Map<string, readonly WorkflowTaskEntry[]> {
  constructor() {
    super();
    askBeforeDropping({
      exists: () => [...this.values()].flat().some(({ isAnswered }) => isAnswered),
      drop: () => this.clear(),
    });
  }

  /** Drops what was answered at steps that a document has left: it concerns nobody any more. */
  leaveOtherSteps(step: string, documentId: string): void {
    for (const other of this.keys()) {
      if (other !== step && other.startsWith(`${documentId} `)) {
        this.delete(other);
      }
    }
  }
}
