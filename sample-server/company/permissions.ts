/** What a user may do with one thing, as flags. */
export const permission = {
  view: 1,
  modify: 2,
  delete: 4,
  approve: 512,
  full: 2147483647,
};

/** A name with what the user may do: the short form of most things in the server's lists. */
export interface Named {
  Id: string;
  Name: string;
  EffectivePermissions: number;
  Permissions: number;
}

export function named(id: string, name: string, permissions = permission.full): Named {
  return { Id: id, Name: name, EffectivePermissions: permissions, Permissions: permissions };
}

/** The short form of anything that has more fields. */
export function slim({ Id, Name, EffectivePermissions, Permissions }: Named): Named {
  return { Id, Name, EffectivePermissions, Permissions };
}
