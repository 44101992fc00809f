/** The stamp of a decided request: 2 has passed, 3 was refused. */
export const requestStamp = (auditStatus?: number) =>
  (({ 2: 'pass', 3: 'reject' }) as const)[Number(auditStatus)] ?? ''

/** The stamp of a link: 1 has passed, 2 was refused. */
export const linkStamp = (isPass?: number) => (({ 1: 'pass', 2: 'reject' }) as const)[Number(isPass)] ?? ''
