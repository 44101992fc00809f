/*
 * Notes a call to a clue or a customer and stores a generated recording with it. The record's own
 * number is fetched through the access check for its kind, connect compares it with the number
 * sent, and only then is the call written down, so a refusal leaves no note behind.
 */
import { ObjectType } from '../../src/utils/clue-codes'
import { checkRight, refuse, type Api, type Call } from '../frame/api'
import { drawRecording } from '../demo/media'
import { UploadedFile } from '../frame/files'
import * as read from '../frame/read'
import { workableClue } from '../model/clue-access'
import { addFollowUp, blankFollowUp } from '../model/clue-follow-ups'
import { FollowUpType } from '../model/clues'
import { permittedCustomer } from '../model/customer-access'
import { addCustomerCall } from '../model/customers'

const RECORDED_SECONDS = 6

const fields = { obj_id: read.id(), obj_type: read.oneOf(Object.values(ObjectType)), phone: read.text(20) }

/** No telephone service stands behind the local server: a call is noted with a recording of chimes. */
function connect({ store }: Call, dialled: string, onRecord: string): string[] {
  if (!onRecord) throw refuse('暂未录入电话号码')
  // An empty phone skips this comparison; one that was sent must equal the number on record.
  if (dialled && dialled !== onRecord) throw refuse('电话号码已变更，请刷新后重试')
  return [store(new UploadedFile('call.wav', drawRecording(RECORDED_SECONDS)))]
}

export default (api: Api): void => {
  api.get(
    '/framework/easemob/easemob/call',
    ['clue_use', 'customer_use'],
    fields,
    ({ obj_id, obj_type, phone }, call) => {
      // Either right opens the route, so the one that fits obj_type is checked again here.
      // Otherwise clue_use alone would get as far as the customers.
      checkRight(call, obj_type === ObjectType.clue ? 'clue_use' : 'customer_use')
      if (obj_type === ObjectType.customer)
        return addCustomerCall(call, obj_id, connect(call, phone, permittedCustomer(call, obj_id).mobile))
      const clue = workableClue(call, obj_id)
      const file_paths = connect(call, phone, clue.phone)
      addFollowUp(call, clue, {
        ...blankFollowUp,
        type: FollowUpType.call,
        content: '云电话通话',
        file_paths,
      })
    },
  )
}
