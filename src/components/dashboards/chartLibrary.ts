// A module of its own, so that a page shows its texts and figures without waiting for the library.
import { BarChart, GaugeChart, LineChart, PieChart } from 'echarts/charts'
import {
  DataZoomComponent,
  GridComponent,
  LegendPlainComponent,
  TooltipComponent,
} from 'echarts/components'
import { use } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { SVGRenderer } from 'echarts/renderers'

use([BarChart, GaugeChart, LineChart, PieChart, LabelLayout, SVGRenderer])
use([DataZoomComponent, GridComponent, LegendPlainComponent, TooltipComponent])

export { init } from 'echarts/core'
