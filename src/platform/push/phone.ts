import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications, type PushNotificationSchema } from '@capacitor/push-notifications'
import type { PushDevice } from '.'

/** Android's push service carries only strings, so a nested payload arrives as one JSON text. */
const payloadOf = ({ data }: PushNotificationSchema): unknown =>
  (data as { payload?: unknown } | undefined)?.payload ?? data

export const phonePush: PushDevice = {
  clientInfo: async () => {
    const { receive } = await PushNotifications.requestPermissions()
    if (receive !== 'granted') return undefined
    return new Promise((resolve, reject) => {
      void PushNotifications.addListener('registration', ({ value }) =>
        resolve({ clientid: value }),
      )
      void PushNotifications.addListener('registrationError', () => resolve(undefined))
      PushNotifications.register().catch(reject)
    })
  },
  watch: async ({ tapped, received }) => {
    await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      tapped(payloadOf(notification)),
    )
    await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
      tapped(notification.extra),
    )
    await PushNotifications.addListener('pushNotificationReceived', (notification) =>
      received({ title: notification.title, payload: payloadOf(notification) }),
    )
  },
  notify: async ({ title, content, payload }) => {
    // The id must fit in 32 bits. Reusing an id would replace the earlier notification.
    const id = Date.now() % 2 ** 31
    await LocalNotifications.schedule({
      // By default Android would first open its settings page for exact alarms.
      notifications: [{ id, title, body: content, extra: payload, isExactNotification: false }],
    })
  },
}
