import { customLists } from '../company/fields.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';

function getCustomList({ query }: Call) {
  const list = customLists.find(({ Name }) => Name === query['name']);
  if (!list) throw new ServerError(`There is no list named "${query['name']}".`);
  return { ...list, ReadOnly: true };
}

export const administrationService: Service = {
  GetCustomList: { run: getCustomList },
};
