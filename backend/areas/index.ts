import type { Area } from '../api'
import { accountArea } from './account'
import { coordinationArea } from './coordination'
import { chatArea } from './chat'
import { dashboardsArea } from './dashboards'
import { dictionariesArea } from './dictionaries'
import { examsArea } from './exams'
import { feesArea } from './fees'
import { filesArea } from './files'
import { homeArea } from './home'
import { incidentArea } from './incident'
import { onSiteArea } from './incident/onSite'
import { stationOrdersArea } from './incident/stationOrders'
import { knowledgeArea } from './knowledge'
import { learningArea } from './learning'
import { transitionOrdersArea } from './incident/transitions/seed'
import { mapArea } from './map'
import { paidOrdersArea } from './paidOrders'
import { partsArea } from './parts'
import { orderPartsArea } from './parts/order'
import { profileArea } from './profile'
import { regionsArea } from './regions'
import { rejectionsArea } from './rejections'
import { reportsArea } from './reports'
import { scheduleArea } from './schedule'
import { serviceArea } from './service'
import { tasksArea } from './tasks'
import { walletArea } from './wallet'

/** All business areas in seeding order: an area comes after those whose records it uses. */
// prettier-ignore
export const areas: Area[] = [
  serviceArea,
  accountArea,
  regionsArea,
  dictionariesArea,
  mapArea,
  filesArea,
  examsArea,
  learningArea,
  knowledgeArea,
  profileArea,
  chatArea,
  incidentArea,
  partsArea,
  orderPartsArea,
  feesArea,
  rejectionsArea,
  coordinationArea,
  dashboardsArea,
  reportsArea,
  stationOrdersArea,
  transitionOrdersArea,
  onSiteArea,
  scheduleArea,
  tasksArea,
  walletArea,
  homeArea,
  paidOrdersArea,
]
