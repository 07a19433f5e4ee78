import { Injectable, inject } from '@angular/core';
import type { Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { moveInArray } from '@platform/core/utils/lists';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxShellService } from '@platform/shell/shell-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { userPreferences, viewerPanelState } from '@client/data/constants/user-preferences';
import type { StoredPanelState } from '@client/data/constants/user-preferences';
import { BoolUtils } from '@client/data/conversions/bool-utils';
import { getItemById, getItemByName } from '@client/data/conversions/record-lists';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import { UserService } from '@client/data/proxies/user-service';
import type { ContentTypePackage } from '@client/data/records/content-type-records';
import type { User } from '@client/data/records/session-records';
import type { SettingEntry, SlimRole } from '@client/data/records/shared-records';
import { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import type { CertimoStatus } from '../certimo/certimo-status';
import { OpenDocument } from '../open-document';
import { viewerPanels } from './viewer-panels';
import type { PanelContext, ViewerPanel } from './viewer-panels';

/** A card with the state in which the user left it. */
export interface PanelEntry extends ViewerPanel {
  state: StoredPanelState;
  /** What stands in the card, once it has been open. */
  component?: Type<unknown>;
  inputs?: Record<string, unknown>;
  actions?: OxActionItem[];
  status?: CertimoStatus;
}

/**
 * The cards beside the pages: which of them a document has, in the user's order. Each viewer screen
 * provides one, so that a card stays open when the screen is arranged anew.
 */
@Injectable()
export class ViewerMetaPanelModel {
  /** The cards of the document. */
  panels: PanelEntry[] = [];
  /**
   * Whether there is something in the cards that are open from the beginning. Coming later, it would
   * push the others away from under the user's finger.
   */
  isReady = false;
  private readonly contentTypeService = inject(ContentTypeService);
  private readonly dataStore = inject(DataStoreService);
  private readonly document = inject(OpenDocument);
  private readonly preferences = inject(UserPreferenceService);
  private readonly shell = inject(OxShellService);
  private readonly userService = inject(UserService);
  private readonly loadingTypes = new ServerQuestion();
  /** Every card there can be: the places of all are kept together. */
  private readonly entries = viewerPanels.map<PanelEntry>((panel) => ({
    ...panel,
    actions: panel.createActions?.(this.document, this.shell),
    state: this.readState(panel),
  }));

  constructor() {
    const contents = this.entries.map((panel) => this.fill(panel));
    void Promise.allSettled(contents).then(() => (this.isReady = true));
    this.dataStore.lateData.pipe(takeUntilDestroyed()).subscribe(() => this.takeLateStates());
  }

  /** Finds the cards for the package that has come. */
  initializePanel(data: ViewerDataModel): void {
    const { ContentTypeId } = data.DocumentPackage.Document;
    this.showPanels(data);
    this.loadingTypes
      .ask(this.contentTypeService.getContentTypes())
      .subscribe((types) =>
        this.showPanels(data, getItemById(types ?? [], ContentTypeId) ?? undefined),
      );
  }

  /**
   * Opens or folds a card. That reaches the server when the cards are put in another order. Resolves
   * once an open one has its content.
   */
  async onPanelExpand(panel: PanelEntry, isOpen: boolean): Promise<void> {
    panel.state.val = isOpen ? 'open' : 'closed';
    await this.fillOrFold(panel);
  }

  /** Moves a card. The shown ones share their places anew; those of all others stay. */
  movePanel(index: number, newIndex: number): void {
    const { panels } = this;
    const places = panels.map(({ state }) => state.pos).sort((a, b) => a - b);
    moveInArray(panels, index, newIndex).forEach(({ state }, place) => (state.pos = places[place]));
    this.updateUserPrefs();
  }

  /** Arranges the cards anew by preferences that have come after the document. */
  private takeLateStates(): void {
    for (const panel of this.entries) {
      panel.state = this.readState(panel);
    }
    if (this.document.package) {
      this.initializePanel(this.document.package);
    }
  }

  private readState({ key, defaults }: ViewerPanel): StoredPanelState {
    return this.preferences.read(viewerPanelState(key, defaults));
  }

  /** Saves where each card stands, and whether it is open. */
  private updateUserPrefs(): void {
    if (!this.preferences.isLoaded) {
      return;
    }
    const preferences = this.entries.map(({ key, defaults, state }) =>
      this.preferences.entryOf(viewerPanelState(key, defaults), state),
    );
    this.userService.setPreferences(preferences).subscribe();
  }

  private showPanels(data: ViewerDataModel, contentType?: ContentTypePackage): void {
    const context = { ...this.describeUser(), data, contentType };
    const shown = this.entries.filter((panel) => panel.load && panel.isShown?.(context));
    // One whose place is taken has none.
    this.panels = this.entries.flatMap(
      (_entry, place) => shown.find(({ state }) => state.pos === place) ?? [],
    );
    for (const panel of this.panels) {
      panel.inputs = panel.inputsOf?.(this.document);
      panel.status = panel.statusOf?.(data);
      void this.fillOrFold(panel);
    }
  }

  /** What else decides; all of it came with the sign-in. */
  private describeUser(): Pick<PanelContext, 'appearance' | 'approverIds' | 'isCertimoEnabled'> {
    const { dataStore, preferences } = this;
    const user = dataStore.peek<User>(DataStoreKeys.CurrentUser);
    const roles = dataStore.peek<SlimRole[]>(DataStoreKeys.Roles) ?? [];
    const settings = dataStore.peek<SettingEntry[]>(DataStoreKeys.CompanySettings) ?? [];
    const certimo = getItemByName(settings, AppConstants.ENABLE_CERTIMO);
    return {
      appearance: preferences.read(userPreferences.layoutAppearance),
      approverIds: [user, ...roles.filter(({ IsMember }) => IsMember)].map((one) => one?.Id),
      isCertimoEnabled: BoolUtils.convertToBool(certimo?.Value) ?? false,
    };
  }

  /** Folds a card whose content got lost, so that the next press asks for it again. */
  private async fillOrFold(panel: PanelEntry): Promise<void> {
    try {
      await this.fill(panel);
    } catch (failure) {
      panel.state.val = 'closed';
      throw failure;
    }
  }

  private async fill(panel: PanelEntry): Promise<void> {
    if (panel.state.val === 'open' && !panel.component) {
      panel.component = await panel.load?.();
    }
  }
}
