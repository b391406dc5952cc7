// This file stays small and free of Vue: it runs while the rest of the app is still arriving, and
// requests at once what the first screen would otherwise ask for one round trip after another.
import './platform/polyfills'
import { $cache } from './core/cache'
import { signKey } from './core/request/signKey'
import { prefetchPages } from './pageLoader'
import { parseAddress } from './platform/pages/address'
import { takeAuthorization } from './platform/visit'

// Before any request, whose Referer header would otherwise carry the authorisation code.
takeAuthorization()

// The entry page reports a failure and offers to try again.
signKey().catch(() => undefined)

const usual = $cache.get('token') ? 'pages/tabBar/home/home' : 'pages/module/login/login'
void prefetchPages([parseAddress(location.hash.slice(2)).path || usual])
