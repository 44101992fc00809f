/*
 * Serves the instructions of the calling company: new companies get the starter set, one read
 * returns both groups with their instructions, and saving goes through the shared simple-records
 * helper. A group is fixed by its type id, so the read makes one query per group and always
 * returns both.
 */
import type { InstructionGroup } from '../../src/store/records/tasks'
import { InstructionGroupName } from '../../src/utils/task-codes'
import { lacksRight, type Api } from '../frame/api'
import * as read from '../frame/read'
import { simpleRecords } from '../frame/simple-records'
import { addStarterInstructions, InstructionGroupId, instructions } from '../model/instructions'
import { leadsDepartment } from '../model/organisation'
import { setting, use } from './points/look-ups'

export default (api: Api): void => {
  api.onNewCompany(({ db, company }) => addStarterInstructions(db, company.id))

  api.get('/manage/command/instruction/getList', use, {}, (_, { db, company }): InstructionGroup[] =>
    (['system', 'custom'] as const).map(group => ({
      id: InstructionGroupId[group],
      name: InstructionGroupName[group],
      instruction_list: instructions(db)
        .list({ company_id: company.id, type: InstructionGroupId[group] })
        .map(({ id, name, type }) => ({ id, name, type })),
    })),
  )

  simpleRecords(api, {
    rows: instructions,
    title: '指令',
    needs: { view: use, change: use },
    calls: { save: '/manage/command/instruction/addOrUpdate' },
    extras: { type: read.oneOf(Object.values(InstructionGroupId)).or(InstructionGroupId.custom) },
    blank: (_, { type }) => ({ type }),
    // Those who may send instructions may also word them.
    check(_, { db, member, may }) {
      // The `use` right required above is not enough here. The member also needs the `setting`
      // right or must lead a department, and either one suffices.
      if (!may(setting) && !leadsDepartment(db, member)) throw lacksRight()
    },
  })
}
