import { noPosition, type Position } from '@/data/incident/step/stepEngine'
import { locate, checkLocationAccess, openLocationSettings } from '@/platform/location'
import { modal, withLoading } from '@/platform/overlays'

const texts = {
  serviceOff: '请打开系统设置服务 隐私-定位服务-打开',
  denied: '未获取到您的GPS定位信息，请检查手机设置是否开启',
}

/**
 * Whether the phone lets us ask for its position. If not, a prompt offers the location settings;
 * the caller doesn't wait for its answer.
 */
export async function locationAllowed(): Promise<boolean> {
  const failure = await checkLocationAccess()
  if (failure) void showWay(texts[failure])
  return !failure
}

async function showWay(content: string): Promise<void> {
  if (await modal({ content })) await openLocationSettings()
}

/** A step waits five seconds for the position, counted from its tap, and then goes without. */
export async function locateInTime(): Promise<Position> {
  const { latitude, longitude } = (await locate('gcj02', 5000)) ?? noPosition
  return { latitude, longitude }
}

export const located = (position: Promise<Position>) => withLoading('正在定位...', () => position)
