import { watch } from 'vue'
import { player } from './media/player'
import { recorder } from './media/recorder'
import { topPage } from './page-stack'

// Sound belongs to the page that plays or records it.
watch(
  topPage,
  () => {
    recorder.drop()
    player.stop()
  },
  { flush: 'sync' },
)

export { permission, type Right, type RightState } from './media/permission'
export { pickImages, pickVideo, type Picked, type PickedVideo } from './media/picker'
export { imageInfo, previewImages, saveToAlbum } from './media/pictures'
export type { Recording } from './media/recorder'
export { compressVideo, videoFrame } from './media/video'
export { player, recorder }
