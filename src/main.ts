import './early'
import { start } from './start'

// Pages import the chunk of `start.ts` and may run it first; only this file waits for the styles.
// In a browser that is too old, index.html has replaced the app's root with a notice.
if (document.getElementById('app')) start()
