/*
 * Keeps the phone's top bar in step with the shell's current view. The bar works on the model that
 * the menu bar service holds; on start, and again at each view-initialized event, the shell's view
 * is put into that model and its action data, if present, becomes one list of actions. The target
 * of the way back comes separately, from the route's query parameters, and is used only when the
 * back handler runs.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, Output, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxTemplateOutlet } from '@platform/components/factories/template-outlet';
import { OxOrientation } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import type { OxActionItem, OxActionsModel } from '../actions/action-items';
import { OxActions } from '../actions/actions';
import type { OxMenuBar } from '../shell-model';
import { OxShellService } from '../shell-service';
import { OxStatus } from '../view/status';
import type { OxViewModel } from '../view/view-model';
import type { OxMenuBarModel } from './menu-bar-item';
import { OxMenuBarService } from './menu-bar-service';

/** The bar at the top of a phone's screen: menu, way back, title and actions of the screen. */
@Component({
  selector: 'ox-mobile-menu-bar',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxActions, OxStatus, OxTemplateOutlet],
  templateUrl: './mobile-menu-bar.html',
  styleUrl: './mobile-menu-bar.scss',
})
export class OxMobileMenuBarComponent
  extends OxBaseComponent<OxMenuBarModel>
  implements OxMenuBar, OnInit
{
  @Output() readonly oxOnClickMenu = new EventEmitter<OxComponentEventArgs>();

  /**
   * Stays undefined until a view with action data has been taken.
   */
  actions?: OxActionsModel;
  protected readonly strings = menuBarStrings;
  private readonly router = inject(Router);
  private readonly shellService = inject(OxShellService);
  private previousUrl = '';

  constructor() {
    super();
    this.model = inject(OxMenuBarService).menuBar;
    // The parameters are delivered again whenever they change, so the way back follows the route;
    // without a currentUrl the field falls back to an empty text.
    this.subs.sink = inject(ActivatedRoute).queryParams.subscribe(
      ({ currentUrl }) => (this.previousUrl = currentUrl ?? ''),
    );
  }

  override getDefaultModel(): Partial<OxMenuBarModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxMobileMenuBarComponent',
      configKey: 'ox-mobile-menu-bar',
      view: { title: '', showStatus: false },
      showBackButton: false,
      // The arrow function looks up goBack on this component, whoever calls the handler.
      oxOnBackButton: () => this.goBack(),
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // A view may already have been initialized before this bar began to listen, so the current one
    // is taken at once and not only at the next event.
    this.takeView();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.OxViewInitialized)
      .subscribe(() => this.takeView());
  }

  protected get view(): OxViewModel {
    return this.model.view;
  }

  protected get title(): string {
    return this.getString(this.view.title);
  }

  /** Shows the actions of the screen, all of them in one list. */
  setActionData(data: OxActionItem[]): void {
    // The flags are cleared on the given items themselves, not on copies, so the caller's items
    // change too.
    for (const item of data) {
      item.showInToolBar = item.showInSecondaryToolBar = undefined;
    }
    this.actions = { iconOrientation: OxOrientation.Vertical, data };
  }

  private takeView(): void {
    this.model.view = this.shellService.view;
    if (this.view.actionData) {
      this.setActionData(this.view.actionData);
    }
  }

  private goBack(): void {
    // The button is hidden without waiting for the navigation to end; its promise is deliberately
    // dropped.
    void this.router.navigateByUrl(this.previousUrl);
    this.model.showBackButton = false;
  }
}
