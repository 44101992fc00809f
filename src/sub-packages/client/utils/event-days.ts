import { byDay, type TimelineDay } from '@/components/time-line/time-line'
import type { CustomerEvent } from '@/store/records/customers'

/** A customer's calls have another code than the timeline knows them by; his own code 2 is no call. */
const CUSTOMER_CALL = 7
const TIMELINE_CALL = 2

const tagOf = ({ type_name, title }: CustomerEvent) =>
  typeof type_name === 'string' ? title || type_name : type_name?.name || title

/** A customer's news or follow-ups, as the timeline takes them. */
export const eventDays = (events: readonly CustomerEvent[]): TimelineDay[] =>
  byDay(events, event => ({
    id: event.id,
    creator: event.user_name,
    type: event.type === CUSTOMER_CALL ? TIMELINE_CALL : undefined,
    tag_name: tagOf(event),
    content: event.content,
    file_urls: event.file_path,
    location: event.address,
    longitude: event.longitude,
    latitude: event.latitude,
  }))
