/*
 * Handles what users do around a course: comment, reply, like, mark as favourite and reward with
 * credits. Comments hang on their course and replies on their comment, one level deep. Likes and
 * favourites are sets of user names, so nobody counts twice. Credits are kept per user in
 * `world.learning.credits`, and a user without an entry has the initial amount.
 */
import { randomUUID } from 'node:crypto'
import { minuteText } from '../../../src/core/values/dates'
import * as api from '../../../src/data/learning/endpoints'
import { handle, notFound, page, Refusal, type Call } from '../../api'
import type { World } from '../../world'
import { findCourse } from './courses'

export interface Comment {
  id: string
  author: string
  /** For a reply: the name of the person who is answered. */
  answers?: string
  content: string
  written: number
  /** User names. */
  likes: Set<string>
  /**
   * Stays empty for a reply: a new one is always attached to a comment of the course itself.
   */
  replies: Comment[]
}

/**
 * `more` is spread last, so a caller can set an older time, likes or replies. Without it each
 * comment gets its own new set and list.
 */
export const newComment = (author: string, content: string, more?: Partial<Comment>): Comment => ({
  id: randomUUID(),
  author,
  content,
  written: Date.now(),
  likes: new Set(),
  replies: [],
  ...more,
})

/**
 * Mind the names in the answer: `beReplyName` carries the author, `replyName` the person answered.
 */
const rowOf = ({ user }: Call, { id, author, answers, content, written, likes }: Comment) => ({
  id,
  content,
  beReplyName: author,
  replyName: answers ?? null,
  time: minuteText(written),
  giveLike: likes.has(user.username),
  likeNum: likes.size,
})

function findComment(comments: Comment[], commentId: string): Comment {
  return comments.find(({ id }) => id === commentId) ?? notFound('评论不存在')
}

/**
 * Lists comments and replies of all courses, because a vote gives only the id of its target. One
 * level of replies is enough, as they are not nested deeper.
 */
const allComments = (world: World) =>
  world.learning.courses
    .flatMap(({ comments = [] }) => comments)
    .flatMap((comment) => [comment, ...comment.replies])

const MAX_REWARD = 5
const INITIAL_CREDITS = 20
const creditsOf = (world: World, username: string) =>
  world.learning.credits.get(username) ?? INITIAL_CREDITS

/** Comments, likes, favourites and rewards. */
export const commentRoutes = [
  handle(api.getCourseMessageList, (call) => {
    // A course closed to comments answers with an empty page, not with a refusal.
    const { comments = [] } = findCourse(call.world, call.fields.trainCourseId)
    const rows = comments.map((comment) => ({
      ...rowOf(call, comment),
      img: null,
      replyBody: comment.replies.map((reply) => rowOf(call, reply)),
    }))
    return page(call, rows)
  }),

  handle(api.setCourseMessage, ({ world, user, fields }) => {
    const { comments } = findCourse(world, fields.trainCourseId)
    const { message, replyId, replyName } = fields
    if (!comments) throw new Refusal('该课程未开放评论')
    // Added at the front to keep the newest first. `void` makes the handler return nothing instead
    // of the new length.
    if (fields.replyType !== 'reply') return void comments.unshift(newComment(user.name, message))
    // The app draws the mention from `replyName`, so it is not kept in the text.
    const content = message.replace(`@${replyName} `, '')
    const reply = newComment(user.name, content, { answers: replyName })
    // Replies go to the end, so they read from oldest to newest. `replyId` must name a comment,
    // since replies are not searched here.
    findComment(comments, replyId).replies.push(reply)
  }),

  handle(api.setVoteLog, ({ world, user, fields: { type, topicId } }) => {
    const votes =
      type === '1'
        ? findCourse(world, topicId).favourites
        : findComment(allComments(world), topicId).likes
    // Works as a switch: `delete` tells whether the name was there, and only if it wasn't is it
    // added. The count returned is the one after the change.
    if (!votes.delete(user.username)) votes.add(user.username)
    return { totalCount: votes.size }
  }),

  handle(api.getMaxGiveScore, ({ world, user }) => ({
    maxGiveScore: MAX_REWARD,
    score: creditsOf(world, user.username),
  })),

  handle(api.saveUserScore, ({ world, user: { username }, fields }) => {
    const score = Number(fields.score)
    // With 20 credits the limit is 5, with 3 left it is 3.
    const allowed = Math.min(MAX_REWARD, creditsOf(world, username))
    // Written as a negation so that NaN, from a text that is no number, is refused too.
    if (!(score > 0 && score <= allowed)) throw new Refusal('打赏学分超出范围')
    world.learning.credits.set(username, creditsOf(world, username) - score)
    // Reads the balance after the deduction has been stored. If both names are the same, 20 goes
    // to 15 and back to 20, so no credits are gained.
    world.learning.credits.set(fields.receiveId, creditsOf(world, fields.receiveId) + score)
  }),
]
