// The lint rule that allows lazy imports only through loaders that report a failure and can retry.
const loader = 'CallExpression[callee.name=/^(loadCode|useCode|deviceSide)$/]'
const glob = 'CallExpression[callee.object.type="MetaProperty"][callee.property.name="glob"]'

export default {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const message = 'Load code through loadCode or useCode of platform/code.'
    const report = (node) => context.report({ node, message })
    return {
      [`ImportExpression:not(${loader} :function ImportExpression)`]: report,
      [`${glob}:not(:has(Property[key.name="eager"][value.value=true]))`]: report,
      'ImportSpecifier[imported.name="defineAsyncComponent"]': report,
    }
  },
}
