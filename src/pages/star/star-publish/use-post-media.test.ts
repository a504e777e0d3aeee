import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { uploadCos } from '@/api/upload'
import { usePostMedia, type PostMedia } from './use-post-media'

it('keeps a picture until the one that replaces it has arrived', async () => {
  let media!: PostMedia
  mount({ setup: () => void (media = usePostMedia()), render: () => null })
  const upload = vi.spyOn(uploadCos, 'uploadCosTempFilePath').mockResolvedValue('/media/first.png')
  media.add({ localPath: '/first.png' })
  await vi.waitFor(() => expect(media.isUploading.value).toBe(false))
  const shown = () => media.tasks.value.map(({ url }) => url)

  upload.mockRejectedValueOnce(new Error('offline'))
  expect(await media.replace(media.tasks.value[0]!, { localPath: '/second.png' })).toBe(false)
  expect([shown(), media.hasFailed.value]).toEqual([['/media/first.png'], false])

  upload.mockResolvedValue('/media/second.png')
  expect(await media.replace(media.tasks.value[0]!, { localPath: '/second.png' })).toBe(true)
  expect(shown()).toEqual(['/media/second.png'])
})
