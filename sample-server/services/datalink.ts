/*
 * Finds queries by id and runs them against tables of rows that are stored under the query's name.
 */
import { dataLinkQueries, queryRows } from '../company/connections.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';

function getQuery(id: unknown) {
  const query = dataLinkQueries.find(({ Id }) => Id === id);
  if (!query) throw new ServerError(`There is no query with the id ${id}.`);
  return query;
}

/** The rows that hold what was typed. They travel column by column. */
function executeQuery({ request }: Call) {
  const { Name } = getQuery(request.queryId);
  const parameters: { Key: string; Value: unknown }[] = request.parameterValues ?? [];
  // Without this parameter the text is empty, which every cell includes, so all rows are returned.
  const lookup = String(parameters.find(({ Key }) => Key === '@LOOKUP')?.Value ?? '').toLowerCase();
  const rows = queryRows[Name]!.filter((row) =>
    Object.values(row).some((cell) => String(cell).toLowerCase().includes(lookup)),
  );
  // Names come from the first row of the whole table, so a search without matches still lists its
  // columns. The table needs at least one row.
  const names = Object.keys(queryRows[Name]![0]!);
  return { Columns: names.map((name) => ({ Key: name, Value: rows.map((row) => row[name]) })) };
}

/** What other systems offer for the fields of documents. */
export const datalinkService: Service = {
  GetDataLinkQuery: { run: ({ request }) => getQuery(request) },
  ExecuteQuery: { run: executeQuery },
};
