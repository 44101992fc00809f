import { storeAtOnce } from '@/flows/pictures'
import type { StaffDetail, StaffToSave } from '@/store/records/account'

/** The whole record of a person; `id` is the empty text for a new one. */
export const staffToSave = (id: string, person: StaffDetail): StaffToSave => ({
  id,
  name: person.name,
  nickname: person.name,
  phone: person.phone,
  departmentIds: person.department_ids ?? [],
  position: person.position,
  jobAt: person.job_at,
  picture: person.picture,
  sex: person.sex || undefined,
  superiorUserIds: person.superior_user_ids ?? [],
  userRoleIds: (person.role ?? []).map(({ id }) => id),
})

export type StaffForm = Required<StaffDetail>

/** A person about whom nothing is known yet. */
export const blankStaff = (): StaffForm =>
  ({
    name: '',
    sex: 0,
    phone: '',
    position: '',
    job_at: '',
    picture: '',
    picture_url: '',
    department_ids: [] as number[],
    department_name: [] as string[],
    superior_user_ids: [] as number[],
    superior_name: [] as string[],
    role: [] as StaffForm['role'],
  }) as StaffForm

const PICTURE_FOLDER = 21

/** Stores a chosen picture; answers with what it changes in the person's record. */
export async function storePicture(path: string) {
  const { file_path, file_url } = await storeAtOnce(path, PICTURE_FOLDER)
  return { picture: file_path, picture_url: file_url }
}
