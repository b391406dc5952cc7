import { is, listOf, type OrEmpty } from '@/core/values'

export interface CustomerProjectType {
  name: string
  val: string
  children: OrEmpty<{ projectId: string; projectShortName: string }[]>
}

/** A choice of the project picker: one project, or all of a type if `id` equals `parentId`. */
export interface ProjectEntry {
  id: string
  name: string
  /** The name and the id of the project type. */
  pname: string
  parentId: string
}

export interface ProjectType {
  id: string
  name: string
  children: ProjectEntry[]
}

export interface ProjectFilter {
  projectIds: string
  projectType: string
}

export const allProjects: ProjectEntry = { id: 'all', name: '全部', pname: '全部', parentId: 'all' }

/** The picker's tree: a first type "全部", and an entry "全部" at the start of every type. */
export const projectTreeOf = (types: readonly CustomerProjectType[]): ProjectType[] =>
  [{ name: '全部', val: 'all', children: [] }, ...types].map(({ name = '', val, children }) => ({
    id: val,
    name,
    children: [{ projectId: '', projectShortName: '' }, ...listOf(children)].map((project) => ({
      id: project.projectId || val,
      name: project.projectShortName || '全部',
      pname: name,
      parentId: val,
    })),
  }))

export function projectFilterOf({ id, parentId } = allProjects): ProjectFilter {
  if (id === 'all') return { projectIds: '', projectType: '' }
  return { projectIds: is(id, parentId) ? '' : id, projectType: parentId }
}

export const projectTextOf = ({ pname, name }: ProjectEntry): string => `${pname}/${name}`
