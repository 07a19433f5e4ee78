/*
 * Turns the log's enums into choices for the screen and hands what the user picks straight to the
 * logging service, with no save step between. The choices are made once, while the component is
 * created, and the areas start from the service's configuration at that moment. After that data
 * flows one way, from the controls to the service. A change of areas sends the whole new set of
 * flags, not the difference from the set before.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxPanelCard } from '@platform/cards/panel-card';
import { OxPanelCardBodyDirective } from '@platform/cards/panel-card-templates';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { OxSelectionListUiMode } from '@platform/components/selection-list/selection-list-model';
import type {
  OxSelectionListItem,
  OxSelectionListModel,
} from '@platform/components/selection-list/selection-list-model';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { enumNames } from '@client/data/enums/enum-names';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { LoggingService } from '@client/data/log/logging-service';
import { AppComboBox } from '@client/shell/controls/combo-box';
import { appStrings } from '@client/strings/app-strings';
import { LogGrid } from './log-grid';

/** Tunes the client's log while the client runs, and shows it. */
@Component({
  selector: 'app-diagnostics',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    AppComboBox,
    LogGrid,
    OxButton,
    OxCheckBox,
    OxPanelCard,
    OxPanelCardBodyDirective,
    OxSelectionList,
    OxView,
  ],
  templateUrl: './diagnostics.html',
  styleUrl: './diagnostics.scss',
})
export class Diagnostics {
  protected readonly strings = appStrings;
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly OxButtonStyle = OxButtonStyle;
  /** Without actions, a phone's bar loses those of the screen before. */
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'diagnostics'),
    showActions: false,
    actions: { data: [] },
  };
  /**
   * Must stand above the areas, because field initializers run in order and createAreas reads the
   * configuration from this service.
   */
  protected readonly logging = inject(LoggingService);
  /**
   * Each name is looked up in the enum for its number, so the choice carries the number and shows
   * the name. All is left out of the levels on offer.
   */
  protected readonly levels = enumNames(LogLevel)
    .map((text) => ({ id: LogLevel[text as keyof typeof LogLevel], text }))
    .filter(({ id }) => id !== LogLevel.All);
  protected readonly areas: OxSelectionListModel = {
    items: this.createAreas(),
    uiMode: OxSelectionListUiMode.Switch,
    manualSort: false,
  };

  /**
   * A cleared choice (null, undefined or an empty text) leaves the level as it was, and so does
   * the number 0, which is falsy too.
   */
  protected changeLevel(level: unknown): void {
    if (level) {
      this.logging.changeLevel(Number(level));
    }
  }

  protected changeAreas(areas: readonly OxSelectionListItem[]): void {
    const chosen = areas.filter(({ selected }) => selected);
    // Starts from None, so an empty selection gives None. Two selected items with the ids 2 and 4
    // are folded as or(or(None, 2), 4).
    this.logging.changeFunctionalArea(
      chosen.reduce((flags, { id }) => FlagUtils.or(flags, id), LogArea.None),
    );
  }

  /** All areas first, then each by its name. */
  private createAreas(): OxSelectionListItem[] {
    const { functionalArea } = this.logging.config;
    // None gets no item, since selecting nothing stands for it. All is taken out before the sort
    // and put back in front, or it would land among the other names.
    const names = enumNames(LogArea).filter((name) => !['None', 'All'].includes(name));
    return ['All', ...names.sort()].map((text) => {
      const id = LogArea[text as keyof typeof LogArea];
      return { id, text, selected: FlagUtils.hasFlag(functionalArea, id) };
    });
  }
}
