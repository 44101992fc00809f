export const targetViews = [
  { title: '个人目标管理', auth: 'person', url: '/sub-packages/target/pages/target/my-target' },
  { title: '团队目标管理', auth: 'team', url: '/sub-packages/target/pages/target/team-target' },
]

/** Whose changes or achievements are listed. */
export const DataType = { own: 1, team: 2 } as const
