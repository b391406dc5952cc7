import type { AreaNode } from './serviceArea'

/** An area tree for tests, with the named places marked. Each id is the place's name. */
export function sampleAreaTree(marked: string[]): AreaNode[] {
  const node = (text: string, ...children: AreaNode[]): AreaNode => ({
    id: text,
    text,
    checked: marked.includes(text),
    children: children.length ? children : '',
  })
  return [
    node('江苏省', node('南京市', node('玄武区'), node('秦淮区')), node('苏州市', node('姑苏区'))),
    node('浙江省', node('杭州市', node('西湖区'))),
  ]
}
