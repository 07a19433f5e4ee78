/** The viewer's actions that decide on an approval. */
export const ApprovalActions = {
  Approve: 'Approve',
  RecallApproval: 'RecallApproval',
  Deny: 'Deny',
  RecallDenial: 'RecallDenial',
} as const;
