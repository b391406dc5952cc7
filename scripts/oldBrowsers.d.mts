export function tooNewCss(css: string): string[]
