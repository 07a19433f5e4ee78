import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';

interface Widget {
  editBarTitle?: string;
  editBarDescription?: string;
}

/** Keeps the widgets whose title or description contains a text, in any case. */
@Pipe({ name: 'oxWidgetFilter' })
export class OxWidgetFilter implements PipeTransform {
  transform<T extends Widget>(widgets: T[] | null | undefined, search?: string | null): T[] {
    if (!widgets || !search) {
      return widgets ?? [];
    }
    const wanted = search.toLowerCase();
    return widgets.filter(({ editBarTitle, editBarDescription }) =>
      [editBarTitle, editBarDescription].some((text) => text?.toLowerCase().includes(wanted)),
    );
  }
}
