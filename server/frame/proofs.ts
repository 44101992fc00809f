import { randomInt, randomUUID } from 'node:crypto'
import { refuse } from './refusal'
import { drawCaptcha } from './captcha'
import * as read from './read'
import { minutes, type Clock } from './time'

type Scene = 'code_login' | 'code_register' | 'code_change'
const scenes: string[] = ['code_login', 'code_register', 'code_change'] satisfies Scene[]

/** The fields of a call that has a code sent. */
export const codeRequestFields = {
  phone: read.text(20),
  scene: read.text(20),
  captcha_key: read.text(64),
  captcha_code: read.text(20),
}

/** The fields by which a call proves that its sender got a code. */
export const proofFields = { sms_code_key: read.text(64), verify_code: read.text(20) }

/** What was sent to somebody, as only this machine may see it. */
export interface OutboxEntry {
  kind: 'sms' | 'captcha'
  key: string
  /** The code of a text message, or what stands in the picture. */
  text: string
  phone?: string
  scene?: string
}

interface Proof extends OutboxEntry {
  expires: number
  tries: number
}

const MOST_TRIES = 5
const MOST_KEPT = 1000

/** Text message codes and captcha pictures: what they prove, for how long and how often. */
export class Proofs {
  /** The latest comes last. */
  readonly outbox: OutboxEntry[] = []
  private readonly open = new Map<string, Proof>()

  constructor(
    private readonly clock: Clock,
    private readonly tell: (line: string) => void,
  ) {}

  private add(entry: Omit<OutboxEntry, 'key'>, valid: number): string {
    const key = randomUUID()
    this.outbox.push({ ...entry, key })
    this.open.set(key, { ...entry, key, expires: this.clock.now().getTime() + valid, tries: 0 })
    if (this.outbox.length > MOST_KEPT) this.open.delete(this.outbox.shift()!.key)
    return key
  }

  private stillValid(key: string, kind: OutboxEntry['kind']): Proof | undefined {
    const proof = this.open.get(key)
    const isValid =
      proof?.kind === kind && proof.tries < MOST_TRIES && this.clock.now().getTime() < proof.expires
    return isValid ? proof : undefined
  }

  captcha(): { captcha_key: string; captcha_image_content: string } {
    const digits = Array.from({ length: 4 }, () => randomInt(10)).join('')
    return {
      captcha_key: this.add({ kind: 'captcha', text: digits }, minutes(10)),
      captcha_image_content: drawCaptcha(digits),
    }
  }

  /** Sends a code by text message; signing in and registering ask for a captcha first. */
  send({ phone, scene, captcha_key, captcha_code }: read.Input<typeof codeRequestFields>): {
    sms_code_key: string
  } {
    if (!read.isMobile(phone)) throw refuse('请输入正确的手机号')
    if (!scenes.includes(scene)) throw refuse('短信场景不正确')
    if (scene !== 'code_change') this.checkCaptcha(captcha_key, captcha_code)
    const code = String(randomInt(1_000_000)).padStart(6, '0')
    this.tell(`短信 → ${phone}：验证码 ${code}，10分钟内有效`)
    const entry = { kind: 'sms', text: code, phone, scene } as const
    return { sms_code_key: this.add(entry, minutes(10)) }
  }

  private checkCaptcha(key: string, code: string): void {
    if (!code) throw refuse('请输入图片验证码')
    const proof = this.stillValid(key, 'captcha')
    if (!proof) throw refuse('图片验证码已失效，请点击图片刷新')
    proof.tries++
    if (proof.text !== code) throw refuse('图片验证码不正确')
  }

  /** Whether the sender of a call holds this phone; a code proves it once, in the scene it was sent for. */
  check({ sms_code_key, verify_code }: read.Input<typeof proofFields>, phone: string, scene: Scene): void {
    const proof = this.stillValid(sms_code_key, 'sms')
    if (!proof) throw refuse('验证码已失效，请重新获取')
    proof.tries++
    const right = proof.text === verify_code && proof.phone === phone && proof.scene === scene
    if (!right) throw refuse('验证码不正确')
    this.open.delete(proof.key)
  }
}
