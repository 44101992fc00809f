// The control kit declares its elements by itself; templates use them without importing them.
import 'vant'
import 'vue'

declare module 'vue' {
  interface HTMLAttributes {
    [data: `data-${string}`]: unknown
  }
}
