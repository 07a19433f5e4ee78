/*
 * Tests the property service by itself, with small made-up entries. The registry is not injected,
 * so the palette, behaviors and extensions start empty and each test sees just what it adds. The
 * cases cover overriding, the precedence of behaviors, the choice of extensions and the stored
 * default model.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxComponentPropertyService } from './component-property-service';
import { OxExtendedPropertyBag } from './extended-property-bag';
import type {
  OxComponentDescriptor,
  OxDesignContext,
  OxPropertyExtension,
} from './property-descriptor';

describe('OxComponentPropertyService', () => {
  let components: OxComponentPropertyService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    components = TestBed.inject(OxComponentPropertyService);
  });

  // Each text names components; "b>a" is one that overrides another.
  it.each([
    ['a b c', 'a b c'],
    ['a b>A c', 'b c'],
    ['a b>x c', 'a c'],
    ['a b>a c>a', 'b'],
    ['a>b b>x c', 'a c'],
  ])('offers of "%s" only "%s"', (added, offered) => {
    // "b>A" becomes key "b" with override "A", which matches "a" regardless of case. In "a b>a
    // c>a", b removes a; c then finds no a and removes itself, which leaves b. In "a>b b>x c", b
    // is already gone at its turn, so nothing more is removed.
    for (const [key, override] of added.split(' ').map((part) => part.split('>'))) {
      components.add(key, { displayName: key, override });
    }
    // Entries without a display name are never offered.
    components.add('nameless', {});
    expect(components.getPluginComponents().map(({ ctrlName }) => ctrlName)).toEqual(
      offered.split(' '),
    );
  });

  it('prefers the behavior of an entry, and lists those added by themselves first', () => {
    components.add('a', { behavior: { container: true } });
    components.add('b', { behavior: { container: false } });
    components.add('c', {});
    components.addBehavior('c', { container: true, containerControls: [] });
    components.addBehavior('a', { container: true, expandable: true });
    // Both "c" and "a" come from the separate behaviors; "a" appears again through its entry, but
    // is listed once.
    expect(components.getComponentsByBehavior('container')).toEqual(['c', 'a']);
    // The entry's behavior replaces the separate one and is not merged with it, so expandable is
    // missing.
    expect(components.getBehavior('a')).toEqual({ container: true });
    expect(components.getBehavior('c')?.container).toBe(true);
    // An empty list of areas still counts as having areas.
    expect([...components.getPluginContainerControls().keys()]).toEqual(['c']);
  });

  it('extends a component by its name and by the context', () => {
    const button: OxComponentDescriptor = { propertyModel: {} };
    components.add('ox-button', { properties: button });
    // Has no list of components, so it applies to none, and the very same descriptor comes back
    // unwrapped.
    components.addExtension({ id: 'broken' } as OxPropertyExtension);
    expect(components.getExtendedPropertyBag('ox-button')).toBe(button);
    expect(components.getExtendedPropertyBag('ox-label')).toBeUndefined();

    const add = (id: string, extended: string[], extend?: OxPropertyExtension['extend']) =>
      components.addExtension({ id, extends: extended, extend });
    add('all', []);
    add('mine', ['ox-button'], (_context, key) => key === 'ox-button');
    add('other', ['ox-label'], ({ page }) => page === 'Home');
    const idsOf = (context?: OxDesignContext) =>
      (components.getExtendedPropertyBag('ox-button', context) as OxExtendedPropertyBag).extensions
        .map(({ id }) => id)
        .join(' ');
    expect(idsOf()).toBe('all mine');
    expect(idsOf({ view: 'Orders' })).toBe('all mine');
    // "mine" comes twice, once by name and once by its function. The functions are asked only when
    // the context has both a view and a page.
    expect(idsOf({ view: 'Orders', page: 'Home' })).toBe('all mine mine other');
  });

  it('keeps the default model that the last caller gave', () => {
    const properties: OxComponentDescriptor = { propertyModel: {} };
    components.add('ox-button', { properties });
    const control = { size: 2, getDefaultModel: () => ({ size: control.size }) };
    const options = { getDefaultModel: () => ({}), halvenorControl: control };
    // The control takes precedence over the options themselves. Its function is stored on the
    // descriptor, so the next call gets it without passing options.
    components.getExtendedPropertyBag('ox-button', undefined, options);
    expect(components.getExtendedPropertyBag('ox-button')?.getDefaultModel?.()).toEqual({
      size: 2,
    });
  });
});
