/*
 * Starts the back end with the built app from `dist`, then prints its address and the accounts to
 * sign in with.
 */
import { passwordDaysLeft } from './areas/account/accounts'
import { startBackend } from './server'

const port = Number(process.env.PORT ?? 8080)
const { address, world } = await startBackend({
  port,
  host: process.env.HOST,
  app: 'dist',
  print: console.log,
}).catch((error: NodeJS.ErrnoException) => {
  // Only a taken port gets a hint, such as 8081 when 8080 is in use.
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken. Name another one: PORT=${port + 1} npm start`)
  process.exit(1)
})

console.log(`\n青梧云修  ${address}\n\n演示账号：`)
for (const account of world.accounts.list) {
  const { username, password, name, job } = account
  const days = passwordDaysLeft(account)
  const note = days <= 0 ? '，密码已过期' : days <= 7 ? '，密码即将到期' : ''
  console.log(`  ${username} / ${password}  ${name}（${job}${note}）`)
}
