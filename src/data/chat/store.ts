declare module '@/core/bus' {
  interface BusEvents {
    /** The server has cleared the unread count of a conversation. */
    bubbleCleared: []
  }
}

export {}
