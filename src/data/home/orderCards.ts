/** An offer's deadline text without its seconds, which precede the last four characters. */
export const grabEndTextOf = (activityAlarmInfo = ''): string =>
  activityAlarmInfo
    ? `${activityAlarmInfo.slice(0, -7)} ${activityAlarmInfo.slice(-4)}`
    : '抢单结束'

/** The address on the map's order card. */
export const shortAddressOf = (address: string | null): string =>
  address && address.length > 25 ? `${address.slice(0, 10)} ...` : (address ?? '')
