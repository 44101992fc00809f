import type { Ask } from '@/flows/load'
import type { OwnRanking, RankingRow } from '@/store/records/tasks'

/** The three rankings, each with the codes of its present period and of the one before. */
export const rankings = [
  {
    name: '月榜单',
    word: '月',
    current: 5,
    previous: 6,
    currentTitle: '本月榜单王',
    previousTitle: '上月榜单王',
  },
  {
    name: '周榜单',
    word: '周',
    current: 3,
    previous: 4,
    currentTitle: '本周榜单王',
    previousTitle: '上周榜单王',
  },
  {
    name: '日榜单',
    word: '日',
    current: 1,
    previous: 2,
    currentTitle: '今日榜单王',
    previousTitle: '昨日榜单王',
  },
] as const

export type Ranking = (typeof rankings)[number]

/** The poster's address names a ranking by the code of its period before, though it shows the present one. */
export const rankingOfPoster = (type?: number): Ranking | undefined =>
  rankings.find(({ previous }) => previous === type)

export async function readRanking(
  ask: Ask,
  timeType: number,
): Promise<{ mine: OwnRanking; rows: RankingRow[] }> {
  const { user, list = [] } = await ask('getRankingList', { timeType })
  const mine = {
    id: user.id,
    name: user.name,
    img: user.picture_url ?? '',
    ranking: user.num,
    points: user.integral,
  }
  return { mine, rows: list }
}
