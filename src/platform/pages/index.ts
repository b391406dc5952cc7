export { readRecord, type Query } from './address'
export { frontPath, openPage, relaunch, replacePage, switchTab, isPage, whileAway } from './stack'
export { onBack, onHide, onShow, onTitleButton, useLayer, usePage } from './usePage'
export { removeTabBadge, setTabBadge } from './badges'
