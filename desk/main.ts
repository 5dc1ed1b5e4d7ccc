import { createApp } from 'vue'
import ConfirmOrder from './ConfirmOrder.vue'
import DeskApp from './DeskApp.vue'
import { logInAs } from './phone'
import '@/styles/tokens.css'
import '@/styles/base.css'
import './desk.css'

const query = new URLSearchParams(location.search)
const order = query.get('confirm')
const account = query.get('login')

// `/desk?login=13800000001&open=/pages/index` logs in and opens the app in the whole window.
if (account) void logInAs(account).then(() => location.replace(`/#${query.get('open') ?? '/'}`))
else createApp(order ? ConfirmOrder : DeskApp, { ...(order && { order }) }).mount('#desk')
