/** Texts of the home screen and of the ways to the main screens. */
export const homeTexts = {
  defaultCompany: 'Default Company',
  shortcuts: 'Shortcuts',
  homeInvitation: 'Find, capture and approve documents on your phone and tablet, too.',
  homeToEmployees: 'To all employees: your documents, tasks and approvals are in one place.',
};
