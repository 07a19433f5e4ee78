/*
 * Holds the conversation view's default texts and registers them for localisation as the module
 * loads.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const conversationStrings = {
  $id: 'ox.conversation',
  $source: 'Quarl',
  conversation: 'Conversation',
  message: 'Write a message...',
  send: 'Send',
  typing: 'An answer is being written',
};

OxLocalizationService.registerStrings(conversationStrings);
