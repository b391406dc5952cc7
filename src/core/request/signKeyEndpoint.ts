import { get } from './endpoint'

type Caller = Record<'projectId' | 'companyCode' | 'tokenKey' | 'tokenVal', string>

/** The signing service. It is declared in `core/` because the request layer itself calls it. */
export const issueSignKey = get<Caller, { appkey: string; failureTime: number | string }>(
  'QW_API_SIGN_GET',
  { path: ':projectId/:companyCode/:tokenKey/:tokenVal', repeatPathFields: true },
)
