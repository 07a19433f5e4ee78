/*
 * Registers the platform's components once, when the first configuration has been merged. Cards
 * are written out by hand because their designer keys differ from their factory keys; the other
 * components come from the catalogue, whose rows go to the property service and the factory under
 * one key. Entries read their names and descriptions from the string table on access, so a palette
 * built later shows the language of that moment.
 */
import { Injectable } from '@angular/core';
import type { Type } from '@angular/core';
import { OxPanelCard } from '@platform/cards/panel-card';
import { OxPanelCardStack } from '@platform/cards/panel-card-stack';
import { OxComponentFactoryService } from '@platform/components/factories/component-factory-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { oxStrKey } from '@platform/core/utils/text';
import { OxPanelCardGantt } from '@platform/extras/gantt/panel-card-gantt';
import { OxPanelCardGrid } from '@platform/extras/card-grid/panel-card-grid';
import { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import { componentCatalogue } from './component-catalogue';
import { OxComponentPropertyService } from './component-property-service';
import { OxPanelCardGanttProperties } from './descriptors/panel-card-gantt-properties';
import { OxPanelCardGridProperties } from './descriptors/panel-card-grid-properties';
import { OxPanelCardProperties } from './descriptors/panel-card-properties';
import type {
  OxComponentBehavior,
  OxContainerControl,
  OxPluginComponent,
} from './plugin-component';
import type { OxComponentDescriptor } from './property-descriptor';
import { OxComponentRegistryStrings as strings } from './strings/component-registry-strings';

/**
 * Limits text names to keys of the string table, so a misspelt one does not compile.
 */
type TextKey = keyof typeof strings;

const cardImage = 'PanelCard.svg';
/**
 * Spread into the behavior of each card. The copies are shallow: the title field array is the same
 * object in all three.
 */
const cardBehavior: OxComponentBehavior = {
  container: true,
  canvasContainer: true,
  ignoreCapWidth: true,
  newComponentTitleField: ['title'],
};

/**
 * Fills the designer's catalogue with the components of the platform, and makes these known by their
 * keys. It refers to all of them: hosts load it when they need it, and wait until it is configured.
 */
@Injectable({ providedIn: 'root' })
export class OxComponentPropertyRegistryService extends OxServiceBase {
  /**
   * Set on the first initialization and never reset, so the catalogue is filled once per service
   * instance.
   */
  private isFilled = false;

  constructor(
    sharedService: OxSharedService,
    private readonly componentProperties: OxComponentPropertyService,
    private readonly componentFactory: OxComponentFactoryService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxComponentPropertyRegistryService', configKey: 'ox.app.extensions' };
  }

  /** Runs after each merge of the configuration, but leaves what hosts have changed since the first. */
  override onInitialize(): void {
    super.onInitialize();
    // If a host replaces "ox-button" after the first merge, the next merge finds the flag set and
    // the host's entry stays. Without the check, add would overwrite it.
    if (!this.isFilled) {
      this.isFilled = true;
      this.registerComponentProperties();
      this.registerFactoryComponents();
      this.registerComponentsAndProperties();
    }
  }

  /**
   * Uses one key for both registrations, so that what the palette offers can also be created. An
   * entry already in the palette under this key is replaced.
   */
  registerComponent(key: string, entry: OxPluginComponent, component: Type<unknown>): void {
    this.componentProperties.add(key, entry);
    this.componentFactory.add(key, component);
  }

  /** Adds the cards, which the designer knows by keys of its own. */
  registerComponentProperties(): void {
    // The grid and gantt cards share this array and its objects, so a change made through one
    // shows in the other.
    const areas = [
      describeArea('headerComponents', 'collapsedHeader'),
      describeArea('expandedHeaderComponents', 'expandedHeader'),
    ];
    // These areas carry text ids as plain strings, unlike the shared ones above, whose getters
    // return the text itself. Code that shows area names has to cope with both.
    this.componentProperties.add(
      'lumvex-panel-card',
      describeComponent(
        'oxPanelCard',
        cardImage,
        'oxPanelCardDescription',
        new OxPanelCardProperties(),
        {
          ...cardBehavior,
          expandable: true,
          containerControls: [
            { name: 'headerComponents', displayName: textId('collapsedHeader') },
            { name: 'expandedHeaderComponents', displayName: textId('expandedHeader') },
            { name: 'bodyComponents', displayName: textId('body') },
            { name: 'extensionComponents', displayName: textId('extensionShowMore') },
          ],
        },
      ),
    );
    this.componentProperties.add(
      'lumvex-panel-card-grid',
      describeComponent(
        'oxPanelCardGrid',
        cardImage,
        'oxPanelCardGridDescription',
        new OxPanelCardGridProperties(),
        {
          ...cardBehavior,
          expandable: true,
          containerControls: areas,
        },
      ),
    );
    // Without the expandable flag, this card is left out when components are listed by that flag,
    // unlike the other two.
    this.componentProperties.add(
      'lumvex-panel-card-gantt',
      describeComponent(
        'oxPanelCardGantt',
        cardImage,
        'oxPanelCardGanttDescription',
        new OxPanelCardGanttProperties(),
        {
          ...cardBehavior,
          containerControls: areas,
        },
      ),
    );
    // Adds a behavior but no palette entry. A behavior in an entry with this key would take
    // precedence in getBehavior.
    this.componentProperties.addBehavior('ox-embedded-app', { ignoreCapWidth: true });
  }

  /**
   * Makes these classes known to the factory alone, so nothing here adds to the palette. The card
   * keys start with "ox-", whereas their palette entries start with "lumvex-".
   */
  registerFactoryComponents(): void {
    this.componentFactory.add('ox-panel-card', OxPanelCard);
    this.componentFactory.add('ox-panel-card-stack', OxPanelCardStack);
    this.componentFactory.add('ox-panel-card-grid', OxPanelCardGrid);
    this.componentFactory.add('ox-panel-card-gantt', OxPanelCardGantt);
    this.componentFactory.add('ox-tabstrip', OxTabStrip);
  }

  registerComponentsAndProperties(): void {
    for (const [
      key,
      component,
      name,
      image,
      description,
      Descriptor,
      behavior,
    ] of componentCatalogue) {
      // Every key gets its own sheet, because getExtendedPropertyBag stores a default model on it.
      // With a shared sheet, one component would receive the model of another.
      const entry = describeComponent(name, image, description, new Descriptor(), behavior);
      this.registerComponent(key, entry, component);
    }
  }
}

/** An entry whose texts follow the language. */
function describeComponent(
  name: TextKey,
  imagePath: string,
  description: TextKey,
  properties: OxComponentDescriptor,
  behavior?: OxComponentBehavior,
): OxPluginComponent {
  // The getters look the text up on each access. Spreading the entry, as getPluginComponents does,
  // turns them into fixed strings, so a palette must be fetched again after a change of language.
  return {
    get displayName() {
      return strings[name];
    },
    imagePath,
    get description() {
      return strings[description];
    },
    properties,
    behavior,
  };
}

function describeArea(name: string, caption: TextKey): OxContainerControl {
  return {
    name,
    get displayName() {
      return strings[caption];
    },
  };
}

/**
 * Gives an id in place of the text: "collapsedHeader" becomes
 * "OxComponentRegistryStrings~collapsedHeader". The id stays the same in every language.
 */
function textId(key: TextKey): string {
  return oxStrKey(strings.$id, key);
}
