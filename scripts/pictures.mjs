/**
 * Draws the app's pictures into public/static/ from the drawings below: `node scripts/pictures.mjs`.
 * Line icons are written as SVG; the others are rendered by Chromium.
 */
import { spawnSync } from 'node:child_process'
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

const theme = '#14B775'
const deep = '#0A8050'
const tint = '#E7F7F0'
const pale = '#CFEFE1'
const grey = '#C9CDD4'
const root = new URL('../public/static/', import.meta.url)

// Menu tiles: line icons on a 24 × 24 grid.
const lines = {
  approve: 'M6 3h9l4 4v14H6zM14 3v5h5M9 14l2.500 2.500L16 12',
  barrel:
    'M6 5c0-1.100 2.700-2 6-2s6 .9 6 2v14c0 1.100-2.700 2-6 2s-6-.9-6-2zM6 5c0 1.100 2.700 2 6 2s6-.9 6-2M6 10c1 1 3 1.500 6 1.500s5-.5 6-1.500M6 15c1 1 3 1.500 6 1.500s5-.5 6-1.500',
  battery: 'M4 8h16v11H4zM7 8V5h3v3M14 8V5h3v3M7 13h4M9 11v4M14 13h3',
  book: 'M5 4h6a1 1 0 011 1v15a2 2 0 00-2-1H5zM19 4h-6a1 1 0 00-1 1v15a2 2 0 012-1h5z',
  calendar: 'M4 6h16v14H4zM4 10h16M8 3v5M16 3v5M8 14h3M13 14h3M8 17h3',
  card: 'M3 6h18v12H3zM3 10h18M6 15h5',
  chart: 'M4 4v16h16M8 16v-4M12 16V8M16 16v-6',
  contract: 'M6 3h12v18H6zM9 8h6M9 12h6M9 16h3M14 18l4-4',
  drop: 'M12 3s6 6.500 6 11a6 6 0 01-12 0c0-4.500 6-11 6-11zM9 14a3 3 0 003 3',
  edit: 'M4 20h4L19 9l-4-4L4 16zM13 7l4 4',
  feedback: 'M4 5h16v11H9l-5 4zM12 8v3M12 13.500v.01',
  inspect: 'M7 4H5v17h14V4h-2M9 2.500h6v4H9zM9 13l2 2 4-4',
  leaf: 'M5 19C4 9 10 4 20 4c0 10-5 16-13 14M5 20c2-5 5-8 9-10',
  list: 'M8 6h12M8 12h12M8 18h12M4 6h.01M4 12h.01M4 18h.01',
  notice: 'M4 10v4h3l6 4V6L7 10zM16 9a4 4 0 010 6M18.500 6.500a8 8 0 010 11',
  people:
    'M9 4a3.500 3.500 0 100 7 3.500 3.500 0 000-7zM3 20c0-4 2.500-6 6-6s6 2 6 6M15.500 5a3 3 0 010 6M17 14c2.500.5 4 2.500 4 6',
  place:
    'M12 21s7-6.500 7-11.500a7 7 0 10-14 0C5 14.500 12 21 12 21zM12 7a2.500 2.500 0 100 5 2.500 2.500 0 000-5z',
  price:
    'M6 3h12v18l-3-2-3 2-3-2-3 2zM9.500 7L12 10.500 14.500 7M12 10.500V16M9.500 11h5M9.500 13.500h5',
  printer: 'M7 9V4h10v5M7 17H4V9h16v8h-3M7 14h10v6H7z',
  recycle:
    'M12 4l3 5M12 4L8.500 9.500M4 19l3-6M4 19h6M20 19h-6M20 19l-3-5M10 16.500L7.500 19l2.500 2.500',
  report: 'M6 3h9l4 4v14H6zM14 3v5h5M9 17v-3M12.500 17v-6M16 17v-4',
  route:
    'M6 21a2 2 0 100-4 2 2 0 000 4zM18 7a2 2 0 100-4 2 2 0 000 4zM8 19h8a3.500 3.500 0 000-7H8a3.500 3.500 0 010-7h8',
  scale: 'M5 20h14l-1.500-11h-11zM9 9a3 3 0 016 0M12 17v-3M12 14l2-1.500',
  scan: 'M4 8V5a1 1 0 011-1h3M16 4h3a1 1 0 011 1v3M20 16v3a1 1 0 01-1 1h-3M8 20H5a1 1 0 01-1-1v-3M4 12h16',
  search: 'M11 4a7 7 0 100 14 7 7 0 000-14zM16.200 16.200L21 21',
  send: 'M20 4L3 11l6 3 3 6zM9 14l5-5',
  store:
    'M4 9l1.500-5h13L20 9M4 9a2.700 2.700 0 005.300 0 2.700 2.700 0 005.400 0A2.700 2.700 0 0020 9M5.500 12v8h13v-8M10 20v-5h4v5',
  'store-add':
    'M4 9l1.500-5h13L20 9M4 9a2.700 2.700 0 005.300 0 2.700 2.700 0 005.400 0A2.700 2.700 0 0020 9M5.500 12v8H12M17.500 14v6M14.500 17h6',
  tag: 'M4 4h8l8 8-8 8-8-8zM8 8h.01',
  trace: 'M5 5h5v5H5zM14 5h5v5h-5zM5 14h5v5H5zM14 14h2v2M19 14v5h-5v-1',
  truck:
    'M3 6h11v10H3zM14 10h4l3 3v3h-7M7 19a2 2 0 100-4 2 2 0 000 4zM17 19a2 2 0 100-4 2 2 0 000 4z',
  'truck-in': 'M3 10l9-6 9 6v10H3zM12 9v7M9 13l3 3 3-3',
  'truck-out': 'M3 10l9-6 9 6v10H3zM12 16V9M9 12l3-3 3 3',
  warn: 'M12 4l9 16H3zM12 10v4M12 17v.01',
}

const svg = (width, height, body, view = `0 0 ${width} ${height}`) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${view}">${body}</svg>`
const stroked = (path, colour, width = 1.7) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const icon = (size, path, colour, width) =>
  svg(size, size, stroked(path, colour, width), '0 0 24 24')
const text = (x, y, size, colour, value, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${colour}" font-family="Noto Sans CJK SC, sans-serif" text-anchor="middle" ${more}>${value}</text>`

function save(path, data) {
  const file = new URL(path, root)
  mkdirSync(dirname(file.pathname), { recursive: true })
  writeFileSync(file, data)
}

for (const [name, path] of Object.entries(lines)) {
  save(`images/menu/${name}.svg`, icon(48, path, deep))
}

// Scenes.
const hills = (w, h, base) =>
  `<path d="M0 ${base}q${w * 0.2} -${h * 0.14} ${w * 0.42} -${h * 0.03}t${w * 0.58} -${h * 0.05}V${h}H0z" fill="${pale}"/>
   <path d="M0 ${base + h * 0.1}q${w * 0.3} -${h * 0.12} ${w * 0.6} 0t${w * 0.4} -${h * 0.02}V${h}H0z" fill="#A9E2C8"/>`
const lorry = (x, y, s) => `<g transform="translate(${x} ${y}) scale(${s})">
  <rect x="0" y="0" width="120" height="62" rx="8" fill="#fff"/><rect x="0" y="40" width="120" height="22" fill="${theme}"/>
  <path d="M126 16h30a6 6 0 015 3l15 22v21h-50z" fill="${deep}"/><path d="M134 24h20l11 17h-31z" fill="${tint}"/>
  <path d="M60 8c8 11 14 15 14 22a14 14 0 01-28 0c0-7 6-11 14-22z" fill="${theme}"/>
  <rect x="-4" y="60" width="184" height="8" rx="4" fill="#1D2129"/>
  <circle cx="32" cy="70" r="14" fill="#1D2129"/><circle cx="32" cy="70" r="6" fill="#fff"/>
  <circle cx="144" cy="70" r="14" fill="#1D2129"/><circle cx="144" cy="70" r="6" fill="#fff"/></g>`
const cloud = (x, y, s) =>
  `<g transform="translate(${x} ${y}) scale(${s})" fill="#fff"><circle cx="20" cy="20" r="14"/><circle cx="38" cy="14" r="18"/><circle cx="58" cy="20" r="14"/><rect x="18" y="18" width="42" height="16" rx="8"/></g>`

const logo = (x, y, s) => `<g transform="translate(${x} ${y}) scale(${s / 512})">
  <rect width="512" height="512" rx="112" fill="${theme}"/>
  <path d="M256 96c46 62 108 118 108 196a108 108 0 01-216 0c0-78 62-134 108-196z" fill="#fff"/>
  <path d="M208 300l36 36 66-74" fill="none" stroke="${theme}" stroke-width="30" stroke-linecap="round" stroke-linejoin="round"/></g>`

const stamp = (word, colour) =>
  svg(
    160,
    160,
    `<g transform="rotate(-18 80 80)" opacity=".82"><circle cx="80" cy="80" r="70" fill="none" stroke="${colour}" stroke-width="5"/><circle cx="80" cy="80" r="60" fill="none" stroke="${colour}" stroke-width="1.500"/>
     ${text(80, 92, 34, colour, word, 'font-weight="700"')}</g>`,
  )

const banner = (title, words, ground) =>
  svg(
    702,
    260,
    `<rect width="702" height="260" fill="${ground}"/><circle cx="610" cy="40" r="130" fill="#fff" opacity=".08"/><circle cx="90" cy="270" r="110" fill="#fff" opacity=".08"/>
     ${lorry(440, 118, 1.1)}
     <text x="40" y="106" font-size="40" font-weight="700" fill="#fff" font-family="Noto Sans CJK SC">${title}</text>
     <text x="40" y="152" font-size="22" fill="#fff" font-family="Noto Sans CJK SC">${words}</text>`,
  )

const face = (size, skin = pale) =>
  svg(
    size,
    size,
    `<rect width="48" height="48" fill="${skin}"/><circle cx="24" cy="19" r="8.500" fill="${deep}"/><path d="M8 48c0-11 7-17 16-17s16 6 16 17z" fill="${deep}"/>`,
    '0 0 48 48',
  )

/** The hazard signs of a waste label: black on white in a red frame. */
const hazard = (path) =>
  svg(
    160,
    160,
    `<rect x="80" y="6" width="104" height="104" transform="rotate(45 80 6)" fill="#fff" stroke="#D92B2B" stroke-width="6"/><g transform="translate(44 42) scale(3)">${stroked(path, '#111', 1.9)}</g>`,
  )

const tabs = {
  home: 'M4 11l8-7 8 7M6 10v10h12V10M10 20v-6h4v6',
  work: 'M4 4h7v7H4zM13 4h7v7h-7zM4 13h7v7H4zM13 13h7v7h-7z',
  ledger: 'M4 10h4v10H4zM10 4h4v16h-4zM16 8h4v12h-4z',
  mine: 'M12 4a4 4 0 100 8 4 4 0 000-8zM4 20c1-4 4-6 8-6s7 2 8 6',
  order: 'M6 3h12v18H6zM9 8h6M9 12h6M9 16h3',
  scan: lines.scan,
}

const pictures = {
  'logo.png': svg(256, 256, logo(0, 0, 256)),
  'login_bg.png': svg(
    780,
    472,
    `<rect width="780" height="472" fill="${tint}"/><circle cx="640" cy="110" r="52" fill="#FFE2A8"/>${cloud(90, 90, 1.6)}${cloud(430, 60, 1.1)}${hills(780, 472, 300)}${lorry(300, 250, 1.5)}`,
  ),
  'gg-title-bg.png': svg(
    560,
    180,
    `<path d="M0 24A24 24 0 0124 0h512a24 24 0 0124 24v156q-280 -60 -560 0z" fill="${deep}"/><circle cx="470" cy="50" r="90" fill="#fff" opacity=".08"/><g transform="translate(244 30) scale(3)">${stroked(lines.notice, '#fff')}</g>`,
  ),
  'images/system/socialSources/loginBg.png': svg(
    780,
    1688,
    `<rect width="780" height="1688" fill="${tint}"/><circle cx="620" cy="300" r="70" fill="#FFE2A8"/>${cloud(80, 260, 1.8)}${cloud(480, 420, 1.2)}
     ${logo(310, 520, 160)}${text(390, 760, 52, '#1D2129', 'Tolmara', 'font-weight="700" letter-spacing="2"')}${text(390, 816, 28, '#4E5969', '危险废物收集 · 转移 · 处置')}
     ${hills(780, 1688, 1320)}${lorry(230, 1250, 1.9)}`,
  ),
  'images/common/nodata.png': svg(
    272,
    272,
    `<ellipse cx="136" cy="224" rx="92" ry="12" fill="#EEF0F3"/><path d="M56 116l24-44h112l24 44v84a12 12 0 01-12 12H68a12 12 0 01-12-12z" fill="#fff" stroke="${grey}" stroke-width="5" stroke-linejoin="round"/><path d="M56 116h48a8 8 0 018 8 24 24 0 0048 0 8 8 0 018-8h48v84a12 12 0 01-12 12H68a12 12 0 01-12-12z" fill="${tint}" stroke="${grey}" stroke-width="5" stroke-linejoin="round"/><path d="M136 30v18M92 38l8 14M180 38l-8 14" stroke="${theme}" stroke-width="5" stroke-linecap="round"/>`,
  ),
  'images/common/map-no-data.png': svg(
    272,
    272,
    `<path d="M40 84l64-24 64 24 64-24v128l-64 24-64-24-64 24z" fill="${tint}" stroke="${grey}" stroke-width="5" stroke-linejoin="round"/><path d="M104 60v128M168 84v128" stroke="${grey}" stroke-width="5"/><path d="M136 160s40-36 40-66a40 40 0 10-80 0c0 30 40 66 40 66z" fill="${theme}"/><circle cx="136" cy="94" r="14" fill="#fff"/>`,
  ),
  'images/common/menhu.png': icon(
    48,
    'M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM14 14h6v6h-6z',
    '#1D2129',
  ),
  'images/common/quanbu.png': icon(
    96,
    'M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM17 14a3 3 0 100 6 3 3 0 000-6z',
    deep,
  ),
  'images/common/taizhang.png': svg(
    160,
    160,
    `<rect width="160" height="160" rx="36" fill="${tint}"/><g transform="translate(32 32) scale(4)">${stroked(lines.book, deep)}</g>`,
  ),
  'images/common/tongzhi@2x.png': icon(48, lines.notice, deep),
  'images/common/yujingindex.png': icon(96, lines.warn, '#A85B00'),
  'images/common/touxiang@2x.png': face(144),
  'images/common/no1.png': medal('1', '#E8A317'),
  'images/common/no2.png': medal('2', '#8A94A3'),
  'images/common/no3.png': medal('3', '#B8713A'),
  'images/common/login-icon.png': svg(160, 160, logo(0, 0, 160)),
  // Repeated over tables whose prices are still to be approved.
  'images/common/shenpibg.png': svg(
    320,
    200,
    `<g transform="rotate(-22 160 100)" opacity=".16">${text(160, 112, 34, '#1D2129', '审批中')}</g>`,
  ),
  'images/common/weixi_pay.png': svg(
    96,
    96,
    `<rect width="96" height="96" rx="22" fill="#1AAD19"/><path d="M26 50l16 16 30-34" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>`,
  ),
  'images/common/dayinchenggong.png': svg(
    480,
    300,
    `<rect width="480" height="300" rx="20" fill="${tint}"/><rect x="130" y="110" width="220" height="100" rx="14" fill="${deep}"/><rect x="160" y="50" width="160" height="70" fill="#fff"/><rect x="160" y="170" width="160" height="100" rx="4" fill="#fff"/><path d="M206 218l26 26 46-50" fill="none" stroke="${theme}" stroke-width="14" stroke-linecap="round" stroke-linejoin="round"/><circle cx="324" cy="136" r="7" fill="#fff"/>`,
  ),
  'images/common/FSX.png': hazard(
    'M5 4l5 5M3 7l3 3M12 10v2M12 14v2M6 20h12M14 4l5 5M17 10v3M4 17h16',
  ),
  'images/common/DX.png': hazard(
    'M12 3a6 6 0 00-6 6c0 2 1 3.500 2.500 4.500V16h7v-2.500C17 12.500 18 11 18 9a6 6 0 00-6-6zM9.500 9.500h.01M14.500 9.500h.01M5 17l14 5M19 17L5 22',
  ),
  'images/common/YR.png': hazard(
    'M12 2c4 4 6 7 6 11a6 6 0 01-12 0c0-2 1-4 2.500-5 0 2 .5 3 1.500 3.500C10 8 10.500 5 12 2zM5 22h14',
  ),
  'images/common/FYX.png': hazard(
    'M12 3v5M12 14v5M4 11h5M15 11h5M6.500 5.500L10 9M17.500 5.500L14 9M6.500 16.500L10 13M17.500 16.500L14 13',
  ),
  'images/system/socialSources/common/touxiang.png': face(160),
  'images/system/socialSources/common/danwei.png': svg(
    160,
    160,
    `<rect width="160" height="160" fill="${tint}"/><g transform="translate(32 32) scale(4)">${stroked(lines.store, deep)}</g>`,
  ),
  'images/system/socialSources/common/cangku@2x.png': icon(
    48,
    'M3 10l9-6 9 6v10H3zM8 20v-7h8v7M8 16.500h8',
    deep,
  ),
  'images/system/socialSources/common/benner1.png': banner(
    '规范收集',
    '每一公斤危废，来去有据',
    deep,
  ),
  'images/system/socialSources/common/benner2.png': banner(
    '安全运输',
    '出车检查，一路平安',
    '#1F6FB5',
  ),
  'images/system/socialSources/common/benner3.png': banner(
    '阳光计价',
    '称重清楚，结算放心',
    '#8A5A00',
  ),
  'images/system/driver/banner1.png': banner('平安出车', '证件、车况、标识逐项核对', deep),
  'images/system/driver/banner2.png': banner('全程可溯', '联单、轨迹、磅单相互印证', '#1F6FB5'),
  'images/system/socialSources/yitongguo@2x.png': stamp('已通过', theme),
  'images/system/socialSources/yiwancheng@2x.png': stamp('已完成', theme),
  'images/system/socialSources/daichuli@2x.png': stamp('待处理', '#FF9600'),
  'images/system/socialSources/yibohui@2x.png': stamp('已驳回', '#F8564C'),
  'images/system/socialSources/yichehui@2x.png': stamp('已撤回', '#86909C'),
  'images/system/socialSources/yizuofei.png': stamp('已作废', '#86909C'),
  'images/system/socialSources/shenhezhong@2x.png': stamp('审核中', '#FF9600'),
}
for (const [name, path] of Object.entries({ ...tabs, index: tabs.home })) {
  pictures[`images/tabbar/${name}.png`] = icon(72, path, '#67707E')
  pictures[`images/tabbar/${name}_true.png`] = icon(72, path, deep, 2)
}

function medal(place, colour) {
  return svg(
    72,
    72,
    `<path d="M20 4h12l8 22h-12zM52 4H40l-8 22h12z" fill="${theme}"/><circle cx="36" cy="44" r="22" fill="${colour}"/>${text(36, 53, 26, '#fff', place, 'font-weight="700"')}`,
  )
}

// Placeholder photos for the sample data.
save(
  'images/demo/gate.svg',
  svg(
    480,
    360,
    `<rect width="480" height="360" fill="#DCE8F2"/><rect y="270" width="480" height="90" fill="#B9BEC7"/><rect x="60" y="90" width="360" height="190" fill="#F7F3EA"/><rect x="50" y="70" width="380" height="50" fill="${deep}"/>${text(240, 106, 30, '#fff', '汽车维修 · 轮胎 · 电瓶', 'font-weight="700"')}<rect x="90" y="150" width="130" height="130" fill="#8FA3B5"/><path d="M90 176h130M90 202h130M90 228h130M90 254h130" stroke="#7A8EA1" stroke-width="3"/><rect x="260" y="150" width="120" height="80" fill="#A9C7DD"/>`,
  ),
)

// The first screens load over a weak connection; as SVG these are a tenth of the size.
for (const path of ['login_bg.png', 'images/system/socialSources/loginBg.png']) {
  save(path.replace('.png', '.svg'), pictures[path])
}

const browser = await chromium.launch({ executablePath: findBrowser() })
const page = await browser.newPage()
for (const [path, drawing] of Object.entries(pictures)) {
  const [, width, height] = /width="(\d+)" height="(\d+)"/.exec(drawing).map(Number)
  await page.setViewportSize({ width, height })
  await page.setContent(`<body style="margin:0;line-height:0">${drawing}`)
  const isIcon = width < 400
  save(path, await page.screenshot({ omitBackground: isIcon }))
  // Flat drawings need few colours, so a palette cuts them to a fifth of the size.
  const file = fileURLToPath(new URL(path, root))
  if (!isIcon) spawnSync('convert', [file, '-strip', '-colors', '64', `PNG8:${file}`])
}
await browser.close()
