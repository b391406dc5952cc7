/** The board of a task, which decides whom the person picker offers. */
export type BoardQuery = {
  kanbanId: string
  /** A `BoardType`. */
  boardType: string
}

declare module '@/platform/pages/routes' {
  // Merges into the interface of the same name in the routes module, so a page's query type is
  // looked up by its exact path. `myTreamDetails` differs from the other pages here: its `id` is
  // an object that holds the id.
  interface RouteQueries {
    'pages/module/task/jobDetail': { taskDetailId: string }
    'pages/module/task/subtask': { id: string; name: string; boardType: string }
    'pages/module/task/addTask': BoardQuery & { classifyId: string }
    'pages/module/task/task': BoardQuery & { id: string }
    'pages/module/task/taskItem': BoardQuery & { id: string; taskId: string }
    'pages/module/task/archive/archiveTask': { id: string }
    'pages/module/task/archive/archiveTaskItem': { id: string; taskId: string }
    'pages/module/task/myTeamList/myTreamDetails': { id: { id: string } }
  }
}
