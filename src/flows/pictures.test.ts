/*
 * Checks a save in which one upload fails: the save rejects and marks the picture, and the next
 * try uploads only what has no stored path yet. Of the form helpers only the upload is replaced.
 */
import { expect, test, vi } from 'vitest'
import { uploadFileImg } from '@/utils/form'
import { NetworkFailure } from '@/utils/request'
import { usePictures } from './pictures'

vi.mock('@/platform/feedback')
vi.mock('@/utils/form', async original => ({ ...(await original<object>()), uploadFileImg: vi.fn() }))

test('a picture that fails stops the save and is marked; another try stores only what is missing', async () => {
  const upload = vi.mocked(uploadFileImg).mockImplementation(async path => ({
    file_path: `stored-files/${path}`,
    file_url: '',
    name: path,
  }))
  const photos = usePictures(6, ['https://files.example/2026/old.png'])
  photos.grid.onImageUrls([...photos.list, 'blob:a', 'blob:b'])

  // The first upload succeeds, the second fails, and later ones succeed again.
  upload.mockImplementationOnce(upload.getMockImplementation()!).mockRejectedValueOnce(new NetworkFailure())
  await expect(photos.store()).rejects.toThrow(NetworkFailure)
  expect(photos.grid.failed).toEqual(['blob:b'])

  const stored = ['2026/old.png', 'stored-files/blob:a', 'stored-files/blob:b']
  expect(await photos.store()).toEqual(stored)
  expect(photos.grid.failed).toEqual([])
  // `blob:a` is uploaded once, `blob:b` twice, and the old picture not at all.
  expect(upload.mock.calls).toEqual([
    ['blob:a', 6],
    ['blob:b', 6],
    ['blob:b', 6],
  ])
})
