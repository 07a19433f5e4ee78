/*
 * Checks which values get through under each set of options, and that the copy stays finite and
 * away from prototypes.
 */
import { copyProperties } from './copy-properties';

describe('copyProperties', () => {
  it('lets configuration change only what the defaults declare', () => {
    // `open` counts as declared because its key exists, even without a value. Lists aren't held to
    // `onlyExisting`, so `items` arrives while `colour` and `extra` don't.
    const model = { objectName: 'A', size: 5, open: undefined };
    copyProperties(
      { size: 7, open: true, colour: 'red', extra: 1, items: [1, 2], nothing: null },
      model,
      { overwrite: true, onlyExisting: true },
    );
    expect(model).toEqual({ objectName: 'A', size: 7, open: true, items: [1, 2] });
  });

  it('fills in defaults without touching what is there', () => {
    const shared = { a: 1 };
    const model: Record<string, unknown> = { size: 7 };
    copyProperties({ size: 5, options: shared, colour: null }, model, {
      overwrite: false,
      deep: false,
    });
    expect(model).toEqual({ size: 7, options: { a: 1 } });
    // Without `deep`, the record itself is handed over, not a copy.
    expect(model['options']).toBe(shared);
  });

  it('copies dates as dates, enters no circle and reaches no prototype', () => {
    const component: Record<string, unknown> = { name: 'c' };
    const source = { when: new Date(5), model: { component } };
    // Closes the circle source, model, component, source. The second arrival at the source returns
    // at once, which leaves the empty `model` expected below.
    component['model'] = source;
    const target: Record<string, unknown> = {};
    copyProperties(source, target, { overwrite: true });
    expect(target['when']).toEqual(new Date(5));
    expect(target['when']).not.toBe(source.when);
    expect(target['model']).toEqual({ component: { name: 'c', model: {} } });

    // `JSON.parse` creates "__proto__" as an ordinary own key, which an object literal would not.
    copyProperties(JSON.parse('{"__proto__": {"polluted": 1}}'), {}, { overwrite: true });
    expect(({} as Record<string, unknown>)['polluted']).toBeUndefined();
  });
});
