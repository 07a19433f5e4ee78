/*
 * Lists the shortcuts of the model in groups and lets users edit them on the spot. Edits go
 * straight into the row objects of model.activeHotkeys; each one recomputes the row's modified
 * flag by comparing it with what OxHotKeyService has registered. Saving validates the modified
 * rows that have keys and hands them to the service, while cancelling reloads the list from it.
 * The editing flag sits on the model too, and the title and buttons are refreshed from it at each
 * switch of mode.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck, OnInit } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxPopover } from '@platform/components/tooltip/popover';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxShortcutPrefix } from '@platform/core/enums/shell-enums';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxComboBox } from '@platform/inputs/combo-box/combo-box';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { OxHotKeyCategory, createHotKey } from '@platform/shell/hot-keys/hot-key';
import type {
  OxAvailableAction,
  OxHotKeyGroup,
  OxHotKeyItem,
  OxHotKeyModel,
} from '@platform/shell/hot-keys/hot-key';
import { OxHotKeyService } from '@platform/shell/hot-keys/hot-key-service';
import { hotKeyStringId, hotKeyStrings } from '@platform/shell/hot-keys/hot-key-strings';
import { containerId } from '@platform/shell/hot-keys/hot-key-tools';
import { splitShortcut } from '@platform/shell/hot-keys/shortcut';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';

/** How many characters a search among the actions needs. */
const leastSearchLength = 3;

/** The list of keyboard shortcuts, in which users change them and give some to further actions. */
@Component({
  selector: 'ox-hot-key',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxBaseSlidingPanelComponent, OxComboBox, OxPopover, OxSearchBox, OxTextBox],
  templateUrl: './hot-key-panel.html',
  styleUrl: './hot-key-panel.scss',
})
export class OxHotKeyPanel extends OxBasePanel<OxHotKeyModel> implements OnInit, DoCheck {
  /**
   * Undefined until the view has been created, hence the optional access wherever it is used.
   */
  @ViewChild('list') private readonly list?: ElementRef<HTMLElement>;

  protected readonly strings = hotKeyStrings;
  protected readonly shortCutPrefixItems = [
    { prefixId: OxShortcutPrefix.ControlOrCommand, prefixName: hotKeyStrings.comboBoxPrefixCtrl },
    { prefixId: OxShortcutPrefix.AltOrOption, prefixName: hotKeyStrings.comboBoxPrefixAtl },
  ];
  protected readonly searchModel: OxSearchBoxModel = {
    placeholder: hotKeyStringId('search'),
    title: hotKeyStringId('actionToolTitle'),
    searchValue: '',
    debounceTime: 200,
    autoFocus: false,
    onChange: (term) => (this.searchTerm = term),
  };
  private searchTerm = '';
  /** The groups whose rows have been put in order. */
  private sortedGroups?: OxHotKeyGroup[];
  private readonly hotKeyService = inject(OxHotKeyService);
  private readonly toasts = inject(OX_TOAST_PORT);

  override ngOnInit(): void {
    super.ngOnInit();
    // All three buttons are created once. refreshButtons() then shows or hides them and tells the
    // edit button from the others by its id, so 'btnEdit' must stay the same in both places.
    this.model.buttons = [
      {
        id: 'btnSave',
        labelText: hotKeyStringId('componentBtnSave'),
        oxOnClick: () => this.onSavePanelClick(),
      },
      {
        id: 'btnCancel',
        labelText: hotKeyStringId('componentBtnCancel'),
        style: OxButtonStyle.Secondary,
        oxOnClick: () => this.onCancelPanelClick(),
      },
      {
        id: 'btnEdit',
        labelText: hotKeyStringId('componentBtnEdit'),
        oxOnClick: () => this.setEditingMode(true),
      },
    ];
    // Must follow the assignment above, since it sets the hidden flag on the buttons that the
    // model holds.
    this.refreshButtons();
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    const { activeHotkeys } = this.model;
    // Sorting depends on the identity of the array, not on its content. A new array is sorted once
    // at the next check; a row pushed into the present one stays at the end, so it doesn't jump
    // away while the user types its keys.
    if (activeHotkeys !== this.sortedGroups) {
      this.sortedGroups = activeHotkeys;
      for (const { hotkeys } of activeHotkeys) {
        // Sorts in place by the translated title, so the order of the model's own rows changes.
        hotkeys.sort((one, other) => this.titleOf(one).localeCompare(this.titleOf(other)));
      }
    }
  }

  protected titleOf({ title }: OxHotKeyItem): string {
    return this.getString(title);
  }

  // Editing mode

  protected get isEditingMode(): boolean {
    // Both flags are needed: a model that has isEditingMode set but doesn't allow user edits is
    // still shown read-only.
    return !!this.model.userEditionEnabled && !!this.model.isEditingMode;
  }

  private setEditingMode(isOn: boolean): void {
    this.model.isEditingMode = isOn;
    this.refreshButtons();
    // The button that was pressed goes away.
    this.list?.nativeElement.focus({ preventScroll: true });
  }

  /**
   * Edit shows only outside editing mode and if users may edit; the other buttons show only in
   * editing mode. With userEditionEnabled off, isEditingMode is false as well, so all three are
   * hidden.
   */
  private refreshButtons(): void {
    const { isEditingMode, model } = this;
    model.title = hotKeyStringId(isEditingMode ? 'slidingEditTitle' : 'slidingTitle');
    for (const button of model.buttons ?? []) {
      const isEdit = button.id === 'btnEdit';
      button.hidden = isEdit ? isEditingMode || !model.userEditionEnabled : !isEditingMode;
    }
  }

  /** Drops every change that has not been saved. */
  protected onCancelPanelClick(): void {
    this.hotKeyService.loadActiveHotkeys();
    this.setEditingMode(false);
  }

  // Rows

  protected changePrefix(row: OxHotKeyItem, prefix: unknown): void {
    // A cleared combo box gives no value, which is stored as NoPrefix.
    row.shortcutPrefix = (prefix as OxShortcutPrefix | undefined) ?? OxShortcutPrefix.NoPrefix;
    this.onModelChange(row);
  }

  protected changeKeys(row: OxHotKeyItem, { model }: OxComponentEventArgs): void {
    row.shortCut = (model as { value?: string }).value;
    this.onModelChange(row);
  }

  private onModelChange(row: OxHotKeyItem): void {
    const registered = this.hotKeyService.findRegistered(row);
    // A row without a registered counterpart always counts as modified. Typing the registered keys
    // again clears the flag, and saving then skips the row.
    row.modified = !registered || !this.hotKeyService.hasSameKeys(row, registered);
  }

  protected validate(row: OxHotKeyItem): void {
    // An unmodified row passes without asking the service, which also removes a warning left from
    // an earlier edit.
    const { state, message } = row.modified
      ? this.hotKeyService.validate(row)
      : { state: true, message: '' };
    row.displayWarning = !state && !!message;
    row.warningMessage = message;
  }

  /**
   * Offers the way back to the default only for editable rows that have one and whose keys differ
   * from it.
   */
  protected allowReturnDefault(row: OxHotKeyItem): boolean {
    const { defaultShortcut, isEditable } = row;
    return (
      !!defaultShortcut &&
      !!isEditable &&
      !this.hotKeyService.hasSameKeys(row, splitShortcut(defaultShortcut))
    );
  }

  /**
   * Needs a defaultShortcut, which allowReturnDefault() checks. It restores the default, not the
   * last saved keys, so the row may still count as modified and need saving. The flag is updated
   * before validate(), which reads it.
   */
  protected onUndo(row: OxHotKeyItem): void {
    const { shortcutPrefix, shortCut } = splitShortcut(row.defaultShortcut!);
    Object.assign(row, { shortcutPrefix, shortCut: shortCut?.toUpperCase() });
    this.onModelChange(row);
    this.validate(row);
  }

  // Actions without a shortcut

  protected getItems(): OxAvailableAction[] {
    const actions = this.model.actionToolModel?.actions ?? [];
    const term = this.searchTerm.toLowerCase();
    // A term of two characters such as 'or' leaves the list whole; 'ord' filters it, whatever the
    // case.
    return term.length < leastSearchLength
      ? actions
      : actions.filter(({ text }) => this.getString(text).toLowerCase().includes(term));
  }

  /** Gives an action a row of its own, in which the user types the keys. */
  protected onAddAction(action: OxAvailableAction): void {
    const { model } = this;
    const { actionToolContainer, callback, command, disabled = false, id, route, text } = action;
    const actions = model.actionToolModel!.actions;
    // Changes the model's array in place. The action must be the very object in that array: for a
    // copy indexOf gives -1, and splice would take out the last action instead.
    actions.splice(actions.indexOf(action), 1);
    const header = hotKeyStrings.localGroupTitle;
    let group = model.activeHotkeys.find((other) => other.header === header);
    if (!group) {
      group = { header, hotkeys: [] };
      model.activeHotkeys.push(group);
    }
    // The row starts as modified and without a shortcut being passed, so it is saved only once the
    // user has given it keys.
    group.hotkeys.push(
      createHotKey({
        id: actionToolContainer,
        actionToolId: id,
        category: OxHotKeyCategory.Local,
        command,
        disabled,
        modified: true,
        route,
        title: text,
        callback,
      }),
    );
    // The input of the new row exists only after the next rendering, so the focus waits for a
    // timeout.
    setTimeout(() => {
      const inputs = this.list?.nativeElement.querySelectorAll<HTMLElement>('ox-text-box input');
      inputs?.item(inputs.length - 1).focus();
    });
  }

  // Saving

  protected onSavePanelClick(): void {
    const rows = this.model.activeHotkeys
      .flatMap(({ hotkeys }) => hotkeys)
      .filter((row) => row.modified && this.hotKeyService.getFullShortCut(row));
    // The filter does the saving. It goes on after a conflict, so with three rows and one conflict
    // two are saved, and 2 < 3 reports the conflict.
    const saved = rows.filter((row) => this.save(row));
    const hasConflict = saved.length < rows.length;
    // On a conflict the list isn't reloaded, so the refused row keeps its keys and its warning.
    if (hasConflict) {
      this.toasts.show({
        title: hotKeyStrings.saveHotkeysOnPanelErrorTitle,
        message: hotKeyStrings.saveHotkeysOnPanelError,
        toastType: OxToastType.Info,
        toastConfig: { generalTemplate: true },
      });
    } else {
      // Rows that were added without keys go back to the available actions.
      this.hotKeyService.loadActiveHotkeys();
    }
    // Runs once for all saved rows, even if others were refused.
    if (saved.length > 0) {
      this.hotKeyService.performUpdateHotKeyActivity();
    }
    this.setEditingMode(false);
  }

  /** Takes over a row; false when its shortcut can't be had. */
  private save(row: OxHotKeyItem): boolean {
    const { hotKeyService } = this;
    // Has to come before modified is reset, because validate() lets unmodified rows pass
    // unchecked. By now the rows handled earlier in the same pass are already in the service.
    this.validate(row);
    if (row.displayWarning) {
      return false;
    }
    row.modified = false;
    row.command = hotKeyService.commandOf(row);
    const registered = hotKeyService.findRegistered(row);
    if (registered) {
      hotKeyService.update(registered, row);
    } else {
      // An empty id stays as it is; otherwise the new id joins the container and the full shortcut
      // with '+'. This happens after the lookup above, which still sees the old id.
      row.id &&= `${containerId(row.id)}+${hotKeyService.getFullShortCut(row)}`;
      // Adds a shallow copy, so later edits of the row's keys don't reach the added object.
      hotKeyService.add({ ...row });
    }
    return true;
  }
}
