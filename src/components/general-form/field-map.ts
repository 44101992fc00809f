import { reactive, shallowReactive } from 'vue'
import { useLoad } from '@/flows/load'
import { usePictures } from '@/flows/pictures'
import type { CommunityRecord } from '@/store/records/clues'
import type { Named } from '@/store/records/common'
import type { FieldGroup, FormField } from '@/store/records/fields'
import { SystemTagType } from '@/utils/clue-codes'
import { communityValue, copyOfGroups, fieldsOf } from './field'

/** The scope in which forms ask for tags. */
export const FOR_FORMS = 3

type Shown = Pick<FormField, 'value' | 'ext_val'>

const useTags = (type: number) =>
  useLoad(async ask => {
    const tags = await ask('getSystemTagList', { type, listType: FOR_FORMS })
    return (tags ?? []).map(({ id, name }) => ({ value: id, ext_val: name }))
  })

/** The fields that the server lays out for a form, and what is saved of them. `dynamic-fields.vue` shows them. */
export function useFieldMap() {
  const values: Record<string, unknown> = {}
  const entered = new Map<string, Shown>()
  /** Of the fields whose pictures the user has changed. */
  const pictures = shallowReactive(new Map<string, ReturnType<typeof usePictures>>())

  function showEntered(): void {
    for (const field of fieldsOf(fields.groups)) Object.assign(field, entered.get(field.key))
  }

  function show(key: string, shown: Shown): void {
    entered.set(key, shown)
    showEntered()
  }

  const fields = shallowReactive({
    groups: [] as FieldGroup[],
    houseTypes: useTags(SystemTagType.houseType),
    styles: useTags(SystemTagType.decorStyle),
    /** The pictures that could not be stored. */
    get failedPictures() {
      return [...pictures.values()].flatMap(({ grid }) => grid.failed)
    },

    /** Loads what is missing of the two; they share a path. */
    async loadTags(): Promise<void> {
      for (const tags of [fields.houseTypes, fields.styles]) if (!tags.data) await tags.load()
    },

    /** Shows these groups. What was entered stays, and shows where they have a field of the same key. */
    layOut(groups: FieldGroup[] = []): void {
      fields.groups = reactive(copyOfGroups(groups))
      showEntered()
    },

    write(key: string, text: string): void {
      values[key] = text
      show(key, { value: text })
    },

    chooseTag(key: string, { id, name }: { id: number | string; name: string }): void {
      values[key] = id
      show(key, { value: id, ext_val: name })
    },

    chooseCommunity({ id, name, address }: Named & Partial<CommunityRecord>): void {
      values.community_id = communityValue(id, name)
      show('community_id', { value: { code: id, value: name } })
      if (address !== undefined) fields.write('address', address)
    },

    /** Stores the new ones among a field's pictures at once. */
    async changePictures(key: string, list: string[]): Promise<void> {
      show(key, { value: list.join(), ext_val: list })
      const own = pictures.get(key) ?? usePictures()
      pictures.set(key, own)
      own.show(list)
      await own.store()
    },

    /** What the user has set, by key. It fails while a picture that is shown can't be stored; he has been told. */
    async toSave(): Promise<Record<string, unknown>> {
      for (const [key, own] of pictures) {
        // Nobody could take away a failed picture of a field that has gone with its type.
        const isShown = fieldsOf(fields.groups).some(field => field.key === key)
        if (isShown || !own.grid.failed.length) values[key] = await own.store()
      }
      return { ...values }
    },
  })
  return fields
}

export type FieldMap = ReturnType<typeof useFieldMap>
