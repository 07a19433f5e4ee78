import { packageTypes } from './forms-and-packages.ts';
import { idOf } from './ids.ts';
import { employees, suppliers } from './partners.ts';
import { userId } from './people.ts';

export type StoredPackage = ReturnType<typeof createPackage>;

// What each type of package is made for, in the order of the types.
const subjects = [employees, suppliers.map((supplier) => supplier.name)];

function createPackage(typeIndex: number, subject: string, n: number, now: Date) {
  const { PackageType } = packageTypes[typeIndex]!;
  const created = new Date(now.getTime() - n * 11 * 86_400_000);
  const author = userId('Marie Dubois');
  return {
    Id: idOf('package', n),
    PackageTypeId: PackageType.Id,
    Title: `${PackageType.Name}, ${subject}`,
    Keywords: subject,
    SecurityClassId: PackageType.SecurityClassId,
    CreatedOn: created,
    ModifiedOn: created,
    CreatedBy: author,
    ModifiedBy: author,
  };
}

/** Documents that belong together, such as the papers of an employee. */
export function createPackages(now: Date) {
  let count = 0;
  return subjects.flatMap((names, typeIndex) =>
    names.map((name) => createPackage(typeIndex, name, ++count, now)),
  );
}
