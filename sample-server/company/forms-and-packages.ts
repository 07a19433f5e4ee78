/*
 * Sets up the form templates, the set of forms for new employees, the package types with their
 * slots and the submission type. Each is expanded from short plans when the module loads, with ids
 * numbered by position. Names of workflows, content types and the security class are turned into
 * ids by byName, so they have to match the lists in the other modules.
 */
import { contentTypes } from './content-types.ts';
import { emptyId, idOf } from './ids.ts';
import { permission } from './permissions.ts';
import { byName, securityClasses } from './places.ts';
import { workflows } from './workflows.ts';

const personnel = byName(securityClasses, 'Personnel').Id;

const forms = ['Holiday Request', 'Change of Address', 'Travel Expenses'];

/**
 * The position gives the id, so a new form belongs at the end if the others are to keep theirs.
 */
export const formTemplates = forms.map((name, index) => ({
  FormTemplateId: idOf('formTemplate', index + 1),
  Name: name,
  Description: `${name}, to be filled in by the employee`,
  Category: 'Personnel',
  ThumbnailId: emptyId,
  EffectivePermissions: permission.full,
  EffectiveContentTypePermissions: permission.full,
  Properties: null,
}));

/**
 * Leaves out the first form, Holiday Request. The slots are counted after that cut, so Change of
 * Address has Sequence 1 and Travel Expenses 2.
 */
export const formSetTemplatePackages = [
  {
    FormSetTemplate: {
      Id: idOf('formSet', 1),
      Name: 'First Day',
      Description: 'What a new employee fills in',
      SecurityClassId: personnel,
      EffectivePermissions: permission.full,
    },
    FormSetTemplateSlots: formTemplates.slice(1).map((form, index) => ({
      Id: idOf('formSetSlot', index + 1),
      FormSetTemplateId: idOf('formSet', 1),
      FormTemplateId: form.FormTemplateId,
      Sequence: index + 1,
      Condition: null,
      ProcessCondition: null,
    })),
  },
];

/**
 * The const assertion keeps each slot a pair of slot name and content type name, which can then be
 * taken apart without undefined.
 */
const packagePlans = [
  {
    name: 'Employee File',
    category: 'Personnel',
    workflow: 'New Employee',
    slots: [
      ['Employment contract', 'Contract'],
      ['Personal details', 'Personnel Form'],
    ],
  },
  {
    name: 'Purchase',
    category: 'Purchasing',
    workflow: 'Second Opinion',
    slots: [
      ['Invoice', 'Invoice'],
      ['Delivery note', 'Delivery Note'],
    ],
  },
  {
    name: 'Tender',
    category: 'Purchasing',
    workflow: 'Second Opinion',
    slots: [['Offer', 'Quotation']],
  },
] as const;

export const packageTypes = packagePlans.map((plan, index) => {
  // Shared by the type and its slots, which point back to it. Slots are numbered in tens:
  // Purchase, the second type, has 20 and 21, so there is room for ten in each.
  const id = idOf('packageType', index + 1);
  return {
    PackageType: {
      Id: id,
      Name: plan.name,
      SecurityClassId: personnel,
      Description: null,
      Category: plan.category,
      Allowed: null,
      DefaultWorkflowId: byName(workflows, plan.workflow).Id,
      DefaultSecurityClassId: personnel,
      ProcessingTime: 14,
      ApprovalsRequired: 1,
      DisplayMask: null,
      EffectivePermissions: permission.full,
      HideUnnecessaryPanels: false,
      Permissions: permission.full,
    },
    Slots: plan.slots.map(([name, contentType], slotIndex) => ({
      Id: idOf('packageSlot', (index + 1) * 10 + slotIndex),
      PackageTypeId: id,
      Name: name,
      RequiredContentTypeId: byName(contentTypes, contentType).Id,
      RequiredWorkflowId: emptyId,
      DefaultFormId: emptyId,
      DefaultDocumentId: emptyId,
      DefaultDocumentTitle: null,
      Sequence: slotIndex + 1,
      Min: 1,
      Max: 1,
      ProcessingTime: 7,
      Requirements: null,
    })),
    DefaultCustomFields: [],
  };
});

/**
 * The slot names are plain text that repeats those of the Purchase plan, so renaming a slot there
 * means renaming it here too.
 */
export const submissionTypes = [
  {
    Id: idOf('submissionType', 1),
    Name: 'Tax adviser',
    Description: 'What the tax adviser gets each month',
    SlotNames: ['Invoice', 'Delivery note'],
  },
];
