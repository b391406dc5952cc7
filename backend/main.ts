import { startBackend } from './server'

const { address, world } = await startBackend({
  port: Number(process.env.PORT ?? 8080),
  host: process.env.HOST,
  app: 'dist',
  print: console.log,
})

console.log(`\n青梧云修  ${address}\n\n演示账号：`)
for (const { username, password, name, job } of world.accounts.list) {
  console.log(`  ${username} / ${password}  ${name}（${job}）`)
}
