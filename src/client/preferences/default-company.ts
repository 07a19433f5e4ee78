/*
 * Loads groups and users when the panel opens, gathers the chosen ids in one set, and on OK splits
 * them by list again for two separate delete calls. The buttons come from the panel's model and
 * get their handlers in `ngOnInit`. Each of these handlers, like the one for cancelling, ends in
 * `leave`.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxBrowserSteps } from '@platform/shell/browser-steps';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { UserService } from '@client/data/proxies/user-service';
import type { User } from '@client/data/records/session-records';
import type { SlimRole } from '@client/data/records/shared-records';
import { appStrings } from '@client/strings/app-strings';

/**
 * Asks for whom the company's defaults are to hold at once: the own preferences of the chosen groups
 * and users are deleted. Both of its buttons also leave the screen beneath.
 */
@Component({
  selector: 'app-default-company',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxCheckBox],
  templateUrl: './default-company.html',
  styleUrl: './default-company.scss',
})
export class DefaultCompany extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  protected readonly strings = appStrings;
  protected groups: readonly SlimRole[] = [];
  protected users: readonly User[] = [];
  /**
   * Holds the ids of groups and users together. `undefined` can get in because a record's `Id` is
   * optional; `chosenAmong` leaves it out.
   */
  private readonly chosenIds = new Set<string | undefined>();
  private readonly browserSteps = inject(OxBrowserSteps);
  private readonly shell = inject(OxShellService);
  private readonly userService = inject(UserService);

  /**
   * The panel's own values follow the spread, so they win over those of the base class.
   */
  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'DefaultCompany',
      configKey: 'app-default-company',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { model } = this;
    model.title = this.strings.selectGroupsAndUsers;
    model.hideClose = true;
    model.onCancelHandler = () => this.leave();
    // Only the button with the id `ok` deletes; one with another id just leaves. A model without
    // buttons is passed over.
    for (const button of model.buttons ?? []) {
      if (button.id === 'ok') {
        button.oxOnClick = () => this.deletePreferences();
        button.style = OxButtonStyle.Primary;
      } else {
        button.oxOnClick = () => this.leave();
        button.style = OxButtonStyle.Secondary;
      }
    }
    // The two lists arrive independently of each other, and a missing answer becomes an empty
    // list, which `chosenAmong` can still run over.
    this.userService.getUsers().subscribe((users) => (this.users = users ?? []));
    this.userService.getGroups().subscribe((groups) => (this.groups = groups ?? []));
  }

  protected choose(id: string | undefined, isChosen: boolean): void {
    if (isChosen) {
      this.chosenIds.add(id);
    } else {
      this.chosenIds.delete(id);
    }
  }

  /**
   * A list in which nothing is chosen sends no request. The panel leaves as soon as the requests
   * are started and doesn't wait for their answers.
   */
  private deletePreferences(): void {
    const groupIds = this.chosenAmong(this.groups);
    const userIds = this.chosenAmong(this.users);
    if (groupIds.length) {
      this.userService.deleteAllPreferencesForRoles(groupIds).subscribe();
    }
    if (userIds.length) {
      this.userService.deleteAllPreferencesForUsers(userIds).subscribe();
    }
    this.leave();
  }

  /**
   * Picks the chosen ids that belong to the given records, in the records' order: with g1 and u1
   * chosen, the groups g1 and g2 give only g1. Records without an id drop out, which makes the
   * result a plain list of strings.
   */
  private chosenAmong(records: readonly { Id?: string }[]): string[] {
    return records.flatMap(({ Id }) => (Id && this.chosenIds.has(Id) ? [Id] : []));
  }

  private leave(): void {
    this.shell.collapseSlidingPanel();
    this.browserSteps.goBack();
  }
}
