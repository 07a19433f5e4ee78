/** A locale as the language choosers show it. */
export interface OxLocaleEntry {
  /** The id in its usual spelling, such as "zh-Hans" or "es-419". */
  localeId: string;
  /**
   * The English name, with script or region in brackets, such as "Spanish (Mexico)". It is typed
   * by hand in deployedLocales and worked out by the runtime for the other locales.
   */
  localeName: string;
}

/** The locales that screens offer. */
export const deployedLocales: OxLocaleEntry[] = [
  { localeId: 'zh-Hans', localeName: 'Chinese (Simplified Han)' },
  { localeId: 'zh-Hant', localeName: 'Chinese (Traditional Han)' },
  { localeId: 'en-AU', localeName: 'English (Australia)' },
  { localeId: 'en-GB', localeName: 'English (United Kingdom)' },
  { localeId: 'en-US', localeName: 'English (United States)' },
  { localeId: 'fi-FI', localeName: 'Finnish (Finland)' },
  { localeId: 'fr-BE', localeName: 'French (Belgium)' },
  { localeId: 'fr-CA', localeName: 'French (Canada)' },
  { localeId: 'fr-FR', localeName: 'French (France)' },
  { localeId: 'fr-LU', localeName: 'French (Luxembourg)' },
  { localeId: 'fr-CH', localeName: 'French (Switzerland)' },
  { localeId: 'de-AT', localeName: 'German (Austria)' },
  { localeId: 'de-BE', localeName: 'German (Belgium)' },
  { localeId: 'de-DE', localeName: 'German (Germany)' },
  { localeId: 'de-LI', localeName: 'German (Liechtenstein)' },
  { localeId: 'de-LU', localeName: 'German (Luxembourg)' },
  { localeId: 'de-CH', localeName: 'German (Switzerland)' },
  { localeId: 'ru-RU', localeName: 'Russian (Russia)' },
  { localeId: 'ru-UA', localeName: 'Russian (Ukraine)' },
  { localeId: 'es-AR', localeName: 'Spanish (Argentina)' },
  { localeId: 'es-BO', localeName: 'Spanish (Bolivia)' },
  { localeId: 'es-CL', localeName: 'Spanish (Chile)' },
  { localeId: 'es-CO', localeName: 'Spanish (Colombia)' },
  { localeId: 'es-CR', localeName: 'Spanish (Costa Rica)' },
  { localeId: 'es-DO', localeName: 'Spanish (Dominican Republic)' },
  { localeId: 'es-EC', localeName: 'Spanish (Ecuador)' },
  { localeId: 'es-SV', localeName: 'Spanish (El Salvador)' },
  { localeId: 'es-GQ', localeName: 'Spanish (Equatorial Guinea)' },
  { localeId: 'es-GT', localeName: 'Spanish (Guatemala)' },
  { localeId: 'es-HN', localeName: 'Spanish (Honduras)' },
  { localeId: 'es-419', localeName: 'Spanish (Latin America)' },
  { localeId: 'es-MX', localeName: 'Spanish (Mexico)' },
  { localeId: 'es-NI', localeName: 'Spanish (Nicaragua)' },
  { localeId: 'es-PA', localeName: 'Spanish (Panama)' },
  { localeId: 'es-PY', localeName: 'Spanish (Paraguay)' },
  { localeId: 'es-PE', localeName: 'Spanish (Peru)' },
  { localeId: 'es-PR', localeName: 'Spanish (Puerto Rico)' },
  { localeId: 'es-ES', localeName: 'Spanish (Spain)' },
  { localeId: 'es-US', localeName: 'Spanish (United States)' },
  { localeId: 'es-UY', localeName: 'Spanish (Uruguay)' },
  { localeId: 'es-VE', localeName: 'Spanish (Venezuela)' },
  { localeId: 'lt-LT', localeName: 'Lithuanian (Lithuania)' },
  { localeId: 'lt', localeName: 'Lithuanian' },
  { localeId: 'dz', localeName: 'Dzongkha (Bhutan)' },
];

/**
 * Ids separated by blanks or line breaks, so the lines can be wrapped anywhere. Their order is the
 * order of the returned list, as nothing sorts it later. Each one must be a well-formed language
 * tag, such as "az-Cyrl-AZ" for language, script and region: a malformed one makes the name lookup
 * throw, and the whole list is lost. None of them is in deployedLocales; no code checks this, so
 * an id added there has to be taken out here.
 */
const otherLocaleIds = `
af-NA af-ZA af ak-GH ak sq-AL sq am-ET am ar-DZ ar-BH ar-EG ar-IQ ar-JO ar-KW ar-LB ar-LY
ar-MA ar-OM ar-QA ar-SA ar-SD ar-SY ar-TN ar-AE ar-YE ar hy-AM hy as-IN as asa-TZ asa az-Cyrl
az-Cyrl-AZ az-Latn az-Latn-AZ az bm-ML bm eu-ES eu be-BY be bem-ZM bem bez-TZ bez bn-BD bn-IN
bn bs-BA bs bg-BG bg my-MM my ca-ES ca tzm-Latn tzm-Latn-MA tzm chr-US chr cgg-UG cgg
zh-Hans-CN zh-Hans-HK zh-Hans-MO zh-Hans-SG zh-Hant-HK zh-Hant-MO zh-Hant-TW zh kw-GB kw hr-HR
hr cs-CZ cs da-DK da nl-BE nl-NL nl ebu-KE ebu en-AS en-BE en-BZ en-BW en-CA en-GU en-HK en-IN
en-IE en-JM en-MT en-MH en-MU en-NA en-NZ en-MP en-PK en-PH en-SG en-ZA en-TT en-UM en-VI
en-ZW en eo et-EE et ee-GH ee-TG ee fo-FO fo fil-PH fil fi fr-BJ fr-BF fr-BI fr-CM fr-CF fr-TD
fr-KM fr-CG fr-CD fr-CI fr-DJ fr-GQ fr-GA fr-GP fr-GN fr-MG fr-ML fr-MQ fr-MC fr-NE fr-RW
fr-RE fr-BL fr-MF fr-SN fr-TG fr ff-SN ff gl-ES gl lg-UG lg ka-GE ka de el-CY el-GR el gu-IN
gu guz-KE guz ha-Latn ha-Latn-GH ha-Latn-NE ha-Latn-NG ha haw-US haw he-IL he hi-IN hi hu-HU
hu is-IS is ig-NG ig id-ID id ga-IE ga it-IT it-CH it ja-JP ja kea-CV kea kab-DZ kab kl-GL kl
kln-KE kln kam-KE kam kn-IN kn kk-Cyrl kk-Cyrl-KZ kk km-KH km ki-KE ki rw-RW rw kok-IN kok
ko-KR ko khq-ML khq ses-ML ses lag-TZ lag lv-LV lv luo-KE luo luy-KE luy mk-MK mk jmc-TZ jmc
kde-TZ kde mg-MG mg ms-BN ms-MY ms ml-IN ml mt-MT mt gv-GB gv mr-IN mr mas-KE mas-TZ mas
mer-KE mer mfe-MU mfe naq-NA naq ne-IN ne-NP ne nd-ZW nd nb-NO nb nn-NO nn nyn-UG nyn or-IN or
om-ET om-KE om ps-AF ps fa-AF fa-IR fa pl-PL pl pt-BR pt-GW pt-MZ pt-PT pt pa-Arab pa-Arab-PK
pa-Guru pa-Guru-IN pa ro-MD ro-RO ro rm-CH rm rof-TZ rof ru-MD ru rwk-TZ rwk saq-KE saq sg-CF
sg seh-MZ seh sr-Cyrl sr-Cyrl-BA sr-Cyrl-ME sr-Cyrl-RS sr-Latn sr-Latn-BA sr-Latn-ME
sr-Latn-RS sr sn-ZW sn ii-CN ii si-LK si sk-SK sk sl-SI sl xog-UG xog so-DJ so-ET so-KE so-SO
so es sw-KE sw-TZ sw sv-FI sv-SE sv gsw-CH gsw shi-Latn shi-Latn-MA shi-Tfng shi-Tfng-MA shi
dav-KE dav ta-IN ta-LK ta te-IN te teo-KE teo-UG teo th-TH th bo-CN bo-IN bo ti-ER ti-ET ti
to-TO to tr-TR tr uk-UA uk ur-IN ur-PK ur uz-Arab uz-Arab-AF uz-Cyrl uz-Cyrl-UZ uz-Latn
uz-Latn-UZ uz vi-VN vi vun-TZ vun cy-GB cy yo-NG yo zu-ZA zu
`;

/** Every other known locale, by the name of its language. */
export function createOtherLocales(): OxLocaleEntry[] {
  // Names are asked for in English whatever the browser's language, to match those in
  // deployedLocales. The "standard" display keeps the same form too: "pt-BR" becomes "Portuguese
  // (Brazil)", where the default, "dialect", would give "Brazilian Portuguese". The wording comes
  // from the runtime's own language data, so it can differ slightly between browsers.
  const names = new Intl.DisplayNames(['en'], { type: 'language', languageDisplay: 'standard' });
  // The text starts and ends with a line break, so without the trim the split would yield an empty
  // first and last id, for which `names.of` throws a RangeError. "af-NA", for example, becomes an
  // entry named "Afrikaans (Namibia)". A well-formed id without a known name is shown as the id
  // itself. Each call builds a new array with new entries, so a caller can sort or change its
  // result without touching another's, unlike the shared deployedLocales.
  return otherLocaleIds
    .trim()
    .split(/\s+/)
    .map((localeId) => ({ localeId, localeName: names.of(localeId) ?? localeId }));
}
