/*
 * Answers questions about content types from the list that contentTypesFor gives for the signed-in
 * user.
 */
import { contentTypesFor } from '../company/content-types.ts';
import { slim } from '../company/permissions.ts';
import type { Service } from '../operation.ts';

export const contentTypeService: Service = {
  GetContentTypes: { run: ({ user }) => contentTypesFor(user.record) },
  GetContentTypesSlim: { run: ({ user }) => contentTypesFor(user.record).map(slim) },
  GetContentTypeById: {
    // The request is the bare id. One that isn't in this user's list gives null, not an error.
    run: ({ user, request }) =>
      contentTypesFor(user.record).find((type) => type.Id === request) ?? null,
  },
};
