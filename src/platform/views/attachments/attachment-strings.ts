import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts for files that are dropped on a view, a tree or a card. */
export const attachmentStrings = {
  $id: 'ox.attachments',
  $source: 'Quarl',
  attachTo: 'Attach to {0}',
  attachmentsOf: 'Attachments - {0}',
  disabledTitle: 'Attachment Disabled',
  disabled: 'Attachment functionality is disabled in this application at the moment.',
};

OxLocalizationService.registerStrings(attachmentStrings);
