/*
 * Checks how a descriptor and its extensions act as one. The first tests look at the entries that
 * controls share and at a bag whose extensions are empty. The others give the same member to
 * several parts and check how the results are combined: entries replace each other, rules add up,
 * validations merge, a refusal stops the round, and a change is announced after the last hook. The
 * streams used here answer at once or not at all, so no test has to wait.
 */
import { EMPTY, NEVER, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxPropertyEditorType } from '@platform/core/enums/control-enums';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxExtendedComponentProperties } from './component-properties';
import { OxButtonProperties } from './descriptors/button-properties';
import { OxExtendedPropertyBag } from './extended-property-bag';
import type {
  OxComponentDescriptor,
  OxPropertyChange,
  OxPropertyExtension,
} from './property-descriptor';

/**
 * The table and the row are left out, so the hooks of these tests can't use them.
 */
const change = { column: 'width', value: 2 } as OxPropertyChange;

function extension(members: Partial<OxPropertyExtension>): OxPropertyExtension {
  // The bag merges whatever extensions it is given and doesn't look at `id` or `extends`, so
  // blanks will do.
  return { id: '', extends: [], ...members };
}

/** A bag over a descriptor and extensions that have the same hook in turn. */
function bagOf<Hook extends keyof OxPropertyExtension & keyof OxComponentDescriptor>(
  hook: Hook,
  ...hooks: OxComponentDescriptor[Hook][]
): OxExtendedPropertyBag {
  // The first hook becomes the descriptor's own; each further one gets an extension to itself, in
  // the same order.
  const [own, ...others] = hooks.map((member) => ({ [hook]: member }));
  return new OxExtendedPropertyBag({ propertyModel: {}, ...own }, others.map(extension));
}

describe('component descriptors', () => {
  it('list what all controls share before what is their own', () => {
    const common =
      'id personalizable customizable isKeyField comments labelText hidden oxBinding alignment ' +
      'width disabled readonly autoFocus';
    expect(Object.keys(new OxExtendedComponentProperties().propertyModel).join(' ')).toBe(common);
    const { propertyModel } = new OxButtonProperties();
    // A string given to `toMatch` need only be contained, so buttons may have more properties
    // after `icon`.
    expect(Object.keys(propertyModel).join(' ')).toMatch(`${common} style size icon`);
    expect(propertyModel['icon']).toMatchObject({
      editorType: OxPropertyEditorType.string,
      labelText: 'Icon',
      category: 'Advanced',
    });
    expect(propertyModel['comments'].labelText).toBeUndefined();
  });
});

describe('OxExtendedPropertyBag', () => {
  it('is its descriptor while extensions add nothing', () => {
    const bag = new OxExtendedPropertyBag({ propertyModel: {} }, [extension({})]);
    const done: unknown[] = [];
    bag.propertyChanged(change).subscribe((value) => done.push(value));
    expect(done).toEqual([change]);
    expect(bag.validate()).toBeUndefined();
    // With no hook to ask, nothing refuses and the change goes ahead.
    expect(bag.propertyChanging(change)).toBe(true);
    expect(bag.getDefaultModel()).toEqual({});
  });

  it('puts whole entries of later extensions in the place of earlier ones', () => {
    const descriptor = new OxButtonProperties();
    const names = Object.keys(descriptor.propertyModel);
    const rule = () => rules.rule(true, []);
    const width = (labelText: string) => ({
      width: { editorType: OxPropertyEditorType.string, labelText },
    });
    const [first, second] = [rule(), rule()];
    const bag = new OxExtendedPropertyBag(descriptor, [
      extension({ propertyModel: width('a'), rowRules: [first] }),
      extension({ propertyModel: { ...width('b'), tint: width('').width }, rowRules: [second] }),
    ]);
    // Overwriting a key keeps its place, so `width` stays where the button has it and just `tint`
    // is added at the end.
    expect(Object.keys(bag.propertyModel)).toEqual([...names, 'tint']);
    // Nothing is merged within an entry: an extension that wants to change the label alone has to
    // repeat the rest.
    expect(bag.propertyModel['width']).toEqual(width('b').width);
    expect(bag.rowRules).toEqual([first, second]);
    // The merge goes into a new object, so the descriptor, which other sheets share, keeps its
    // label.
    expect(descriptor.propertyModel['width'].labelText).toBe('Width');
  });

  it('stays invalid, and lists what each validator found', () => {
    const own = { isValid: false, invalidProperties: { id: 'missing', title: 'short' } };
    const bag = bagOf(
      'validate',
      () => own,
      () => undefined,
      () => ({ isValid: true, invalidProperties: { title: 'long' } }),
    );
    // False and true give false, so a later validator can't make the result valid again. For
    // `title` the later "long" replaces "short", while `id` is kept. The validator that returns
    // undefined changes nothing.
    expect(bag.validate()).toEqual({
      isValid: false,
      invalidProperties: { id: 'missing', title: 'long' },
    });
    // The first result is copied before another is merged into it, so the validator's own object
    // stays as it was.
    expect(own.invalidProperties.title).toBe('short');
  });

  // Each row pairs the answer of the descriptor's hook with what the bag should return. A failure
  // counts as a refusal, whether thrown or sent by a stream, and of a stream's answers the first
  // decides. A promise settles too late to be heard, so even one that resolves to true lets the
  // change pass, as does a stream that never answers.
  it('lets a change go ahead unless a hook refuses it at once', () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const answers: [
      () => boolean | OxCancelObject | Promise<boolean> | Observable<boolean>,
      boolean,
    ][] = [
      [() => false, true],
      [() => true, false],
      [() => of(true, false), false],
      [() => OxCancelObject.CancelObject, false],
      [() => throwError(() => 'no'), false],
      [
        () => {
          throw new Error('no');
        },
        false,
      ],
      [() => Promise.resolve(true), true],
      [() => NEVER, true],
    ];
    for (const [answer, expected] of answers) {
      const last = vi.fn(() => false);
      expect(bagOf('propertyChanging', answer, last).propertyChanging(change)).toBe(expected);
      // The hook of the extension is asked only if the one before it didn't refuse.
      expect(last).toHaveBeenCalledTimes(expected ? 1 : 0);
    }
  });

  it('tells of a change once all hooks are done', () => {
    const hear = (...streams: Observable<OxPropertyChange>[]) => {
      const heard: unknown[] = [];
      bagOf('propertyChanged', ...streams.map((stream) => () => stream))
        .propertyChanged(change)
        .subscribe({ next: (value) => heard.push(value), error: (error) => heard.push(error) });
      return heard;
    };
    // The first hook emits twice and the second emits a copy, yet the change is delivered once:
    // their values merely signal that they are done.
    expect(hear(of(change, change), of({ ...change }))).toEqual([change]);
    // A hook whose stream never completes holds the announcement back for good.
    expect(hear(of(change), NEVER)).toEqual([]);
    // A stream that completes without a value also suppresses the announcement, so a hook with
    // nothing to add has to emit the change.
    expect(hear(of(change), EMPTY)).toEqual([]);
    // An error reaches the subscriber in place of the change, although the other hook succeeded.
    expect(
      hear(
        of(change),
        throwError(() => 'no'),
      ),
    ).toEqual(['no']);
  });
});
