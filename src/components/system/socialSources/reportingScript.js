/* Runs inside the pages of the national system; the paths of a save are written into its last line. */
;(function (targets) {
  if (window.__appReporting) return
  window.__appReporting = true

  function send(message) {
    try {
      var frame = document.createElement('iframe')
      frame.style.display = 'none'
      frame.src = 'app://webview/callback?data=' + encodeURIComponent(JSON.stringify(message))
      document.body.appendChild(frame)
      setTimeout(function () {
        frame.remove()
      }, 300)
    } catch {
      // The page goes on without the app.
    }
  }

  function targetOf(url) {
    var text = String(url)
    return targets.find(function (path) {
      return text.indexOf(path) >= 0
    })
  }

  function tell(method, url, status, text) {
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

  function tellFailure(method, url, error) {
    var upper = String(method || 'GET').toUpperCase()
    send({ type: 'apiRequestFail', method: upper, apiUrl: String(url), error: error })
  }

  window.alert = function (text) {
    if (/确认|成功|完成/.test(String(text))) {
      send({ type: 'alertConfirm', alertMessage: String(text), timestamp: Date.now() })
    }
  }

  var looked = 0
  function watchSave() {
    var button = document.getElementById('save')
    if (button) {
      button.addEventListener('click', function () {
        send({ type: 'buttonClick', buttonId: 'save' })
      })
    } else if (looked++ < 8) {
      setTimeout(watchSave, 1000)
    }
  }
  watchSave()

  var plainFetch = window.fetch
  if (plainFetch) {
    window.fetch = function (input, options) {
      var url = input && input.url ? input.url : input
      var method = (options && options.method) || (input && input.method)
      var answer = plainFetch.apply(this, arguments)
      if (!targetOf(url)) return answer
      return answer.then(
        function (reply) {
          reply
            .clone()
            .text()
            .then(function (text) {
              tell(method, url, reply.status, text)
            })
          return reply
        },
        function (error) {
          tellFailure(method, url, '请求失败')
          throw error
        },
      )
    }
  }

  var plainOpen = XMLHttpRequest.prototype.open
  XMLHttpRequest.prototype.open = function (method, url) {
    if (targetOf(url)) {
      this.addEventListener('load', function () {
        tell(method, url, this.status, this.responseText)
      })
      this.addEventListener('error', function () {
        tellFailure(method, url, 'XHR错误')
      })
    }
    return plainOpen.apply(this, arguments)
  }
})(__SAVE_PATHS__)
