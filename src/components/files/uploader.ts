import type { Load } from '@/composables/useLoad'
import type { FileRow, OssOrderInfo, SysFile } from '@/data/files/records'

/**
 * The props of both uploaders. With `v-model:oldImagesArr` the uploader maintains the list; without
 * it, the page adds the rows from `allImgBack` and removes the one from `onDelImg`.
 *
 * An uploader belongs to one record: give it a `key` if the record can change.
 */
export interface UploaderProps {
  /** The stored files, shown as tiles. */
  oldImagesArr?: SysFile[]
  'onUpdate:oldImagesArr'?: (rows: SysFile[]) => void
  /** Called with the rows of newly stored files. */
  onAllImgBack?: (rows: SysFile[], columnIndex?: number) => void
  /** The user has deleted a tile. */
  onOnDelImg?: (index: number, columnIndex?: number) => void
  /** An upload has started, or has ended (successfully or not). */
  onOnStartUpImgAction?: (action: 'Start' | 'End') => void
  /**
   * For a page that lists the record's files itself. The list is loaded again after every upload,
   * and tells whether the record has a file whose report was not answered.
   */
  list?: Load<FileRow[]>
  /** Which field of a form this is; comes back with the events. */
  columnIndex?: number
  /** Tells the uploaders of one form apart, so that an interrupted file returns to its own. */
  field?: string
  /** What the uploads belong to; needed unless `viewOnly`. */
  ossOrderInfo?: OssOrderInfo
  /** Maximum number of files. */
  count?: number
  /** False disables the `count` limit. */
  countLimit?: boolean
  /** Offers videos too. */
  isVideo?: boolean
  /** Only offers to record a video. */
  activityFieldIsVideo?: boolean
  /** The add tile of `appUpimg` opens the album without asking for a source. */
  albumOnly?: boolean
  /** Pictures are made smaller before they are sent. */
  upreduce?: boolean
  /** Only shows the files. */
  viewOnly?: boolean
  /** The width and height of a tile. */
  imgWidth?: string
}
