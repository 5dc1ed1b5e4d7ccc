/*
 * Runs first in every national page. The relay writes the setup into the last line.
 *
 * The outermost page's copy also hooks all inner frames. The app listens only to that page, its
 * code outlives a dialog's frame, and the sandbox lets only it navigate every national frame.
 */
;(function (setup) {
  // Old pages use some of these names for globals of their own.
  const { parent, JSON, Object, Proxy, Reflect, URL, TextDecoder, FormData, DataTransfer } = window
  const PlainRequest = window.XMLHttpRequest

  /** Returns nothing where `read` throws, as it does on a window of another origin. */
  function attempt(read) {
    try {
      return read()
    } catch {
      return undefined
    }
  }

  const adoptByOuter = attempt(() => parent.__appReporting) || window.__appReporting
  if (adoptByOuter) return adoptByOuter(window)

  // The browser's own "open in new tab" cannot be prevented, and nothing would hear a save there.
  if (parent === window) {
    window.stop()
    document.documentElement.innerHTML =
      '<meta name="viewport" content="width=device-width">' +
      '<p>在此保存的联单不会记录到订单。请关闭本页，回到应用中填写。</p>'
    return
  }

  function send(message) {
    const address = 'app://webview/callback?data=' + encodeURIComponent(JSON.stringify(message))
    parent.postMessage(address, setup.appOrigin)
  }

  if (document.currentScript && document.currentScript.hasAttribute('data-failed')) {
    return send({ type: 'loadFailed' })
  }

  /**
   * Replaces a method. The wrapper gets `this`, the arguments and a call of the original, which
   * takes the same arguments unless given others.
   */
  function wrap(owner, name, wrapper) {
    const plain = owner[name]
    owner[name] = function (...args) {
      return wrapper(this, args, (...others) => plain.apply(this, others.length ? others : args))
    }
  }

  // Writes. The browser repeats a request whose connection breaks without a response, and the relay
  // knows the repeat by this header. Another origin might refuse a request for it.

  const writeIdHeader = 'X-Write-Id'

  const newWriteId = () => window.crypto.getRandomValues(new Uint32Array(4)).join('-')

  function isOwnWrite(view, method, url) {
    const isRead = /^(GET|HEAD)$/i.test(method) && !saveOf(method, url)
    return !isRead && create(view.document, 'a', { href: url }).origin === window.location.origin
  }

  /** Returns the arguments of a `fetch` that writes, with the header. */
  function namedWrite(view, args) {
    const request = attempt(() => new view.Request(...args))
    if (!request) return args
    request.headers.set(writeIdHeader, newWriteId())
    return [request]
  }

  // Saves. Each is reported before the page hears of it, since the page may then close its frame.

  /** Marks the relay's own response when the national system gave none. */
  const failedHeader = 'x-relay-failed'

  /** Describes a request if it is a save. */
  function saveOf(method, url) {
    const apiUrl = String(url)
    const matchedPath = setup.targets.find((path) => apiUrl.includes(path))
    return matchedPath && { method: String(method || 'GET').toUpperCase(), apiUrl, matchedPath }
  }

  function reportError(type, { method, apiUrl }, error) {
    send({ type, method, apiUrl, error })
  }

  function reportResponse(save, status, readText) {
    const data = attempt(() => JSON.stringify(JSON.parse(readText())))
    if (data) send({ type: 'apiResponse', ...save, status, data })
    else reportError('apiResponseError', save, 'JSON解析失败')
  }

  const decode = (bytes) =>
    attempt(() => new TextDecoder('utf-8', { fatal: true }).decode(bytes)) ||
    new TextDecoder('gbk').decode(bytes)

  function hookFetch(view) {
    wrap(view, 'fetch', (_, [input, options], plain) => {
      const request = input && input.url ? input : { url: input }
      const method = (options && options.method) || request.method || 'GET'
      const save = saveOf(method, request.url)
      const isWrite = isOwnWrite(view, method, request.url)
      const sending = isWrite ? plain(...namedWrite(view, [input, options])) : plain()
      if (!save) return sending
      const fail = () => reportError('apiRequestFail', save, '请求失败')
      return sending.then(
        async (reply) => {
          const report = (bytes) => reportResponse(save, reply.status, () => decode(bytes))
          if (reply.headers.has(failedHeader)) fail()
          else await reply.clone().arrayBuffer().then(report, fail)
          return reply
        },
        (error) => {
          fail()
          throw error
        },
      )
    })
  }

  /** A request is the only way to read a blob without waiting. */
  function readBlob(blob, type) {
    const address = URL.createObjectURL(blob)
    const reader = new PlainRequest()
    reader.open('GET', address, false)
    reader.overrideMimeType(type || 'text/plain')
    reader.send()
    URL.revokeObjectURL(address)
    return reader.responseText
  }

  function responseText(request) {
    const { responseType, response } = request
    if (responseType === 'json') return response === null ? '' : JSON.stringify(response)
    if (responseType === 'arraybuffer') return decode(response)
    if (responseType === 'blob')
      return readBlob(response, request.getResponseHeader('content-type'))
    return response
  }

  /** The save that each request object is open for, until it is reported. */
  const openSaves = new WeakMap()

  function reportIfDone(request) {
    const save = openSaves.get(request)
    if (!save || request.readyState !== 4) return
    openSaves.delete(request)
    const isAnswered = request.status && !request.getResponseHeader(failedHeader)
    if (isAnswered) reportResponse(save, request.status, () => responseText(request))
    else reportError('apiRequestFail', save, 'XHR错误')
  }

  function hookRequests(view) {
    const { prototype } = view.XMLHttpRequest
    // Listeners run in the order of their arrival, and pages set theirs before `open`.
    view.XMLHttpRequest = new Proxy(view.XMLHttpRequest, {
      construct(...args) {
        const request = Reflect.construct(...args)
        request.addEventListener('readystatechange', () => reportIfDone(request))
        return request
      },
    })
    wrap(prototype, 'open', (request, [method, url], plain) => {
      openSaves.set(request, saveOf(method, url))
      plain()
      if (isOwnWrite(view, method, url)) request.setRequestHeader(writeIdHeader, newWriteId())
    })
    wrap(prototype, 'abort', (request, _, plain) => {
      openSaves.delete(request)
      return plain()
    })
    // A synchronous request that fails fires no event.
    wrap(prototype, 'send', (request, _, plain) => {
      try {
        return plain()
      } finally {
        reportIfDone(request)
      }
    })
  }

  function hookAlert(view) {
    view.alert = (text) => {
      if (!/确认|成功|完成/.test(String(text))) return
      send({ type: 'alertConfirm', alertMessage: String(text), timestamp: Date.now() })
    }
  }

  /** Setting the domain would throw here, and all national frames have one origin anyway. */
  function hookDomain(view) {
    Object.defineProperty(view.Document.prototype, 'domain', { set() {} })
  }

  const onSaveClick = () => send({ type: 'buttonClick', buttonId: 'save' })

  function watchSaveButton(page, retries) {
    const button = page.getElementById('save')
    if (button) button.addEventListener('click', onSaveClick)
    else if (retries) setTimeout(() => watchSaveButton(page, retries - 1), 1000)
  }

  // Targets. As in a web view, the outermost national page is the top window and the only one.

  /** Returns a window and all frames within it. */
  function windowsIn(view) {
    const frames = attempt(() => [...view.document.querySelectorAll('iframe, frame')]) || []
    return [view].concat(...frames.map((frame) => windowsIn(frame.contentWindow)))
  }

  const hasFrame = (view, name) =>
    windowsIn(view).some(
      (one) =>
        attempt(() => one.name === name) ||
        // A frame that shows another origin hides its name, but its parent finds it by that name.
        attempt(() => one.parent[name] === one && one !== window),
    )

  /**
   * Returns the window from which `target` must be opened, and its name there. Returns nothing
   * when the browser gets it right: a sandboxed frame may navigate itself and its own frames.
   */
  function routeOf(view, target) {
    const keyword = target.toLowerCase()
    if (!target || keyword === '_self') return undefined
    if (keyword === '_parent' && view !== window) return { from: view.parent, target: '_self' }
    if (!/^_(top|parent|blank)$/.test(keyword)) {
      if (hasFrame(view, target)) return undefined
      if (hasFrame(window, target)) return { from: window, target }
    }
    return { from: window, target: '_self' }
  }

  function create(page, tag, properties) {
    return Object.assign(page.createElement(tag), properties)
  }

  /** Resolves an address with the base and the charset of the page that wrote it. */
  const resolve = (page, href) => create(page, 'a', { href }).href

  function follow({ from, target }, href) {
    create(from.document, 'a', { href, target }).click()
  }

  /** Submits a copy of a form from another window. */
  function submitCopy({ from, target }, form, submitter) {
    const setting = (name) =>
      (submitter && submitter.getAttribute('form' + name)) || form.getAttribute(name) || ''
    const page = form.ownerDocument
    const copy = create(from.document, 'form', {
      hidden: true,
      target,
      action: resolve(page, setting('action') || page.URL),
      method: setting('method'),
      enctype: setting('enctype'),
      acceptCharset: form.getAttribute('accept-charset') || page.characterSet,
    })
    const fields = [...new FormData(form, submitter)].map(([name, value]) => {
      if (typeof value === 'string') return create(page, 'input', { type: 'hidden', name, value })
      const chosen = new DataTransfer()
      if (value.name) chosen.items.add(value)
      return create(page, 'input', { type: 'file', name, files: chosen.files })
    })
    from.document.documentElement.appendChild(copy).append(...fields)
    from.HTMLFormElement.prototype.submit.call(copy)
    setTimeout(() => from.Element.prototype.remove.call(copy))
  }

  /**
   * Redirects the link or form that is about to open. Returns true when `openFrom` has opened it
   * from another window, and the browser must not.
   */
  function redirect(element, attribute, openFrom) {
    const page = element.ownerDocument
    if (!page.defaultView) return false
    const own = element.getAttribute(attribute)
    const base = page.querySelector('base[target]')
    const route = routeOf(page.defaultView, own || (base ? base.target : ''))
    if (!route) return false
    if (route.from !== page.defaultView) {
      openFrom(route)
      return true
    }
    element.setAttribute(attribute, route.target)
    setTimeout(() => {
      if (element.getAttribute(attribute) !== route.target) return
      if (own === null) element.removeAttribute(attribute)
      else element.setAttribute(attribute, own)
    })
    return false
  }

  function redirectForm(form, submitter) {
    const submit = (route) => submitCopy(route, form, submitter)
    return submitter && submitter.hasAttribute('formtarget')
      ? redirect(submitter, 'formtarget', submit)
      : redirect(form, 'target', submit)
  }

  function redirectLink(path) {
    const link = path.find((node) => /^(A|AREA)$/.test(node.tagName) && node.href)
    if (!link || link.hasAttribute('download') || link.isContentEditable) return false
    return redirect(link, 'target', (route) => follow(route, link.href))
  }

  /** Acts after the page's last handler, since handlers read, set and cancel targets. */
  function onAction(event) {
    const path = event.composedPath()
    const last = event.bubbles ? path[path.length - 1] : path[0]
    function afterHandlers(current) {
      if (current !== event || event.defaultPrevented) return
      if (!event.cancelBubble && event.currentTarget !== last) return
      const isOpened =
        event.type === 'click'
          ? redirectLink(path)
          : event.isTrusted && redirectForm(event.target, event.submitter || undefined)
      if (isOpened) event.preventDefault()
    }
    for (const node of path) node.addEventListener(event.type, afterHandlers)
    setTimeout(() => path.forEach((node) => node.removeEventListener(event.type, afterHandlers)))
  }

  /** Stands in for an opened window, whose location the sandbox would not let the opener set. */
  function handleOf(opened, go) {
    const forward = (real, overrides, address) =>
      new Proxy(overrides, {
        get(_, name) {
          if (Object.keys(overrides).includes(name)) return overrides[name]
          return typeof real[name] === 'function' ? real[name].bind(real) : real[name]
        },
        set(_, name, value) {
          if (name === address) go(value)
          else real[name] = value
          return true
        },
      })
    const location = forward(opened.location, { assign: go, replace: go }, 'href')
    return forward(opened, { location }, 'location')
  }

  function hookTargets(view) {
    wrap(view, 'open', (_, [url, name], plain) => {
      const route = routeOf(view, String(name || '_blank'))
      if (!route) return plain()
      const go = (address) => follow(route, resolve(view.document, address))
      if (url && url !== 'about:blank') go(url)
      return handleOf(route.target === '_self' ? route.from : window.open('', route.target), go)
    })
    wrap(view.HTMLFormElement.prototype, 'submit', (form, _, plain) => {
      if (!redirectForm(form)) plain()
    })
    // The click of a link that is not in the document never reaches the window.
    function watchDetached(node, _, plain) {
      if (node && node.isConnected === false) {
        node.getRootNode().addEventListener('click', onAction, true)
      }
      return plain()
    }
    wrap(view.HTMLElement.prototype, 'click', watchDetached)
    wrap(view.EventTarget.prototype, 'dispatchEvent', watchDetached)
  }

  // Frames. One that a script writes does not come through the relay, so it has no copy of this.

  function adoptAll() {
    for (const view of windowsIn(window)) attempt(() => adopt(view))
  }

  /** The app asks after each load, since it cannot see which document the frame holds. */
  function onMessage(event) {
    if (event.origin !== setup.appOrigin || event.data !== 'app://webview/ping') return
    event.stopImmediatePropagation()
    send({ type: 'ready' })
  }

  function onLoad({ target }) {
    if (/^I?FRAME$/.test(target.tagName)) adoptAll()
  }

  /** Hooks a window once. Its listeners are added again, because rewriting a document drops them. */
  function adopt(view) {
    view.addEventListener('click', onAction, true)
    view.addEventListener('submit', onAction, true)
    view.addEventListener('message', onMessage)
    view.document.addEventListener('load', onLoad, true)
    if (view.__appReporting) return
    view.__appReporting = adopt
    for (const hook of [hookFetch, hookRequests, hookAlert, hookDomain, hookTargets]) hook(view)
    watchSaveButton(view.document, 8)
    for (const name of ['open', 'write', 'writeln']) {
      wrap(view.Document.prototype, name, (_page, _, plain) => {
        const result = plain()
        adoptAll()
        return result
      })
    }
  }

  adopt(window)
  send({ type: 'ready' })
})(__SETUP__)
