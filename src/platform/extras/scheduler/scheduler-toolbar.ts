/*
 * Keeps three lists of buttons, for steps through time, commands and views, whose presses are
 * handed to the scheduler and its helpers. The lists are built in one go from the scheduler's
 * texts, rights and views, so a change to any of these shows only after they are arranged again. A
 * change of the selected view needs no rebuilding, just new marks on the existing buttons.
 */
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxButtonGroupItem } from '@platform/inputs/button-group/button-group';
import type { OxScheduler } from './scheduler';

export interface OxSchedulerButton extends OxButtonGroupItem {
  press: () => void;
}

/** The buttons by which users go through time and views, and their commands. */
export class OxSchedulerToolbar {
  steps: OxSchedulerButton[] = [];
  commands: OxSchedulerButton[] = [];
  views: (OxSchedulerButton & { index: number })[] = [];

  constructor(private readonly scheduler: OxScheduler) {}

  arrange(): void {
    const { scheduler } = this;
    const { texts, timetable } = scheduler;
    this.steps = [
      { labelText: texts.today, press: () => timetable.showDate(new Date()) },
      {
        title: texts.previousTitle,
        icon: 'mdi mdi-chevron-left',
        press: () => timetable.showPrevious(),
      },
      { title: texts.nextTitle, icon: 'mdi mdi-chevron-right', press: () => timetable.showNext() },
    ];
    this.commands = [];
    if (scheduler.isEditable) {
      this.commands.push({
        title: texts.event,
        icon: 'mdi mdi-plus',
        // The selected date is read when the button is pressed, not when it is built, so the new
        // event follows the date shown by then.
        press: () => scheduler.editing.createAt(scheduler.selectedDate ?? new Date()),
      });
    }
    if (scheduler.enableExportPdf) {
      this.commands.push({
        title: texts.exportPdf,
        icon: 'mdi mdi-file-pdf-box',
        // The promise can be dropped, because save passes its errors to the error handler.
        press: () => void scheduler.export.save(),
      });
    }
    this.views = scheduler.views.map((view, index) => ({
      index,
      labelText: texts[view.titleKey],
      style: OxButtonStyle.Toggle,
      press: () => scheduler.selectView(index),
    }));
    // The new view buttons carry no mark yet.
    this.markView();
  }

  /** Shows which view is the selected one. */
  markView(): void {
    // Views are compared by identity and found by index, so the buttons must come from the current
    // list of views.
    const { views, selectedView } = this.scheduler;
    this.views.forEach((button) => (button.selected = views[button.index] === selectedView));
  }
}
