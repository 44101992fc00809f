import { Editor } from '@tiptap/core'
import Image from '@tiptap/extension-image'
import { TableKit } from '@tiptap/extension-table'
import TextAlign from '@tiptap/extension-text-align'
import { BackgroundColor, Color, TextStyle } from '@tiptap/extension-text-style'
import { Placeholder } from '@tiptap/extensions'
import StarterKit from '@tiptap/starter-kit'

// The editor's library is heavy: import this file on demand only.

export const createEditor = (element: HTMLElement, placeholder: string): Editor =>
  new Editor({
    element,
    editorProps: { attributes: { class: 'c-rich-text', role: 'textbox', 'aria-label': placeholder } },
    extensions: [
      StarterKit.configure({ link: false, code: false, codeBlock: false }),
      // The shop shows descriptions too, without this app's styles.
      Image.configure({ inline: true, allowBase64: true, HTMLAttributes: { style: 'max-width:100%' } }),
      TextAlign.configure({ types: ['heading', 'paragraph'] }),
      // The toolbar sets no colours and makes no tables, but a description keeps those that it has.
      TableKit,
      TextStyle,
      Color,
      BackgroundColor,
      Placeholder.configure({ placeholder }),
    ],
  })
