/*
 * Loads an empty system configuration through a mocked HTTP backend, then checks what the registry
 * has put into the property service and the component factory. The tests read the result through
 * the same palette, behavior and area queries that a designer would use. A recursive helper turns
 * incomplete property sheets into readable messages, so a failing test names the exact property.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxComponentFactoryService } from '@platform/components/factories/component-factory-service';
import { OxPropertyEditorType } from '@platform/core/enums/control-enums';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import { OxComponentPropertyRegistryService } from './component-property-registry-service';
import { OxComponentPropertyService } from './component-property-service';
import type { OxComponentDescriptor } from './property-descriptor';
import { OxComponentRegistryStrings } from './strings/component-registry-strings';

const withoutLabel = /\.comments$/;
/**
 * Both patterns are tested against the full path. The radio button's data is exempt in that one
 * place, while multiFieldBindings and gridModel are exempt at the end of a path of any depth.
 */
const withoutTooltip = /^(ox-radio-button\.data|.*\.multiFieldBindings|.*\.gridModel)$/;

/** What is missing in a sheet and in those nested in it. */
function findGaps(path: string, { propertyModel }: OxComponentDescriptor): string[] {
  return Object.entries(propertyModel).flatMap(([name, property]) => {
    const { editorType, labelText, tooltip, data, enum: values, fillCombo } = property;
    const place = `${path}.${name}`;
    // An editor is either a plain type or an array around a nested sheet; flattening gives the
    // sheet in both forms. For path "a", a property "columns" whose sheet has "field" is reported
    // as "a.columns.field".
    const [nested] = [editorType].flat();
    // Such a property needs something to choose from. A fillCombo is enough by itself; otherwise
    // data is counted before the enum, so an empty data object is a gap even beside a filled enum.
    const isList = editorType === OxPropertyEditorType.auto;
    return [
      ...(labelText || withoutLabel.test(place) ? [] : [`${place}: no label`]),
      ...(tooltip || withoutTooltip.test(place) ? [] : [`${place}: no tooltip`]),
      ...(!isList || fillCombo || Object.keys(data ?? values ?? {}).length
        ? []
        : [`${place}: no values`]),
      ...(typeof nested === 'object' ? findGaps(place, nested) : []),
    ];
  });
}

describe('OxComponentPropertyRegistryService', () => {
  let registry: OxComponentPropertyRegistryService;
  let components: OxComponentPropertyService;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    registry = TestBed.inject(OxComponentPropertyRegistryService);
    components = TestBed.inject(OxComponentPropertyService);
    // Subscribes before loading starts, so that the signal cannot be missed. The response must be
    // flushed before the await, as the load would otherwise wait forever.
    const configured = firstValueFrom(registry.onConfigured());
    const loading = TestBed.inject(OxSysConfigLoader).load();
    TestBed.inject(HttpTestingController).expectOne('sysconfig.json').flush({});
    await Promise.all([loading, configured]);
  });

  it('has a sheet with all texts and values for each component', () => {
    const palette = components.getPluginComponents();
    expect(palette.map(({ ctrlName }) => ctrlName)).toContain('ox-multi-level-menu');
    expect(palette.flatMap(({ ctrlName, properties }) => findGaps(ctrlName, properties!))).toEqual(
      [],
    );
  });

  it('knows how to treat components, and creates them by their keys', () => {
    // The embedded app comes first because its behavior was added by itself, and those are listed
    // before the behaviors of palette entries.
    expect(components.getComponentsByBehavior('ignoreCapWidth')).toEqual([
      'ox-embedded-app',
      'lumvex-panel-card',
      'lumvex-panel-card-grid',
      'lumvex-panel-card-gantt',
      'ox-search-chip-selection',
      'ox-address-format',
      'ox-scheduler',
    ]);
    const areas = components.getPluginContainerControls();
    expect([...areas].map(([key, { length }]) => `${key} ${length}`)).toEqual([
      'lumvex-panel-card 4',
      'lumvex-panel-card-grid 2',
      'lumvex-panel-card-gantt 2',
    ]);
    expect(areas.get('lumvex-panel-card')![0].displayName).toBe(
      'OxComponentRegistryStrings~collapsedHeader',
    );
    const factory = TestBed.inject(OxComponentFactoryService);
    // The property service adds the class name in its constructor, the registry adds the tag; both
    // must lead to the same class.
    expect(['OxButton', 'ox-button'].map((key) => factory.get(key)?.type)).toEqual([
      OxButton,
      OxButton,
    ]);
  });

  it('follows the language, and leaves the entries of hosts alone', async () => {
    const { oxButton } = OxComponentRegistryStrings;
    OxComponentRegistryStrings.oxButton = 'Botón';
    const name = components.getPluginComponents().find(({ ctrlName }) => ctrlName === 'ox-button');
    // The palette copied the text when it was built, so the shared strings can be restored before
    // the check, which keeps a failure from spoiling other tests.
    OxComponentRegistryStrings.oxButton = oxButton;
    expect(name?.displayName).toBe('Botón');

    const properties = { propertyModel: {} };
    components.add('ox-button', { properties });
    await registry.mergeConfigIntoModel();
    expect(components.get('ox-button')).toBe(properties);
  });
});
