import { BarChart, LineChart } from 'echarts/charts'
import { GridComponent, LegendComponent, TooltipComponent } from 'echarts/components'
import { use } from 'echarts/core'

// Loaded only for charts with axes, a legend or a tooltip: these modules are a third of the library.
use([BarChart, LineChart, GridComponent, LegendComponent, TooltipComponent])
