/*
 * Describes the property sheet of a navigation link and fills its page choice from the running
 * designer. initialize asks for the page names and stores them in a subject, which the page combo
 * reads through fillCombo. When the add-page text is chosen, propertyChanged opens a panel, and a
 * page name that comes back reloads the list and is written to the same row.
 */
import { BehaviorSubject, EMPTY, of, take } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxPropertyEditorType as editor } from '@platform/core/enums/control-enums';
import { OxObjectManager } from '@platform/core/objects/object-manager';
import { isString } from '@platform/core/utils/types';
import { OxCoreBaseProperties, commonProperty } from '../component-properties';
import type { OxPropertyChange, OxPropertyCombo } from '../property-descriptor';
import { OxNavLinkPropertyStrings } from '../strings/nav-link-strings';

/**
 * This value is matched by exact text, including case, in propertyChanged.
 */
const addNewPage = '--Add New Page--';

export class OxNavLinkProperties extends OxCoreBaseProperties {
  /** The pages of the application, which the designer knows. */
  private readonly pages = new BehaviorSubject<{ text: string; value: string }[]>([]);

  /**
   * fillCombo is an arrow function, so offerPages runs when the combo is filled and not while the
   * table is being built.
   */
  readonly navLinkProperties = this.add(OxNavLinkPropertyStrings, {
    hidden: commonProperty('hidden'),
    name: [editor.string, 'name', 'basicCategory', 'nameTooltip'],
    oxBinding: commonProperty('oxBinding'),
    alignment: commonProperty('alignment'),
    disabled: commonProperty('disabled'),
    readonly: commonProperty('readonly'),
    text: [editor.string, 'text', 'basicCategory', 'textTooltip'],
    href: [editor.string, 'href', 'advancedCategory', 'hrefTooltip'],
    page: [
      editor.auto,
      'page',
      'dataCategory',
      'pageTooltip',
      { fillCombo: () => this.offerPages() },
    ],
    iconClass: [editor.string, 'icon', 'advancedCategory', 'iconClassTooltip'],
    target: [editor.string, 'target', 'advancedCategory', 'targetTooltip'],
    rel: [editor.string, 'rel', 'advancedCategory', 'relTooltip'],
    title: [editor.string, 'title', 'advancedCategory', 'titleTooltip'],
  });

  /**
   * Can be called again at any time: a new list replaces the old one, and without a usable answer
   * the old one stays.
   */
  initialize(): void {
    this.loadPages();
  }

  /** Lets the designer make a new page when users choose that, and then selects it. */
  propertyChanged(change: OxPropertyChange): Observable<OxPropertyChange> {
    const { column, value, dataTable, row } = change;
    if (column === 'page' && value === addNewPage) {
      // take(1) ends the subscription after the first answer, so one choice leads to at most one
      // new page.
      this.ask(OxGenericActivityId.ShowSlidingPanel)
        .pipe(take(1))
        .subscribe((page) => {
          // A cancelled panel answers with an object instead of a string, so the cell then keeps
          // the add-page text.
          if (isString(page)) {
            // The names are asked for before the value is set, so that the combo can already hold
            // the new page when it is selected.
            this.loadPages();
            dataTable.set('page', page, row);
          }
        });
    }
    // The change is returned at once, without waiting for the panel; the chosen page reaches the
    // table later through dataTable.set.
    return of(change);
  }

  private offerPages(): Observable<OxPropertyCombo> {
    // The combo gets the live subject as a read-only stream, so it shows the current list at once
    // and follows later reloads.
    return of({
      textField: 'text',
      valueField: 'value',
      allowCustom: true,
      dataSource: this.pages.asObservable(),
    });
  }

  private loadPages(): void {
    this.ask(OxGenericActivityId.GetPageNames).subscribe((names) => {
      // For the names Home and Orders this emits two items whose text and value are both the name.
      if (Array.isArray(names)) {
        this.pages.next(names.map((name) => ({ text: name, value: name })));
      }
    });
  }

  /** What the first handler of the designer answers; nothing when it has none. */
  private ask(activityId: string): Observable<unknown> {
    // The service is looked up on each call, so one that is registered after this descriptor was
    // created is still found.
    const activities = OxObjectManager.current.getServiceByType(OxGenericActivityService);
    // Without the service, EMPTY completes with no value, so the callbacks in loadPages and
    // propertyChanged do not run.
    return activities?.ask(activityId, {}) ?? EMPTY;
  }
}
