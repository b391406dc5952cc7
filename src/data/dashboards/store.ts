export {}

declare module '@/core/bus' {
  interface BusEvents {
    /** The signing board hands its PNG picture to the electronic work order. */
    autograph: [result: { tempFilePath: string }]
  }
}
