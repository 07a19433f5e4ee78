/*
 * Tests the real `appStrings` object and checks the Spanish and French files against it. The first
 * tests read it, write over it and merge more texts into it; since they share that one object,
 * what a test leaves there is seen by the next. The others run once per language and compare its
 * keys, placeholders and look-alike labels with the English texts.
 */
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { appStrings, appText } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import { loadOtherStrings } from '@client/strings/load-other-strings';
import french from '../../../public/assets/locales/locale-fr-ca.json';
import spanish from '../../../public/assets/locales/locale-es-mx.json';

/** Members that code compares or that hold no text: they stay as they are in every language. */
const untranslated =
  /^(\$id|emptyGuid|id|pageRangeResultsIn0Pages|fso_NotSet|loginEulaLink|\w+_df)$/;

describe('appStrings', () => {
  it('gives texts for keys built at run time, and nothing for other names', () => {
    expect(appText('pl_' + 'High')).toBe('High');
    expect(appText('fso_NotSet')).toBeUndefined();
    expect(appText('pl_Highest')).toBeUndefined();
    // Each object inherits a `constructor`, so a plain lookup would return a function here instead
    // of nothing.
    expect(appText('constructor')).toBeUndefined();
  });

  it('keeps the address of the terms while languages are written over the texts', () => {
    deploymentSettings.loginEulaLink = 'https://terms.test/';
    // `Object.assign` writes through the setter, which drops the text, so the getter goes on
    // reading the setting.
    Object.assign(appStrings, { ...appStrings, loginEulaLink: '' });

    expect(appStrings.loginEulaLink).toBe('https://terms.test/');
  });

  it('takes up the other texts without touching those in use', async () => {
    appStrings.cancel = 'Cancelar';
    await loadOtherStrings();

    expect(appText('dow_Monday')).toBe('Monday');
    expect(appStrings.cancel).toBe('Cancelar');
    appStrings.cancel = 'Cancel';
  });
});

describe.each([
  ['es-MX', spanish['app.localization'] as Record<string, string>],
  ['fr-CA', french['app.localization'] as Record<string, string>],
])('texts in %s', (_locale, texts) => {
  const keys = Object.keys(texts) as AppStringKey[];

  it('cover every key that screens read', async () => {
    const { otherTexts } = await import('@client/strings/texts/other');
    // An earlier test may have merged the other texts in already; leaving them out gives the same
    // list either way.
    const read = Object.keys(appStrings).filter(
      (key) => !untranslated.test(key) && !Object.hasOwn(otherTexts, key),
    );

    expect(keys.toSorted()).toEqual(read.toSorted());
  });

  it('keep the placeholders, tags and outer blanks of the English texts', () => {
    // For ' {1} of {0}' this gives ' ', '{0}', '{1}' and ''. The marks are sorted because a
    // translation may need them in another order.
    const frame = (text: string): string[] => [
      /^ */.exec(text)![0],
      ...(text.match(/\{\d+\}|<[^>]+>|\$\$\w+\$\$/g) ?? []).sort(),
      / *$/.exec(text)![0],
    ];

    for (const key of keys) {
      expect([key, ...frame(texts[key])]).toEqual([key, ...frame(appStrings[key])]);
    }
  });

  it('tell apart what screens find by its text', () => {
    const groups: AppStringKey[][] = [
      ['approvals', 'contentFields', 'formFields', 'history', 'relatedDocuments', 'workflow'],
      ['title', 'keywords', 'contentType', 'securityClass', 'workflow', 'inbox', 'folder'],
      ['home', 'search', 'capture', 'workflow', 'forms', 'admin'],
      ['retryWf', 'restartWf', 'removeFromWf', 'terminateWf'],
      ['information', 'comments', 'system', 'all', 'approvals'],
    ];

    // A set drops equal texts, so two labels with the same translation make it smaller than the
    // group.
    for (const group of groups) {
      expect(new Set(group.map((key) => texts[key])).size).toBe(group.length);
    }
  });
});
