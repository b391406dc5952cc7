/** Asks the system for the app that handles an address such as "name://". */
export const openScheme = (url: string): void => location.assign(url)
