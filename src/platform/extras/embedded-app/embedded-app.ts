/*
 * Shows another application in a frame inside a card and keeps the frame's address, the header's
 * actions and the message channel in step with the model. Changes arrive in onModelValueChange,
 * which rebuilds the actions or calls setUrl. That finds the address through the capability
 * registry, the model's handler or the session's server, adds a channel id if the widget
 * communicates, and passes the result to show. Column subscriptions are registered after an
 * address is found, since they carry the channel id. The field resolution holds the one running
 * search, and a channel is kept while addresses stay on the same origin.
 */
import { ChangeDetectionStrategy, Component, Input, inject } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import {
  Subscription,
  catchError,
  defaultIfEmpty,
  defer,
  filter,
  fromEvent,
  map,
  of,
  switchMap,
  take,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import { ModelField } from '@platform/components/base/model-field';
import { OxCard } from '@platform/components/card/card';
import { OxSafeUrlPipe } from '@platform/components/safe-url-pipe';
import { OxOrientation } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxLogService } from '@platform/core/log/log-service';
import { ensureEndsWith, oxStrEqCi } from '@platform/core/utils/text';
import { AppCommunicatorAction } from '@platform/extras/communicator/app-communicator-message';
import type { AppCommunicatorMessage } from '@platform/extras/communicator/app-communicator-message';
import { OxAppCapabilityService } from '@platform/extras/extensions/app-capability-service';
import { OxAppCommunicatorHostService } from '@platform/extras/extensions/app-communicator-host-service';
import {
  OxAppCommunicateRequestType,
  OxCapabilityId,
} from '@platform/extras/extensions/capability';
import type {
  OxAppCommunicateRequest,
  OxBroadcastSubscribeModel,
  OxCapability,
} from '@platform/extras/extensions/capability';
import { OxCapabilityRegistryActivity } from '@platform/extras/extensions/capability-registry-activity';
import { OxSubscribeCapabilityService } from '@platform/extras/extensions/subscribe-capability-service';
import { OxSessionService } from '@platform/session/session-service';
import type { OxActionItem, OxActionsModel } from '@platform/shell/actions/action-items';
import { OxActions } from '@platform/shell/actions/actions';
import type {
  OxEmbeddedAppAction,
  OxEmbeddedAppModel,
  OxEmbeddedAppWidget,
} from './embedded-app-model';
import { embeddedAppStrings } from './embedded-app-strings';
import { publishValues } from './publish-values';

/**
 * The least size that designIconSize returns.
 */
const smallestIcon = 28;

/** A card that shows another application, and links it with this one. */
@Component({
  selector: 'ox-embedded-app',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxActions, OxCard, OxSafeUrlPipe],
  templateUrl: './embedded-app.html',
  styleUrl: './embedded-app.scss',
})
export class OxEmbeddedApp
  extends OxBindableComponent<OxEmbeddedAppModel>
  implements OnInit, OnDestroy
{
  @Input() @ModelField() url?: string;
  @Input() @ModelField() showReload?: boolean;
  @Input() @ModelField() customActions?: OxEmbeddedAppAction[];
  @Input() @ModelField() embeddedAppWidget?: OxEmbeddedAppWidget;
  @Input() @ModelField() offlineIconClass?: string;

  protected readonly strings = embeddedAppStrings;
  /** The address that the frame shows. */
  resolvedUrl = '';
  /**
   * The setup page from the registry's last answer, or empty if that named none. It is filled
   * whether or not the widget is in setup mode.
   */
  resolvedSetupUrl = '';
  protected readonly actionsModel: OxActionsModel = {
    showCaretIcon: false,
    showToolBarItemsOnOverflow: true,
    iconOrientation: OxOrientation.Vertical,
    data: [],
  };
  private readonly capabilityRegistry = inject(OxCapabilityRegistryActivity);
  private readonly communicator = inject(OxAppCommunicatorHostService);
  private readonly log = inject(OxLogService);
  private readonly session = inject(OxSessionService);
  private readonly subscribeService = inject(OxSubscribeCapabilityService);
  /**
   * Undefined until the first channel is created and again after closeChannel. Passing it with a
   * later request keeps the same channel.
   */
  private channelId?: string;
  /**
   * The empty subscription counts as closed, which lets the first search in setUrl start.
   */
  private resolution = Subscription.EMPTY;
  /** Whether the widget has an address that its subscriptions can go with. */
  private isResolved = false;
  /** The address asked for last, when it was shown with a channel and nothing else has to be found. */
  private shownDirectly = '';
  private subscription?: OxCapability<OxBroadcastSubscribeModel>;

  constructor() {
    super();
    // Answers the widget's requests.
    inject(OxAppCapabilityService);
  }

  override getDefaultModel(): Partial<OxEmbeddedAppModel> {
    return { ...super.getDefaultModel(), objectName: 'OxEmbeddedApp', configKey: 'ox-embedded-ap' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.awaitWidget();
  }

  override ngOnDestroy(): void {
    // The search ends first, because an answer that came later could create a channel after
    // closeChannel has run.
    this.resolution.unsubscribe();
    this.closeChannel();
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    switch (key) {
      case 'labelText':
      case 'showReload':
      case 'customActions':
        this.updateActions();
        break;
      case 'url':
        this.setUrl();
        break;
      case 'embeddedAppWidget':
        this.log.info('The embedded widget has changed.', current);
        this.updateWidget();
        break;
      case 'invalidated':
        // Only a change to true starts a search; a change back to false does nothing.
        if (current === true) {
          this.setUrl(true);
        }
    }
  }

  /** Resolves the address again, even when nothing has changed. */
  invalidate(): void {
    // A search that is still running is cancelled, so only the newest answer counts.
    this.setUrl(true);
  }

  getDisabledIconClass(): string {
    const { embeddedAppWidget, offlineIconClass } = this.objectModel;
    return embeddedAppWidget?.model?.offlineIconClass || offlineIconClass || 'mdi mdi-alert';
  }

  /**
   * Nothing subscribes to the result, since performCapability does its work when it is called and
   * the answer is not used.
   */
  postMessageToChannel({ action, args }: Pick<AppCommunicatorMessage, 'action' | 'args'>): void {
    this.communicate({
      requestType: OxAppCommunicateRequestType.PostMessage,
      channelId: this.channelId,
      actionMessage: { action, args },
    });
  }

  /**
   * The widget's label goes first; if it yields an empty text, the card's own label is shown.
   */
  protected get title(): string {
    return this.getString(this.embeddedAppWidget?.model?.labelText) || this.labelText;
  }

  protected get designIconClass(): string {
    const { embeddedAppWidget, iconClass } = this.objectModel;
    return embeddedAppWidget?.iconClass || iconClass || 'mdi mdi-widgets';
  }

  protected get designIconSize(): number {
    // A height of 200 gives 200 / 2 - 20 = 80. A height of 80 would give 20 and is raised to 28,
    // as is a missing height or a text such as "100%", which counts as 0.
    return Math.max(smallestIcon, (Number(this.objectModel.widgetHeight) || 0) / 2 - 20);
  }

  /**
   * The two lists are not merged: the widget's actions replace those of the card, but an empty
   * list of the widget falls back to the card's.
   */
  private get actions(): OxEmbeddedAppAction[] {
    const { embeddedAppWidget, customActions = [] } = this.objectModel;
    return embeddedAppWidget?.customActions?.length
      ? embeddedAppWidget.customActions
      : customActions;
  }

  private findCapability(id: OxCapabilityId): OxCapability | undefined {
    const { embeddedAppWidget, capabilities } = this.objectModel;
    // Unlike with the actions, an empty list of the widget hides the card's capabilities; only a
    // missing one falls back.
    return (embeddedAppWidget?.capabilities ?? capabilities)?.find((known) => known.id === id);
  }

  private updateWidget(): void {
    this.updateActions();
    if (!this.isDesignMode) {
      this.setUrl();
      // Called here as well as after a search, because setUrl does nothing for an unchanged
      // address although the widget's capabilities may be new.
      this.registerSubscription();
    }
  }

  private updateActions(): void {
    const { embeddedAppWidget, showReload } = this.objectModel;
    const data: OxActionItem[] = this.actions.map((action) => ({
      id: action.id,
      caption: action.caption,
      description: action.description,
      icon: action.iconClass,
      imageUrl: action.imagePath,
      onAction: () => this.runAction(action.id),
    }));
    // With a widget, only its own flag counts: one that leaves it unset gets no reload action,
    // even if the card asks for it.
    if (embeddedAppWidget ? embeddedAppWidget.showReload : showReload) {
      data.push({
        id: 'reloadAction',
        caption: embeddedAppStrings.reloadAction,
        icon: 'mdi mdi-refresh',
        onAction: () => this.reload(),
      });
    }
    this.actionsModel.data = data;
  }

  private runAction(id: string): void {
    // The action is looked up at the click, so the handler and the widget get its present state.
    // If ids repeat, the first match is taken.
    const action = this.actions.find((known) => known.id === id);
    if (this.objectModel.oxOnClickAction) {
      this.oxEventHandler('oxOnClickAction', action);
    }
    if (this.findCapability(OxCapabilityId.IAppCommunicate)) {
      this.postMessageToChannel({
        action: AppCommunicatorAction.CustomActionExecuted,
        args: action,
      });
    }
  }

  /** Has the frame load its page anew. */
  private reload(): void {
    const { resolvedUrl } = this;
    // The earlier wait ended with the first message of the page, so the reloaded page needs a new
    // one to get its initial values.
    this.awaitWidget();
    this.resolvedUrl = '';
    // Setting the same address in one go would leave the frame unchanged, so it is emptied first
    // and restored in a later task. An address that a search has found in between is kept.
    setTimeout(() => (this.resolvedUrl ||= resolvedUrl));
  }

  /** Finds out what the frame has to show. */
  private setUrl(isForced = false): void {
    const address = this.embeddedAppWidget?.url || this.url || '';
    // Without force, a search starts only for a non-empty address that is not shown yet, and only
    // while no other search runs.
    const isNeeded =
      address &&
      !oxStrEqCi(address, this.resolvedUrl) &&
      !oxStrEqCi(address, this.shownDirectly) &&
      this.resolution.closed;
    // Design mode wins even over a forced call, so no application is loaded there.
    if (this.isDesignMode || !(isForced || isNeeded)) {
      return;
    }
    const { resolveUrlHandler } = this.objectModel;
    const communicates = !!this.findCapability(OxCapabilityId.IAppCommunicate);
    const isInRegistry = !!this.findCapability(OxCapabilityId.IResolveUrl);
    // A direct address depends on nothing but itself, so asking for the same one again needs no
    // new search.
    const isDirect = !isInRegistry && !resolveUrlHandler;
    const find = () => {
      // The registry goes before the model's own handler, and only without either is the address
      // completed from the session.
      if (isInRegistry) {
        return this.findInRegistry();
      }
      return resolveUrlHandler ? resolveUrlHandler(address) : of(this.completeAddress(address));
    };
    // Dropping the running search keeps a late answer from overwriting the newer one.
    this.resolution.unsubscribe();
    // Through defer, an error thrown by the handler itself also reaches catchError instead of the
    // caller. Taking one answer completes the search, which marks it as closed for the next call.
    this.resolution = defer(find)
      .pipe(
        take(1),
        switchMap((found) => (found && communicates ? this.addChannel(found) : of(found))),
        catchError((error: unknown) => {
          // The frame keeps its former address, and a later change can try again.
          this.log.error('The address of the widget could not be found.', error);
          return of(undefined);
        }),
        defaultIfEmpty(undefined),
      )
      .subscribe((found) => {
        if (found) {
          this.show(found);
          this.shownDirectly = isDirect && communicates ? address : '';
          this.isResolved = !isDirect || communicates;
          this.registerSubscription();
        }
      });
  }

  private findInRegistry(): Observable<string | undefined> {
    const { embeddedAppWidget } = this.objectModel;
    // Without fields there is nothing to fill the address with, so the registry is not asked and
    // the frame stays as it is.
    if (!Object.keys(embeddedAppWidget?.model ?? {}).length) {
      return of(undefined);
    }
    // The request gets a shallow copy, so fields replaced on it do not change the card's model.
    const capability = { id: OxCapabilityId.IResolveUrl, model: { ...this.objectModel } };
    return this.capabilityRegistry.performCapability({ capability }).pipe(
      map(([answer]) => {
        const widget: OxEmbeddedAppWidget | undefined =
          answer?.result?.capability.model.embeddedAppWidget;
        this.resolvedSetupUrl = widget?.setupUrl ?? '';
        // In setup mode the frame gets the page for the setup; otherwise it gets the address from
        // the answer.
        return widget?.model?.inSetupMode ? widget.setupUrl : widget?.url;
      }),
    );
  }

  /** Addresses without a server are those of the session's. */
  private completeAddress(address: string): string {
    return address.startsWith('http')
      ? address
      : ensureEndsWith(this.session.serverUrl, '/') + address;
  }

  /** Tells the widget by its address how to reach this page. */
  private addChannel(address: string): Observable<string> {
    const { CreateChannel, UseBroadcastChannel } = OxAppCommunicateRequestType;
    if (originOf(address) !== originOf(this.resolvedUrl)) {
      // A channel hears only the host that has spoken there first.
      this.closeChannel();
    }
    // Read after a possible closeChannel: undefined asks for a new channel, while an id that is
    // still set keeps the present one.
    const { channelId } = this;
    return this.communicate({
      requestType: CreateChannel,
      channelId,
      urlToUpdate: address,
    }).pipe(
      switchMap((request) => {
        this.channelId = request.channelId;
        return this.findCapability(OxCapabilityId.IUseBroadcastChannel)
          ? this.communicate({ ...request, requestType: UseBroadcastChannel })
          : of(request);
      }),
      map(({ urlToUpdate = address }) => urlToUpdate),
    );
  }

  private closeChannel(): void {
    // Without a channel this does nothing, so it can be called at any time and more than once.
    if (this.channelId) {
      this.communicator.closeChannel(this.channelId);
      this.channelId = undefined;
    }
  }

  /**
   * If no handler answers, the request itself is returned, which leaves the address and the
   * channel id as they were.
   */
  private communicate(model: OxAppCommunicateRequest): Observable<OxAppCommunicateRequest> {
    return this.capabilityRegistry
      .performCapability({ capability: { id: OxCapabilityId.IAppCommunicate, model } })
      .pipe(map(([answer]) => answer?.result?.capability.model ?? model));
  }

  private show(address: string): void {
    if (
      this.findCapability(OxCapabilityId.IUseBroadcastChannel) &&
      !address.includes(window.location.origin)
    ) {
      // This only warns; the address is shown all the same.
      console.warn(
        `Warning- Embedded widget URL: ${address}, has potential CORS violation.  Broadcast channel communications not supported.`,
      );
    }
    this.resolvedUrl = address;
  }

  /** Has the widget told of the columns that it follows. */
  private registerSubscription(): void {
    // Only the widget's own capabilities count here, not those of the card that findCapability
    // would fall back to.
    const capability = this.embeddedAppWidget?.capabilities?.find(
      ({ id }) => id === OxCapabilityId.IBroadcastSubscribe,
    ) as OxCapability<OxBroadcastSubscribeModel> | undefined;
    // Before an address is found nothing is registered; setUrl calls this method again once there
    // is one.
    if (!this.isResolved || !capability?.model) {
      return;
    }
    // The registry keeps the handler beyond the life of the card, so the handler refers to this
    // local constant and not to the component.
    const { capabilityRegistry } = this;
    // The id has to be in the model before registering: publishValues sends to it, and awaitWidget
    // compares the source of messages with it.
    capability.model.channelId = this.channelId;
    this.subs.add(
      capabilityRegistry
        .registerCapability<OxBroadcastSubscribeModel>({
          capability,
          handler: (args) => publishValues(capabilityRegistry, args),
        })
        .pipe(take(1))
        .subscribe(([answer]) => (this.subscription = answer?.result?.capability)),
      'subscription',
    );
  }

  /** Waits until the widget can hear of the values that it follows, and sends the present ones. */
  private awaitWidget(): void {
    // Messages from any window arrive here, so their data may be null or foreign. The subscription
    // is read when a message comes, which lets this run in ngOnInit before anything is registered.
    this.subs.add(
      fromEvent<MessageEvent<Partial<AppCommunicatorMessage> | null>>(window, 'message')
        .pipe(
          filter(
            ({ data }) =>
              data?.action === AppCommunicatorAction.ReadyForPublications &&
              !!this.subscription &&
              data.source === this.subscription.model?.channelId,
          ),
          take(1),
        )
        .subscribe(() => this.subscribeService.fetchInitialValues(this.subscription!)),
      'widget',
    );
  }
}

function originOf(address: string): string {
  // The base lets relative and empty addresses be parsed; an empty one, as before the first
  // display, yields the origin of the document's base address.
  return new URL(address, document.baseURI).origin;
}
