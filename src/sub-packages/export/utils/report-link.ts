import { exportUrl, type ReportChoice } from '@/components/report-export/export-url'

/** Customers and approvals tell their kinds of report by `value`, targets by the keys of an indicator. */
export interface ReportKind {
  name: string
  value?: number | string
  field?: string
  type?: number | string
  obj_id?: number | string
}

interface Report extends Omit<ReportChoice, 'kindIndex'> {
  kind?: ReportKind
  isTeam: boolean
}

const CUSTOMERS = 1

/** The link to the report, by the area that has opened the export page. */
export const reportLinks = new Map<string, (report: Report) => string>([
  [
    'client',
    ({ kind, departmentIds, period, isTeam }) =>
      exportUrl(
        Number(kind?.value) === CUSTOMERS
          ? '/manage/customer/mall/getExportList'
          : '/manage/contract/mall/getExportList',
        { department_id: departmentIds, time: period, data_type: isTeam ? 2 : 1 },
      ),
  ],
  [
    'clues',
    ({ departmentIds, period }) =>
      exportUrl('/manage/clue/export/list', { dept_ids: departmentIds, time_range: period }),
  ],
  [
    'approve',
    ({ kind, departmentIds, period }) =>
      exportUrl('/manage/approve/run/getExportList', {
        department_id: departmentIds,
        time: period,
        type: kind?.value ?? '',
      }),
  ],
  [
    'target',
    ({ kind, departmentIds, period }) =>
      exportUrl('/manage/target/stat/getExportList', {
        department_id: departmentIds,
        time: period,
        field: kind?.field ?? '',
        type: kind?.type ?? '',
        obj_id: kind?.obj_id ?? '',
      }),
  ],
])
