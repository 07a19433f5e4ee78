/*
 * Asks for a recipient and a number of approvals and hands both to the `request` callback of the
 * subject in the model's data. The recipient can be picked from a menu of users and roles or typed
 * as a name; both ways end in the same pair of name and id. The dialog sends nothing itself: once
 * the input passes its checks, it closes and leaves the rest to the subject.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxDropdownButton } from '@platform/shell/actions/dropdown-button';
import type { OxDropdownButtonModel } from '@platform/shell/actions/dropdown-button';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { Utilities } from '@client/data/conversions/utilities';
import { Utility } from '@client/data/lookups/utility';
import { Notices } from '@client/data/notices';
import type { User } from '@client/data/records/session-records';
import type { SlimRole } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import { ActionDialog } from '@client/shell/dialogs/action-dialog';
import type { ApprovalWish } from './approval-requests';

/** What is to be approved: the data of the dialog's model. */
export interface ApprovalSubject {
  /** How many approvals the dialog proposes. */
  approvalsRequired: number;
  request(wish: ApprovalWish): void;
}

/** Lets the user choose who is to approve something. */
@Component({
  selector: 'app-request-approval',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxCheckBox, OxDropdownButton, OxTextBox],
  templateUrl: './request-approval-dialog.html',
  styleUrl: '../../shell/dialogs/action-dialog.scss',
})
export class RequestApprovalDialog extends ActionDialog {
  protected override readonly commands = { ok: () => this.request() };
  protected readonly strings = appStrings;
  /**
   * Must be filled in a field initializer, because `createRecipients` calls `inject`, and must
   * stand above `menu`, which reads it.
   */
  protected readonly recipients = this.createRecipients();
  protected readonly menu: OxDropdownButtonModel = {
    text: this.strings.userOrRole,
    icon: 'mdi mdi-cogs',
    data: this.recipients,
  };
  protected recipientName = '';
  protected approvalsRequired = '';
  /** Unset until the user says so. */
  protected notify?: boolean;
  /**
   * Changes together with `recipientName`; undefined means that the name shown stands for nobody,
   * and `request` then refuses.
   */
  private recipientId?: string;
  private readonly notices = inject(Notices);

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'RequestApprovalDialog',
      configKey: 'app-request-approval',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // The text field works on a string, so the proposed number is converted here and back again in
    // `request`.
    this.approvalsRequired = String(this.subject.approvalsRequired);
    // The two headings have no `parent`, so this finds a real user. Without users nobody is
    // preselected, even if there are roles.
    const firstUser = this.recipients.find(({ parent }) => parent === 'users');
    if (firstUser) {
      this.choose(firstUser);
    }
  }

  protected override get keepsMenu(): boolean {
    return true;
  }

  /** Who is shown is who is asked: a name that is nobody's, or not only one's, stands for nobody. */
  protected typeRecipient(name: string): void {
    // A name that comes back unchanged keeps its id. Otherwise picking one of two recipients with
    // the same name would be undone by the lookup below.
    if (name !== this.recipientName) {
      // Headings are left out by the test for `parent`. If a user and a role are both called
      // "Legal", two items match and the id becomes undefined, so the user has to pick one from
      // the menu.
      const named = this.recipients.filter(
        ({ caption, parent }) => parent && caption === name.trim(),
      );
      this.recipientName = name;
      this.recipientId = named.length === 1 ? named[0].id : undefined;
    }
  }

  private get subject(): ApprovalSubject {
    return this.model.data as ApprovalSubject;
  }

  private createRecipients(): OxActionItem[] {
    const dataStore = inject(DataStoreService);
    const users = inject(Utility).getUsers(dataStore.peek<User[]>(DataStoreKeys.Users));
    const roles = dataStore.peek<SlimRole[]>(DataStoreKeys.Roles) ?? [];
    const onAction = (_model: object, item: OxActionItem) => this.choose(item);
    return [
      { id: 'users', caption: appStrings.users },
      { id: 'groups', caption: appStrings.groups },
      ...users.map(({ Id, Username }) => ({
        id: Id!,
        caption: Username,
        parent: 'users',
        onAction,
      })),
      ...roles.map(({ Id, Name }) => ({ id: Id!, caption: Name, parent: 'groups', onAction })),
    ];
  }

  private choose({ id, caption }: OxActionItem): void {
    this.recipientId = id;
    this.recipientName = caption ?? '';
  }

  private request(): void {
    const NumberRequired = Number(this.approvalsRequired);
    // "2.5" and "-1" are refused here, and so is "abc", which becomes NaN; "3" passes as 3.
    if (!Number.isInteger(NumberRequired) || NumberRequired < 0) {
      const { approvalsRequired, invalidValue } = this.strings;
      this.notices.refuse(Utilities.FormatString(invalidValue, approvalsRequired));
    } else if (!Utilities.containsGuid(this.recipientId)) {
      this.notices.refuse(this.strings.pleaseSelectRecipient);
    } else {
      // Closes only after both checks, so that a refused input stays on the screen to be
      // corrected.
      this.close();
      this.subject.request({
        UserOrGroupId: this.recipientId,
        NumberRequired,
        SendNotification: this.notify,
      });
    }
  }
}
