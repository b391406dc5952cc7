import { noPosition, type Position } from '@/data/incident/step/stepEngine'
import { inTime } from '@/platform/inTime'
import { locate, checkLocationAccess, openLocationSettings } from '@/platform/location'
import { modal, withLoading } from '@/platform/overlays'
import type { usePage } from '@/platform/pages'

const texts = {
  serviceOff: '请打开系统设置服务 隐私-定位服务-打开',
  denied: '未获取到您的GPS定位信息，请检查手机设置是否开启',
}

/**
 * Whether the phone lets us ask for its position. If not, a prompt offers the location settings;
 * the caller doesn't wait for its answer.
 */
export async function locationAllowed(page: ReturnType<typeof usePage>): Promise<boolean> {
  const failure = await withLoading('正在定位...', checkLocationAccess)
  if (failure && page.isInFront()) {
    // eslint-disable-next-line no-restricted-syntax -- The assign page closes before the answer.
    void modal({ content: texts[failure] }).then((opens) =>
      opens ? openLocationSettings() : undefined,
    )
  }
  return !failure
}

/** Call at the tap, so that the position can arrive while the user answers the questions. */
export async function startLocating(): Promise<Position> {
  const { latitude, longitude } = (await locate('gcj02', 120_000)) ?? noPosition
  return { latitude, longitude }
}

/** Waits up to five seconds for the position; after that the step goes without one. */
export const located = (position: Promise<Position>): Promise<Position> =>
  withLoading('正在定位...', () => inTime(position, 5000).catch(() => noPosition))
