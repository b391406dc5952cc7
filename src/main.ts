import './early'
import { start } from './start'

// Pages import the chunk of `start.ts` and may run it first; only this file waits for the styles.
start()
