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
}

export interface Tab {
  path: PagePath
  text: string
  icon: string
  /** The icon while the tab is selected. */
  active: string
}
