/** A choice with its display text. */
export interface PreferenceOption {
  key: string;
  value: string;
}

/**
 * What a workflow tab of preferences shows and changes; never sent as it is. No screen here uses it:
 * `client/preferences/tabs` describes the one of this client.
 */
export class WorkflowPreferenceModel {
  wFAssignmentOptions?: PreferenceOption[];
  wFNotificationOptions?: PreferenceOption[];
  wFSubmitOptions?: PreferenceOption[];
  performFollowingOptions?: PreferenceOption[];
  wfTabRefreshOptions?: PreferenceOption[];
  /** What follows after a workflow was assigned. */
  viewWFAssignment?: string;
  viewWFNotification?: string;
  /** The times of the digest belong to the open screen and are not stored. */
  wFNotificationFrequency?: { value: number };
  wFNotificationTime?: {
    timeInput: Date;
    steps: { hour: number; minute: number; second: number };
    format: string;
  };
  wFNotificationDate?: Date;
  /** "submitNone" or "submitNext". */
  viewWFSubmit?: string;
  /** Where to go after a step was submitted; unset when nothing follows. */
  viewWFNavigation?: string;
  wFAskBeforeSubmit?: boolean;
  viewWFTabRefresh?: string;
  wFDoNotAutoZoom?: boolean;
  notificationDisabler?: boolean;
  notificationDateDisabler?: boolean;
  navigationDisabler?: boolean;
  /** The stored submit preference, which joins the submit and the navigation choice. */
  submitVar?: string;
}
