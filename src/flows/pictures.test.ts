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
  const photos = usePictures(6, ['https://files.example/stored-files/old.png'])
  photos.grid.onImageUrls([...photos.list, 'a', 'b'])

  upload.mockImplementationOnce(upload.getMockImplementation()!).mockRejectedValueOnce(new NetworkFailure())
  await expect(photos.store()).rejects.toThrow(NetworkFailure)
  expect(photos.grid.failed).toEqual(['b'])

  const stored = ['stored-files/old.png', 'stored-files/a', 'stored-files/b']
  expect(await photos.store()).toEqual(stored)
  expect(photos.grid.failed).toEqual([])
  expect(upload.mock.calls).toEqual([
    ['a', 6],
    ['b', 6],
    ['b', 6],
  ])
})
