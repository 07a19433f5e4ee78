/*
 * Builds the workflow tab, in which some rows depend on the answers of others. The rows for
 * digests are disabled unless notifications are sent as a digest. The question about submitting
 * and the one about what follows share one stored value, kept in step by a change handler. Rows
 * find each other through the form by the ids at the top, so the conditions follow what the user
 * has chosen and not yet saved. Several rows carry a company default that applies to the company's
 * preferences.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import type { SubmitOption } from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';
import type { PreferenceForm } from '../preference-form';
import { choicesOf } from '../preference-table';
import type { PreferenceGroup, PreferenceTab } from '../preference-table';

/**
 * The digest rows ask the form for the value under this id.
 */
const notificationId = 'usrpref-viewWFNotification';
/**
 * The first submit question, which holds just the part of the stored value before the colon.
 */
const submitId = 'usrpref-viewWFSubmit';
/**
 * The second submit question, which holds the whole value; the first one writes to it when it
 * changes.
 */
const navigationId = 'usrpref-viewWFNavigation';

/** The company's defaults begin with values of their own here, whatever was stored for them. */
export function createWorkflowTab(): PreferenceTab {
  // The submit helper gives a list of three groups, hence the spread, while the notification
  // helper gives a single one. The order here is the order in the tab.
  return {
    id: 'workflow',
    title: appStrings.workflow,
    groups: [
      {
        label: appStrings.wfAddAction,
        rows: [
          {
            id: 'usrpref-wFAssignmentOptions',
            control: 'radio',
            preference: userPreferences.workflowAddAction,
            companyDefault: 'addActNone',
            choices: choicesOf(
              ['addActViewItems', 'viewItems'],
              ['addActViewQueue', 'viewWfQueue'],
              ['addActNone', 'none'],
            ),
          },
        ],
      },
      createNotificationGroup(),
      ...createSubmitGroups(),
      {
        label: appStrings.workflowTabRefreshOption,
        rows: [
          {
            id: 'usrpref-viewWFTabRefresh',
            control: 'radio',
            preference: userPreferences.workflowTabRefresh,
            companyDefault: 'None',
            choices: choicesOf(
              ['None', 'workflowTabRefreshOptionNone'],
              ['Refresh', 'workflowPackagesTabRefreshOptionRefresh'],
            ),
          },
        ],
      },
      {
        label: appStrings.wfDoNotAutoZoomRegion,
        info: appStrings.wfDoNotAutoZoomRegionDesc,
        rows: [
          {
            id: 'usrpref-wFDoNotAutoZoom',
            control: 'check',
            label: appStrings.wfDoNotAutoZoomRegionLabel,
            preference: userPreferences.workflowDoNotAutoZoomRegion,
            initial: false,
            companyDefault: false,
          },
        ],
      },
    ],
  };
}

/** When digests are sent is for the server to know: the last three rows are never stored. */
function createNotificationGroup(): PreferenceGroup {
  // One moment serves the date row and the time row, so the two can't fall on different sides of
  // midnight. It is taken when the tab is built and doesn't move on while the screen is open.
  const now = new Date();
  // Shared by the three digest rows. They are usable with 'MailDigest' and disabled with
  // 'MailNormally', 'MailSuppressed' or no value.
  const isDisabled = (form: PreferenceForm) => form.get(notificationId) !== 'MailDigest';
  // The last three rows name no preference, which is what sets them apart from rows with a stored
  // value.
  return {
    label: appStrings.wf_NotificationFlags,
    rows: [
      {
        id: notificationId,
        control: 'radio',
        preference: userPreferences.workflowNotification,
        companyDefault: 'MailNormally',
        choices: choicesOf(
          ['MailNormally', 'mailNormally'],
          ['MailSuppressed', 'mailSuppressed'],
          ['MailDigest', 'mailFull'],
        ),
      },
      {
        id: 'usrpref-wFNotificationFrequency',
        control: 'number',
        label: appStrings.every,
        unit: appStrings.Days,
        initial: 1,
        isDisabled,
      },
      {
        id: 'usrpref-wFNotificationDate',
        control: 'date',
        label: appStrings.starting,
        initial: now,
        isDisabled,
      },
      {
        id: 'usrpref-wFNotificationTime',
        control: 'time',
        label: appStrings.time,
        initial: now,
        isDisabled,
      },
    ],
  };
}

/** Two questions whose answers are stored as one; the second one holds it whole. */
function createSubmitGroups(): PreferenceGroup[] {
  // Both questions refer to this same preference, so their rows have to agree whenever one of them
  // changes.
  const preference = userPreferences.workflowSubmit;
  // Choosing to submit next fills the second question with 'submitNext:Referred', because
  // 'submitNext' alone is none of its choices. Choosing not to sets it to 'submitNone', which
  // matches none of its buttons and so leaves them all unchosen. An earlier answer such as
  // 'submitNext:Retrieve' isn't brought back when the user returns to submitting next; it starts
  // at Referred again.
  return [
    {
      label: appStrings.subOpt,
      rows: [
        {
          id: submitId,
          control: 'radio',
          preference,
          choices: choicesOf(['submitNone', 'submitNone'], ['submitNext', 'submitNext']),
          // Cuts off what follows the colon: 'submitNext:Workflow' gives 'submitNext', and
          // 'submitNone', having no colon, stays whole. Without the cut no button of this row
          // would match a stored value with a colon.
          read: (option: SubmitOption) => option.split(':')[0],
          onChange: (form) =>
            form.set(
              navigationId,
              form.get(submitId) === 'submitNext' ? 'submitNext:Referred' : 'submitNone',
            ),
        },
      ],
    },
    {
      label: appStrings.submitNextNoMoreItems,
      rows: [
        {
          id: navigationId,
          control: 'radio',
          preference,
          choices: choicesOf(
            ['submitNext:Referred', 'submitNextReferred'],
            ['submitNext:Retrieve', 'submitNextRetrieve'],
            ['submitNext:Workflow', 'submitNextWorkflow'],
          ),
          // The second question makes sense only after submitting next, so it is disabled for any
          // other answer to the first.
          isDisabled: (form) => form.get(submitId) !== 'submitNext',
        },
      ],
    },
    {
      rows: [
        {
          id: 'usrpref-wFAskBeforeSubmit',
          control: 'check',
          label: appStrings.askBeforeSubmitWF,
          preference: userPreferences.checkAssigneeBeforeSubmit,
          initial: false,
          companyDefault: true,
        },
      ],
    },
  ];
}
