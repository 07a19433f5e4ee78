/**
 * The file of a workbook. For larger ones, the library starts workers of its own, and waits for ever when
 * the content security policy blocks them: then there is an error with the given text.
 */
export async function workbookFile(
  workbook: { toBlob(): Promise<Blob> },
  blockedText: string,
): Promise<Blob> {
  const end = new AbortController();
  const blocked = new Promise<never>((_, reject) => {
    const check = ({ effectiveDirective }: SecurityPolicyViolationEvent) => {
      if (effectiveDirective === 'worker-src') {
        reject(new Error(blockedText));
      }
    };
    addEventListener('securitypolicyviolation', check, { signal: end.signal });
  });
  try {
    return await Promise.race([workbook.toBlob(), blocked]);
  } finally {
    end.abort();
  }
}
