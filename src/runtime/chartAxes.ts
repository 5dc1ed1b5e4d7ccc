import { BarChart, LineChart } from 'echarts/charts'
import { GridComponent, LegendComponent, TooltipComponent } from 'echarts/components'
import { use } from 'echarts/core'

// Loaded only for charts with axes or a legend: these modules are a third of the library.
use([BarChart, LineChart, GridComponent, LegendComponent, TooltipComponent])
