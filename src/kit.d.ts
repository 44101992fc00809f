// The control kit's elements, which templates use without importing them.
import 'vue'

declare module 'vue' {
  export interface GlobalComponents {}
}
