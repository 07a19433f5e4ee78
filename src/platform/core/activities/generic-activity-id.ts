/**
 * The activities of the platform's components. Each is performed and handled through the generic
 * activity service, with the id as its name and the phase `onActivity`.
 */
export const OxGenericActivityId = {
  oxOnFileDrop: 'oxOnFileDrop',
  onOxTreeEvent: 'onOxTreeEvent',
  GetPageNames: 'GetPageNames',
  ShowSlidingPanel: 'ShowSlidingPanel',
  StartUIThread: 'StartUIThread',
  EndUIThread: 'EndUIThread',
  MultiLevelMenuAction: 'MultiLevelMenuAction',
  LinkComboItemClick: 'LinkComboItemClick',
  SaveSplitterSize: 'SaveSplitterSize',
  GetSplitterSize: 'GetSplitterSize',
  SetTreeExpandedState: 'SetTreeExpandedState',
  GetTreeExpandedState: 'GetTreeExpandedState',
  PanelCardStateChange: 'PanelCardStateChange',
  // Handlers know this one by its older name.
  GetGridMaxPreload: 'GetGridMaxSelectAll',
  ShowSlidingMessagePanel: 'ShowSlidingMessagePanel',
  HandleMessage: 'HandleMessage',
  SetModelProperties: 'SetModelProperties',
  GridColumnPersonalizationChange: 'GridColumnPersonalizationChange',
  ClearUserLockUIPreference: 'ClearUserLockUIPreference',
  GetAlternativeUrl: 'GetAlternativeUrl',
  BeforeWindowPaste: 'BeforeWindowPaste',
  AfterWindowPaste: 'AfterWindowPaste',
  GetVersionRecords: 'GetVersionRecords',
  GetGridColumnCaptions: 'GetGridColumnCaptions',
  CloseGridEditors: 'CloseGridEditors',
  NotificationsFetched: 'NotificationsFetched',
  NotificationsViewed: 'NotificationsViewed',
} as const;
