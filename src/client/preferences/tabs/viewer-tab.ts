/*
 * Builds the viewer tab, including the groups for reading barcodes and text from images. What can
 * be chosen there depends partly on the server's recognition options, which may arrive after the
 * tab was first built. The tab therefore works without them, with shorter lists, and the component
 * builds it again once they are here. Rows that matter to certain barcode read modes look at the
 * form to decide whether they are shown. Two ids are exported so that the component can find the
 * tab and the language row.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import type { Sent } from '@client/data/records/record';
import type { RecognitionOptions } from '@client/data/records/session-records';
import { appStrings, appText } from '@client/strings/app-strings';
import type { PreferenceForm } from '../preference-form';
import type { PreferenceLists } from '../preference-lists';
import { choicesOf } from '../preference-table';
import type { PreferenceChoice, PreferenceGroup, PreferenceTab } from '../preference-table';

/**
 * The component looks for this id to replace just this tab when the recognition options arrive.
 */
export const viewerTabId = 'viewer';
/**
 * The component uses this id to put the server's language into the row, unless the user has
 * changed it.
 */
export const ocrLanguageId = 'usrpref-ocrLanguage';
/**
 * Shared by the row for the read mode and the rows that appear only in certain modes; they look
 * the mode up in the form under this id.
 */
const readModeId = 'usrpref-readModes';
/** The numbers under which the server knows the read modes with settings of their own. */
const banded = 2;
/**
 * Two rows depend on this mode, the radius and the step amount, while the banded mode has one, the
 * band height.
 */
const spiral = 3;

/** @param options what the server can read from images, once it has told */
export function createViewerTab(
  lists: PreferenceLists,
  options?: Sent<RecognitionOptions>,
): PreferenceTab {
  return {
    id: viewerTabId,
    title: appStrings.viewer,
    groups: [
      {
        label: appStrings.annotationEditMode,
        info: appStrings.annotationEditModeDesc,
        rows: [
          {
            id: 'usrpref-annotationEditMode',
            control: 'radio',
            preference: userPreferences.annotationEditMode,
            choices: choicesOf(
              ['exitEditMode', 'exitEditMode'],
              ['remainInEditMode', 'remainInEditMode'],
            ),
          },
        ],
      },
      {
        label: appStrings.viewAuditInfo,
        info: appStrings.viewAuditInfoDesc,
        rows: [
          {
            id: 'usrpref-viewAuditInfo',
            control: 'radio',
            preference: userPreferences.auditInfo,
            choices: choicesOf(
              ['alwaysHide', 'alwaysHide'],
              ['alwaysShow', 'alwaysShow'],
              ['inherit', 'inherit'],
            ),
          },
        ],
      },
      {
        label: appStrings.documentzoomlevel,
        rows: [
          {
            id: 'usrpref-zoomLevels',
            control: 'combo',
            label: appStrings.zoom,
            preference: userPreferences.zoomLevel,
            choices: choicesOf(['width', 'fitWidth'], ['height', 'fitHeight'], ['window', 'fit']),
          },
        ],
      },
      {
        label: appStrings.mouseWheelBehavior,
        rows: [
          {
            id: 'usrpref-mouseWheelBehavior',
            control: 'radio',
            preference: userPreferences.mouseWheelBehavior,
            choices: choicesOf(['zoom', 'zoom'], ['scroll', 'scroll']),
          },
        ],
      },
      createBarcodeGroup(options),
      createOcrGroup(lists, options),
      {
        label: appStrings.relatedDocumentAlignmentOption,
        rows: [
          {
            id: 'usrpref-relatedDocumentsAlignmentOption',
            control: 'radio',
            preference: userPreferences.relatedDocumentAlignment,
            choices: choicesOf(['left', 'left'], ['center', 'center'], ['right', 'right']),
          },
        ],
      },
      {
        label: appStrings.stickyHeaderPosition,
        rows: [
          {
            id: 'usrpref-stickyHeaderPos',
            control: 'radio',
            preference: userPreferences.stickyHeaderPosition,
            choices: choicesOf(['1', 'top'], ['2', 'bottom'], ['0', 'off']),
          },
        ],
      },
      {
        label: appStrings.thumbnails,
        rows: [
          {
            id: 'usrpref-thumbnails',
            control: 'radio',
            preference: userPreferences.thumbnails,
            choices: choicesOf(
              ['thumbnailleft', 'left'],
              ['thumbnailright', 'right'],
              ['thumbnailoff', 'off'],
            ),
          },
        ],
      },
      {
        label: appStrings.burstAndDeleteWithoutConfirmation,
        rows: [
          {
            id: 'usrpref-burstAndDeleteWithoutConfirmation',
            control: 'check',
            label: appStrings.burstAndDeleteWithoutConfirmationMessage,
            preference: userPreferences.burstAndDeleteWithoutConfirmation,
          },
        ],
      },
      {
        label: appStrings.lineItemsLimit,
        rows: [
          {
            id: 'usrpref-lineItemsLimit',
            control: 'number',
            preference: userPreferences.lineItemsLimit,
            initial: null,
          },
        ],
      },
    ],
  };
}

/**
 * Makes the barcode rows. Without options the types offer just the entry for all of them, and the
 * enhancements and read modes offer nothing; the three number rows stay defined either way and are
 * hidden by their conditions.
 */
function createBarcodeGroup(options?: Sent<RecognitionOptions>): PreferenceGroup {
  // Takes a mode and gives back a condition on the form, so that the rows can follow the read mode
  // as it is changed and not just as it was stored. In mode 2 the band height is shown, in mode 3
  // the radius and the step amount, and in another mode none of the three. The comparison is
  // strict: a mode held as the text '2' would not match.
  const isReadingAs = (mode: number) => (form: PreferenceForm) => form.get(readModeId) === mode;
  // The choices come about in two ways. Barcode types are labelled with their own names, so all
  // that the server lists appear. Enhancements and read modes are labelled by texts looked up
  // under a prefix and a name or key, such as brm_2 for the key 2, and those without a text drop
  // out. For read modes the key finds the text, but the entry's Value becomes the choice's value,
  // and that is what the mode conditions compare.
  return {
    label: appStrings.recognitionPreferences,
    rows: [
      {
        id: 'usrpref-barcodeTypes',
        control: 'combo',
        label: appStrings.barcodeType,
        preference: userPreferences.barcodeType,
        choices: [
          { value: '*', label: appStrings.all },
          ...(options?.BarcodeType ?? []).map((name) => ({ value: name, label: String(name) })),
        ],
      },
      {
        id: 'usrpref-enhancementOption',
        control: 'combo',
        label: appStrings.enhancementOption,
        preference: userPreferences.enhancementOption,
        choices: (options?.Enhancement ?? []).flatMap((name) => namedChoice(`eo_${name}`, name)),
      },
      {
        id: readModeId,
        control: 'combo',
        label: appStrings.barcodeReadMode,
        preference: userPreferences.readMode,
        choices: (options?.ReadMode ?? []).flatMap(({ Key, Value }) =>
          namedChoice(`brm_${Key}`, Value),
        ),
      },
      {
        id: 'usrpref-bandHeight',
        control: 'number',
        label: appStrings.barcodeBandHeight,
        preference: userPreferences.band,
        initial: null,
        isShown: isReadingAs(banded),
      },
      {
        id: 'usrpref-maximumRadius',
        control: 'number',
        label: appStrings.barcodeSpiralRadius,
        preference: userPreferences.spiralRadius,
        initial: null,
        isShown: isReadingAs(spiral),
      },
      {
        id: 'usrpref-spiralStepAmount',
        control: 'number',
        label: appStrings.barcodeSpiralStepAmt,
        preference: userPreferences.spiralStepAmount,
        initial: null,
        isShown: isReadingAs(spiral),
      },
    ],
  };
}

/**
 * Makes the rows for reading text. The languages come from the shared lists and are there without
 * the options; modules and character filters come from the options and are empty until then.
 */
function createOcrGroup(
  lists: PreferenceLists,
  options?: Sent<RecognitionOptions>,
): PreferenceGroup {
  // The language row carries the exported id because its value can be replaced from outside this
  // tab: the component puts the server's language there after the form has been loaded and again
  // when the options arrive.
  return {
    label: appStrings.ocrRecognitionPreferences,
    rows: [
      {
        id: ocrLanguageId,
        control: 'combo',
        label: appStrings.ocrLanguage,
        preference: userPreferences.ocrLanguageCode,
        choices: lists.languages,
      },
      {
        id: 'usrpref-recognitionModule',
        control: 'combo',
        label: appStrings.ocrModule,
        preference: userPreferences.ocrModule,
        choices: toChoices(options?.OcrModules),
      },
      {
        id: 'usrpref-ocrCharFilter',
        control: 'combo',
        label: appStrings.ocrCharFilter,
        preference: userPreferences.ocrCharacterFilter,
        choices: toChoices(options?.OcrCharFilters),
      },
      {
        id: 'usrpref-ocrIncreaseMaxSize',
        control: 'check',
        label: appStrings.ocrLargeText,
        preference: userPreferences.ocrIncreaseMaxSize,
      },
      {
        id: 'usrpref-ocrLegacyMode',
        control: 'check',
        label: appStrings.ocrLegacyMode,
        preference: userPreferences.ocrLegacyMode,
      },
    ],
  };
}

/** The value under the text with the key; what has no text isn't offered. */
function namedChoice(key: string, value: unknown): PreferenceChoice[] {
  // The text is looked up when the choices are built, so a new enhancement or read mode on the
  // server needs a text under its key before users can choose it.
  const label = appText(key);
  // The answer is a list of one or none, which lets flatMap at the callers add the choice or drop
  // it in a single step.
  return label ? [{ value, label }] : [];
}

/** Choices from a list whose entries write their members small. */
function toChoices(entries: readonly object[] = []): PreferenceChoice[] {
  // The declared type says only that the entries are objects, hence the cast to the small member
  // names; the read modes above have Key and Value instead. The number becomes the stored value
  // and the text the label: { key: 4, value: 'A' } gives { value: 4, label: 'A' }. A missing list
  // counts as empty through the default of the parameter.
  return (entries as { key: number; value: string }[]).map(({ key, value }) => ({
    value: key,
    label: value,
  }));
}
