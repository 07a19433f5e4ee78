/** Kinds of authentication providers. */
export enum AuthProviderType {
  NTLMLDAP = 0,
  SAML = 1,
  ZIDP = 2,
}

/** Options of a request, sent as text in the options header. */
export enum SubmissionOptions {
  NotSet = '0',
  None = '1',
  OverrideErrors = '2',
  HighPriority = '4',
  NotifyVerbosely = '8',
}

/** Type names in the error record of a server answer, compared exactly. */
export enum ExceptionTypes {
  LoginRequiredException = 'Maravel.Framework.DataContracts.LoginRequiredException',
  OverridableException = 'Maravel.Framework.DataContracts.OverridableException',
}

/**
 * Service operations whose success after an override is announced as an event of the same name, unless
 * who has sent them waits for the answer. Payload: the request.
 */
export enum MenuActionServicePath {
  MenuActionDelete = 'MaravelV2/SearchResult.svc/rest/Delete',
  MenuActionAssignWorkflow = 'MaravelV2/Workflow.svc/rest/AssignWorkflow',
  MenuActionBatchAssignWorkflow = 'MaravelV2/Workflow.svc/rest/BatchAssignWorkflow',
}

/** Part of a service path that tells a plain server from a secure one. */
export enum RestPathMarker {
  Rest = '/rest/',
  RestSsl = '/restssl/',
}
