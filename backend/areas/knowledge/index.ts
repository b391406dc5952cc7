/*
 * Answers the knowledge screens: the tree of nodes, the entries below a node, a text search, the
 * manuals for an order and a single entry. Lists are first narrowed by node, then cut to a page by
 * `listOf`. Node ids carry the tree, so a prefix test finds all descendants; the dash added on
 * both sides lets '1-1' match '1-1-2' but not '1-10'. The world holds the nodes and entries, and
 * the only thing changed after seeding is the `hits` of an entry.
 */
import { knowledgeSearch } from '../../../src/data/incident/order/endpoints'
import * as api from '../../../src/data/knowledge/endpoints'
import { handle, handleOpen, Refusal, type Area, type Call } from '../../api'
import type { World } from '../../world'
import { fileUrl, pictureUrl } from '../exams/papers'
import { projects } from '../incident/process'
import { incidentOf } from '../incident/records'
import { createKnowledge, type Entry } from './seed'

declare module '../../world' {
  interface World {
    /**
     * Typed from the seed function, so a change of its result reaches all users of
     * `world.knowledge`.
     */
    knowledge: ReturnType<typeof createKnowledge>
  }
}

/** The entries of a node and of all nodes below it; with no node, all entries. */
const entriesIn = ({ knowledge }: World, node: string) =>
  knowledge.entries.filter(({ nodeId }) => !node || `${nodeId}-`.startsWith(`${node}-`))

/**
 * Null if no node has the entry's id.
 */
const productOf = ({ knowledge }: World, { nodeId }: Entry) =>
  knowledge.nodes.find(({ id }) => id === nodeId)?.title ?? null

/** The top node that holds a project's manuals. */
const nodeOfProject = (projectId: string) =>
  ({ [projects.network.id]: '2', [projects.bank.id]: '3' })[projectId] ?? '1'

/** One page of the entries. Pages are counted from 0. */
function listOf(call: Call<{ pageNo: string; pageSize: string }>, entries: Entry[]) {
  const size = Number(call.fields.pageSize)
  // Page 2 with a size of 10 begins at index 20. A page past the end is empty, while `dataSum`
  // still tells the full count.
  const start = Number(call.fields.pageNo) * size
  const data = entries.slice(start, start + size).map((entry) => ({
    tuid: entry.id,
    knowledgeTitle: entry.title,
    productTitle: productOf(call.world, entry),
    hits: entry.hits,
  }))
  return { data, dataSum: entries.length }
}

/**
 * The network project leads to node 2, the bank project to node 3, and every other project to node
 * 1.
 */
const entriesOfOrder = (call: Call<{ incidentId: string }>) =>
  entriesIn(call.world, nodeOfProject(incidentOf(call).project.id))

function childrenOf(call: Call, parent: string) {
  // The filter cuts the last number off an id to get its parent: '1-1-2' becomes '1-1', and '1'
  // becomes the empty text. That is why an empty `parent` selects the top nodes.
  const data = call.world.knowledge.nodes
    .filter(({ id }) => id.replace(/-?\d+$/, '') === parent)
    .map(({ id, title }) => ({
      tuid: id,
      nodeTitle: title,
      logoPath: pictureUrl(call, id.startsWith('1') ? 'part' : 'rack'),
    }))
  return { data }
}

function showEntry(call: Call<{ tuid: string }>) {
  const entry = call.world.knowledge.entries.find(({ id }) => id === call.fields.tuid)
  if (!entry) throw new Refusal('知识不存在')
  // Counts each opening, through the shared link as well, as both routes use this function. A
  // wrong id is refused before anything is counted.
  entry.hits += 1
  // The first file stands for all, which holds as long as an entry never mixes documents and
  // videos: no file gives type 1, a '.webm' type 3, anything else type 2.
  const [first] = entry.files
  const files = entry.files.map(({ id, extension }) => ({
    filePath: fileUrl(call, id),
    fileSuffix: extension.slice(1),
  }))
  return {
    data: {
      title: entry.title,
      knowledgeContent: entry.content,
      type: first ? (first.extension === '.webm' ? 3 : 2) : 1,
      files: first ? files : null,
    },
  }
}

export const knowledgeArea: Area = {
  seed(world) {
    // Creating the entries also stores their files, so the files area must be seeded earlier.
    world.knowledge = createKnowledge(world)
  },
  routes: [
    handle(api.getAllTopNodeList, (call) => childrenOf(call, '')),
    handle(api.getChildrenNodeById, (call) => childrenOf(call, call.fields.tuid)),

    handle(api.getKnowledgeListByNodeId, (call) =>
      listOf(call, entriesIn(call.world, call.fields.tuid)),
    ),
    handle(api.getKnowledgeListBySearch, (call) => {
      const { tuid, searchContext } = call.fields
      // Title and content are searched as one text, with regard to case. An empty search text
      // matches every entry.
      const matches = ({ title, content }: Entry) => (title + content).includes(searchContext)
      return listOf(call, entriesIn(call.world, tuid).filter(matches))
    }),

    // If an order has only one entry, the answer gives its id in place of a list.
    handle(api.getKnowledgeListByIds, (call) => {
      const entries = entriesOfOrder(call)
      // For a bank order the seed has just one entry below node 3, so the list is empty and `tuid`
      // is 'zs-3'. With none or several entries `tuid` is null.
      const [only] = entries.length === 1 ? entries : []
      return { ...listOf(call, only ? [] : entries), tuid: only?.id ?? null }
    }),
    handleOpen(api.getSharedKnowledgeList, (call) => listOf(call, entriesOfOrder(call))),

    handle(api.getKnowledgeByID, showEntry),
    handleOpen(api.getSharedKnowledgeByID, showEntry),

    handle(api.getKnowledgeBaseSearchInfo, ({ world, fields }) => ({
      data: entriesIn(world, fields.node_code || nodeOfProject(fields.project_code)).map(
        (entry) => ({
          tuid: entry.id,
          showName: entry.title,
          productTypeName: productOf(world, entry),
        }),
      ),
    })),

    // The search of the newer knowledge base answers with the most read entries.
    handle(knowledgeSearch, ({ world }) => ({
      data: world.knowledge.entries
        .slice(0, 2)
        .map(({ title, content }) => ({ name: title, content })),
    })),

    // No screen shows the time spent on a manual, so it is not kept.
    handle(api.sendVideoTime, () => undefined),
  ],
}
