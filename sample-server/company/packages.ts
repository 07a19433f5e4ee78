import type { Approval } from './approvals.ts';
import { packageTypes } from './forms-and-packages.ts';
import { idOf } from './ids.ts';
import { employees, newSupplier, suppliers } from './partners.ts';
import { userId } from './people.ts';

export type StoredPackage = ReturnType<typeof createPackage>;

// What each type of package is made for, in the order of the types.
const subjects = [employees, suppliers.map((supplier) => supplier.name), [newSupplier]];

interface Plan {
  n: number;
  subject: string;
  type: (typeof packageTypes)[number];
}

// The order fixes the ids.
const plans: Plan[] = subjects
  .flatMap((names, index) => names.map((subject) => ({ subject, type: packageTypes[index]! })))
  .map((plan, index) => ({ ...plan, n: index + 1 }));

function titleOf({ subject, type }: Plan): string {
  return `${type.PackageType.Name}, ${subject}`;
}

function createPackage(plan: Plan, now: Date) {
  const { n, subject } = plan;
  const { PackageType } = plan.type;
  const created = new Date(now.getTime() - n * 11 * 86_400_000);
  const author = userId('Marie Dubois');
  return {
    Id: idOf('package', n),
    PackageTypeId: PackageType.Id,
    Title: titleOf(plan),
    Keywords: subject,
    SecurityClassId: PackageType.SecurityClassId,
    CreatedOn: created,
    ModifiedOn: created,
    CreatedBy: author,
    ModifiedBy: author,
    ApprovalSetId: idOf('approvalSet', 1_000_000 + n),
    ApprovalsRequired: 0,
    Approvals: [] as Approval[],
  };
}

/** Documents that belong together, such as the papers of an employee. */
export function createPackages(now: Date) {
  return plans.map((plan) => createPackage(plan, now));
}

/** The packages that hold a document: those with a slot for its type that are made for its subject. */
export function createPackageLinks(contentTypeId: string, subjects: readonly unknown[]) {
  return plans
    .filter(({ subject }) => subjects.includes(subject))
    .flatMap((plan) =>
      plan.type.Slots.filter((slot) => slot.RequiredContentTypeId === contentTypeId).map(
        ({ Name }) => ({
          PackageId: idOf('package', plan.n),
          PackageTitle: titleOf(plan),
          PackageTypeId: plan.type.PackageType.Id,
          PackageTypeName: plan.type.PackageType.Name,
          SlotName: Name,
        }),
      ),
    );
}
