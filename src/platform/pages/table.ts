import type { PagePath } from './routes'

/** How a page's window looks. Without any option it has a title bar with its title. */
export interface PageWindow {
  title?: string
  /** `none`: the page draws its own header. `transparent`: the bar lies over the content. */
  bar?: 'none' | 'transparent'
  /** The button at the right of the title bar; its taps go to `onTitleButton`. */
  button?: { text: string; icon?: string }
  /** Does not bounce when scrolled past its ends. */
  bounce?: false
  scrollBar?: false
  /** Only the lists inside it scroll. */
  scrolls?: false
  /** A root page: "back" leaves the app. */
  quit?: true
  /**
   * Opens only when the app itself has navigated to it, never by a link, which anybody can write.
   * For a page that acts on load, or that shows a web address, HTML, a picture, a QR code or a
   * result taken from its query.
   */
  internal?: true
}

export interface Tab {
  path: PagePath
  text: string
  icon: string
  /** The icon while the tab is selected. */
  active: string
}
