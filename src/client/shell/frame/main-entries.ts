import type { LayoutTabs } from '@client/data/constants/user-preferences';
import type { AppStringKey } from '@client/strings/app-strings';

/** A way to one of the main screens, in the menu, the footer or on the home screen. */
export interface MainEntry {
  id: string;
  address: string;
  /** CSS classes. */
  icon: string;
  text: AppStringKey;
  /** The layout's name for it; entries without one are never hidden. */
  hiddenBy?: keyof LayoutTabs;
}

/** What the user's preference and rights leave of the main screens. */
export interface MainLayout {
  /** The stored layout, if there is one. */
  tabs?: Partial<LayoutTabs>;
  canCapture: boolean;
}

const menuIcon = 'mdi mdi-cube-outline mdi-18px';

export const menuEntries: readonly MainEntry[] = [
  { id: 'search', address: '/retrieve', icon: menuIcon, text: 'search', hiddenBy: 'search' },
  { id: 'View', address: '/viewer', icon: menuIcon, text: 'resultActionsView', hiddenBy: 'view' },
  { id: 'capture', address: '/capture', icon: menuIcon, text: 'capture', hiddenBy: 'capture' },
  { id: 'workflow', address: '/workflow', icon: menuIcon, text: 'workflow', hiddenBy: 'workflow' },
  {
    id: 'approvalRequests',
    address: '/approvalRequests',
    icon: menuIcon,
    text: 'approvals',
    hiddenBy: 'approvalRequests',
  },
];

export const footerEntries: readonly MainEntry[] = [
  {
    id: 'footer-home',
    address: '/home',
    icon: 'mdi mdi-24px mdi-home',
    text: 'home',
    hiddenBy: 'home',
  },
  {
    id: 'footer-capture',
    address: '/capture',
    icon: 'mdi mdi-24px mdi-camera',
    text: 'capture',
    hiddenBy: 'capture',
  },
  {
    id: 'footer-retrieve',
    address: '/retrieve',
    icon: 'mdi mdi-24px mdi-magnify',
    text: 'search',
    hiddenBy: 'search',
  },
  {
    id: 'footer-viewer',
    address: '/viewer',
    icon: 'mdi mdi-24px mdi-eye',
    text: 'resultActionsView',
  },
  {
    id: 'footer-approvalRequests',
    address: '/approvalRequests',
    icon: 'mdi mdi-24px mdi-thumb-up',
    text: 'approvals',
    hiddenBy: 'approvalRequests',
  },
  {
    id: 'footer-workflow',
    address: '/workflow',
    icon: 'mdi mdi-24px mdi-inbox',
    text: 'workflow',
    hiddenBy: 'workflow',
  },
];

export const homeEntries: readonly MainEntry[] = [
  {
    id: 'search',
    address: '/retrieve',
    icon: 'mdi mdi-36px mdi-magnify',
    text: 'search',
    hiddenBy: 'search',
  },
  { id: 'viewer', address: '/viewer', icon: 'mdi mdi-36px mdi-eye', text: 'resultActionsView' },
  {
    id: 'capture',
    address: '/capture',
    icon: 'mdi mdi-36px mdi-camera',
    text: 'capture',
    hiddenBy: 'capture',
  },
  {
    id: 'workflow',
    address: '/workflow',
    icon: 'mdi mdi-36px mdi-inbox',
    text: 'workflow',
    hiddenBy: 'workflow',
  },
  {
    id: 'approvalRequests',
    address: '/approvalRequests',
    icon: 'mdi mdi-36px mdi-thumb-up',
    text: 'approvals',
  },
];

/** The entries that the layout and the user's rights leave. */
export function shownEntries(
  entries: readonly MainEntry[],
  { tabs, canCapture }: MainLayout,
): MainEntry[] {
  return entries.filter(
    ({ hiddenBy }) =>
      !hiddenBy || (tabs?.[hiddenBy] !== 'hide' && (hiddenBy !== 'capture' || canCapture)),
  );
}
