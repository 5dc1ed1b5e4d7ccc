import { BarChart, LineChart } from 'echarts/charts'
import { GridComponent, LegendComponent, TooltipComponent } from 'echarts/components'
import { use } from 'echarts/core'

// What only charts with axes or a legend of their own need, which is a third of the library.
use([BarChart, LineChart, GridComponent, LegendComponent, TooltipComponent])
