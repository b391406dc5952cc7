// Loads every area's `store.ts`, so that `$store` has all its defaults before any page runs.
// These files are in the start-up bundle: they import only `$store`, `$cache`, `$bus` and types.
import.meta.glob('./*/store.ts', { eager: true })
