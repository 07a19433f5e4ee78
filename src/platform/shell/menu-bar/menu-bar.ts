/*
 * Draws the desktop menu bar and turns clicks on its items into calls to the menu-bar service,
 * which does the opening and closing. Both work on the same model object, so a change made by one
 * is seen by the other, and the items are arranged anew at each check. The component also counts
 * unread notifications, from a list that arrives by event and the viewed ids that it then asks
 * for. When the window loses focus to a framed page, it closes an unpinned side bar.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import type { AfterViewInit, DoCheck, OnInit } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import { OxSvgIcon } from '@platform/components/svg-icon/svg-icon';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxOrientation } from '@platform/core/enums/control-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxExpansion } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import { OxFeatureFlagService } from '@platform/core/features/feature-flag-service';
import { OX_GRID_PORT } from '@platform/core/ports/grid-port';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import type { OxActionItem, OxActionsModel } from '../actions/action-items';
import type { OxMenuBar } from '../shell-model';
import { OxShellService } from '../shell-service';
import { OxMenuBarItemId, arrangeMenuBarItems } from './menu-bar-item';
import type { OxMenuBarItem, OxMenuBarModel } from './menu-bar-item';
import { OxMenuBarService } from './menu-bar-service';

interface OxNotification {
  id: string;
  read?: boolean;
}

const mostCountedNotifications = 99;

/** The column of icons at the left edge of a desktop's screen. */
@Component({
  selector: 'ox-menu-bar',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NgTemplateOutlet, OxSvgIcon],
  templateUrl: './menu-bar.html',
  styleUrl: './menu-bar.scss',
  host: { '(window:blur)': 'onWindowBlur()' },
})
export class OxMenuBarComponent
  extends OxBaseComponent<OxMenuBarModel>
  implements OxMenuBar, OnInit, AfterViewInit, DoCheck
{
  actions?: OxActionsModel;
  protected readonly strings = menuBarStrings;
  protected readonly notificationsId = OxMenuBarItemId.Notifications;
  protected items: ReturnType<typeof arrangeMenuBarItems>;
  protected showsNotificationCount = false;
  notificationCount = 0;
  /** Stands in for a count that is too high to show. */
  maxNotificationCount = '';
  private notificationList?: OxNotification[];
  /**
   * Grows over the life of the component, so ids from earlier lists are reported again along with
   * new ones.
   */
  private readonly viewedNotificationIds = new Set<string>();
  private readonly activities = inject(OxGenericActivityService);
  private readonly featureFlags = inject(OxFeatureFlagService);
  private readonly grid = inject(OX_GRID_PORT);
  private readonly menuBarService = inject(OxMenuBarService);

  constructor() {
    super();
    // This is the service's own object, not a copy. Replacing it later would cut the bar off from
    // what the service changes.
    this.model = this.menuBarService.menuBar;
    // The view belongs to the shell service, so the title set on this component is written there
    // too.
    this.model.view = inject(OxShellService).view;
    this.items = arrangeMenuBarItems(this.model);
  }

  override getDefaultModel(): Partial<OxMenuBarModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxMenuBarComponent',
      configKey: 'ox-menu-bar',
      view: { title: 'Quarl', showStatus: false },
      allowPinning: false,
      pinned: false,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { oxEvents } = this.oxComponentShared;
    this.subs.sink = this.featureFlags
      .getFeatureFlagByKey('ff-ox-num-notification')
      .subscribe((isOn) => (this.showsNotificationCount = !!isOn));
    // A payload without data clears the list, which brings the count to zero.
    this.subs.sink = oxEvents
      .on<{ data?: OxNotification[] }>(OxEvents.OxNotificationsEmitted)
      .subscribe((payload) => this.receiveNotifications(payload?.data));
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    // Items that are already marked active when the bar is first drawn get their panel or route
    // opened here; the secondary group is left out.
    Object.values(this.model.primary)
      .filter(({ active }) => active)
      .forEach((item) => this.menuBarService.activateMenuBarItem(item));
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    // Items are hidden, added and renumbered in place, without an event, so the arrangement is
    // worked out again at each check.
    this.items = arrangeMenuBarItems(this.model);
  }

  setActionData(data: OxActionItem[]): void {
    this.actions = { iconOrientation: OxOrientation.Vertical, data };
  }

  @Input()
  get title(): string | undefined {
    return this.model.view.title;
  }

  set title(title: string | undefined) {
    this.model.view.title = title;
  }

  protected get isCollapsed(): boolean {
    return !!(this.model.disabled || this.model.hidden);
  }

  // Items

  protected clickItem(item: OxMenuBarItem): void {
    // A disabled item isn't even reported.
    if (item.disabled) {
      return;
    }
    // Activation comes before the broadcast, so listeners find the new active item in the model.
    // An item with `activateOnClick` set to false skips this step but is still reported and still
    // closes the overflow list.
    if (item.activateOnClick !== false) {
      this.menuBarService.activateMenuBarItem(item);
    }
    this.oxComponentShared.oxEvents.broadcast(OxEvents.OxMenuBarItemClick, item.id);
    this.collapseEllipses();
    this.grid.removeSummaryPopup();
    if (item.id === OxMenuBarItemId.Notifications) {
      this.markNotificationsAsViewed();
    }
  }

  protected get ellipsesActive(): boolean {
    return !!this.model.ellipsesActive;
  }

  toggleEllipses(): void {
    if (this.ellipsesActive) {
      this.collapseEllipses();
    } else {
      this.expandEllipses();
    }
  }

  /** Opens the overflow list in place of the side bar. */
  expandEllipses(): void {
    this.model.sidebarComponent?.setExpansion(OxExpansion.Collapsed);
    this.menuBarService.expandEllipses();
  }

  collapseEllipses(): void {
    this.menuBarService.collapseEllipses();
  }

  // Notifications

  private receiveNotifications(notifications: OxNotification[] | undefined): void {
    // The list must be stored before the viewed ids are asked for, since the count is taken from
    // it when they arrive.
    this.notificationList = notifications;
    this.subs.add(
      this.activities
        .ask(OxGenericActivityId.NotificationsFetched, {})
        .subscribe((viewedIds) =>
          this.setNotificationCount(Array.isArray(viewedIds) ? viewedIds : []),
        ),
      'notificationsFetched',
    );
  }

  /**
   * Unread is what has no id among the viewed ones; the `read` flag plays no part. Of 120
   * notifications with 5 viewed, 115 are left, and the text becomes "99+". With exactly 99 left it
   * stays empty, and the number itself can be shown.
   */
  private setNotificationCount(viewedIds: readonly string[]): void {
    const unread = this.notificationList?.filter(({ id }) => !viewedIds.includes(id)) ?? [];
    this.notificationCount = unread.length;
    this.maxNotificationCount =
      unread.length > mostCountedNotifications ? `${mostCountedNotifications}+` : '';
  }

  private markNotificationsAsViewed(): void {
    for (const notification of this.notificationList ?? []) {
      // Changes the objects of the received list themselves, so whoever else holds them sees the
      // flag as well.
      notification.read = true;
      this.viewedNotificationIds.add(notification.id);
    }
    this.activities.performActivity(
      [...this.viewedNotificationIds],
      OxActivityPhase.onActivity,
      OxGenericActivityId.NotificationsViewed,
    );
  }

  // Clicks into framed pages, which the page itself doesn't hear of

  /** Closes the side bar when the user clicked into a frame outside it. */
  protected onWindowBlur(): void {
    // Each blur starts afresh: without this, the listeners of the previous one would pile up on
    // the same frames, as every call makes a new function.
    this.subs.unsubscribeListeners();
    // A click into a frame makes the frame the active element of this page. After a switch to
    // another window it is usually something else, and the side bar stays as it is.
    const frame = document.activeElement;
    const sidebar = this.model.sidebarComponent;
    if (!(frame instanceof HTMLIFrameElement) || !sidebar) {
      return;
    }
    const element = sidebar.elementReference.nativeElement;
    if (element.contains(frame)) {
      // The user is working in a framed panel, so the side bar stays open. The window has already
      // lost its focus, though, and a click straight into another frame would cause no further
      // blur.
      this.watchOtherFrames(element);
    } else if (!sidebar.isPinned && sidebar.isExpanded) {
      this.menuBarService.collapseSidebar();
    }
  }

  /** Takes the focus back over other frames, so that a click into one is noticed. */
  private watchOtherFrames(sidebar: Element): void {
    // Focus returns to the window as soon as the mouse enters another frame, so the click that
    // follows blurs it again and `onWindowBlur` runs. Adding and removing the listener must use
    // this same function.
    const focusWindow = () => window.focus();
    // Covers the frames that exist at this moment; those added later are found at the next blur.
    for (const frame of Array.from(document.querySelectorAll('iframe'))) {
      if (!sidebar.contains(frame)) {
        frame.addEventListener('mouseover', focusWindow);
        this.subs.listen = () => frame.removeEventListener('mouseover', focusWindow);
      }
    }
  }
}
