/*
 * Turns the times that the timetable last gathered into a table of date, time and title, has it
 * written as a document and saves that. The lines follow the days of the shown period, so an event
 * that spans several days gets a line on each of them that is not hidden. Nothing is computed anew
 * from the events: what the timetable holds at the time of the call is what gets exported.
 */
import { ErrorHandler, inject } from '@angular/core';
import { addDays, startOfDay } from 'date-fns';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { writeDocumentBeside } from '@platform/grid/export/write-document-beside';
import type { OxExportLine } from '@platform/grid/export/export-table';
import type { OxScheduler } from './scheduler';

const fileName = 'Export.pdf';

/** Saves the events of the shown period as a document, day by day. */
export class OxSchedulerExport {
  /**
   * inject() needs an injection context, so this object has to be constructed within one.
   */
  private readonly files = inject(OxDeviceFileService);
  private readonly intl = inject(OxInternationalizationService);
  private readonly errorHandler = inject(ErrorHandler);

  constructor(private readonly scheduler: OxScheduler) {}

  async save(): Promise<void> {
    const { texts, timetable } = this.scheduler;
    const columns = [
      { title: texts.dateHeader, width: 2, isNumeric: false },
      { title: texts.timeHeader, width: 2, isNumeric: false },
      { title: texts.event, width: 6, isNumeric: false },
    ];
    try {
      // The lines are made inside the try, so that an error in formatting a date reaches the
      // handler just as a failed save does.
      const content = { table: { columns, lines: this.createLines() }, repeatHeaders: true };
      await this.files.save(
        fileName,
        await writeDocumentBeside({ ...content, header: timetable.title }),
      );
    } catch (error) {
      this.errorHandler.handleError(error);
    }
  }

  private createLines(): OxExportLine[] {
    const { timetable, texts } = this.scheduler;
    const { times, period } = timetable;
    const lines: OxExportLine[] = [];
    // Steps by calendar day, not by 24 hours, so that each day still begins at midnight after the
    // clocks change. The end of the period is exclusive.
    for (let day = startOfDay(period.start); day < period.end; day = addDays(day, 1)) {
      if (timetable.isDayHidden(day)) {
        continue;
      }
      const nextDay = addDays(day, 1);
      const date = this.intl.formatDate(day, 'D');
      // An event from 22:00 to 00:00 stays out of the next day, as its end is not after that day's
      // start. The second test keeps an event without length that lies exactly at midnight.
      const ofDay = [...times.values()].filter(
        ({ start, end }) => start < nextDay && (end > day || start >= day),
      );
      for (const { event, start, end } of ofDay.sort((one, other) => +one.start - +other.start)) {
        // An event from Monday 22:00 to Wednesday 03:00 shows its times on Monday and Wednesday,
        // but counts as all day on Tuesday.
        const isWholeDay = event.isAllDay || (start <= day && end >= nextDay);
        const time = isWholeDay
          ? texts.allDay
          : `${this.intl.formatDate(start, 't')} – ${this.intl.formatDate(end, 't')}`;
        lines.push({ cells: [date, time, event.title ?? ''] });
      }
    }
    return lines;
  }
}
