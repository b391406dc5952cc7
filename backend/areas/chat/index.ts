/*
 * Creates the chat store while the world is seeded and offers its routes. Accounts must exist by
 * then, because seeding the messages looks up names.
 */
import type { Area } from '../../api'
import { chatRoutes, createChat } from './conversations'

declare module '../../world' {
  interface World {
    chat: ReturnType<typeof createChat>
  }
}

export const chatArea: Area = {
  seed(world) {
    world.chat = createChat(world)
  },
  routes: chatRoutes,
}
