/**
 * Gives TypeScript the types of what it imports from oldBrowsers.mjs.
 */
export function tooNewCss(css: string): string[]
export function newerApis(): [owner: string, name: string][]
