/* Runs first in every national page. The relay writes the setup into the last line. */
;(function (setup) {
  if (window.__appReporting) return

  // The app listens only to the page that it frames, so a page's inner frames report through it.
  var outerSend
  try {
    outerSend = window.parent.__appReporting
  } catch {
    // The parent is the app.
  }

  function send(message) {
    if (outerSend) return outerSend(message)
    var address = 'app://webview/callback?data=' + encodeURIComponent(JSON.stringify(message))
    if (window.parent !== window) window.parent.postMessage(address, setup.appOrigin)
  }
  window.__appReporting = send

  if (document.currentScript && document.currentScript.hasAttribute('data-failed')) {
    if (!outerSend) send({ type: 'loadFailed' })
    return
  }

  function targetOf(url) {
    var text = String(url)
    return setup.targets.find(function (path) {
      return text.indexOf(path) >= 0
    })
  }

  function reportResponse(method, url, status, text) {
    var about = { method: String(method || 'GET').toUpperCase(), apiUrl: String(url) }
    try {
      var data = JSON.stringify(JSON.parse(text))
      send(
        Object.assign(
          { type: 'apiResponse', matchedPath: targetOf(url), status: status, data: data },
          about,
        ),
      )
    } catch {
      send(Object.assign({ type: 'apiResponseError', error: 'JSON解析失败' }, about))
    }
  }

  function reportFailure(method, url, error) {
    var upper = String(method || 'GET').toUpperCase()
    send({ type: 'apiRequestFail', method: upper, apiUrl: String(url), error: error })
  }

  window.alert = function (text) {
    if (/确认|成功|完成/.test(String(text))) {
      send({ type: 'alertConfirm', alertMessage: String(text), timestamp: Date.now() })
    }
  }

  var attempts = 0
  function watchSave() {
    var button = document.getElementById('save')
    if (button) {
      button.addEventListener('click', function () {
        send({ type: 'buttonClick', buttonId: 'save' })
      })
    } else if (attempts++ < 8) {
      setTimeout(watchSave, 1000)
    }
  }
  watchSave()

  var plainFetch = window.fetch
  if (plainFetch) {
    window.fetch = function (input, options) {
      var url = input && input.url ? input.url : input
      var method = (options && options.method) || (input && input.method)
      var pending = plainFetch.apply(this, arguments)
      if (!targetOf(url)) return pending
      return pending.then(
        function (reply) {
          reply
            .clone()
            .text()
            .then(function (text) {
              reportResponse(method, url, reply.status, text)
            })
          return reply
        },
        function (error) {
          reportFailure(method, url, '请求失败')
          throw error
        },
      )
    }
  }

  var plainOpen = XMLHttpRequest.prototype.open
  XMLHttpRequest.prototype.open = function (method, url) {
    if (targetOf(url)) {
      this.addEventListener('load', function () {
        // Reading responseText throws when the page asked for parsed JSON.
        var text = this.responseType === 'json' ? JSON.stringify(this.response) : this.response
        reportResponse(method, url, this.status, text)
      })
      this.addEventListener('error', function () {
        reportFailure(method, url, 'XHR错误')
      })
    }
    return plainOpen.apply(this, arguments)
  }

  // The app asks after each load, since it cannot see which document the frame holds.
  window.addEventListener('message', function (event) {
    if (event.origin !== setup.appOrigin || event.data !== 'app://webview/ping') return
    event.stopImmediatePropagation()
    send({ type: 'ready' })
  })
  if (!outerSend) send({ type: 'ready' })
})(__SETUP__)
