// For web pages that the app shows. Load it from the app's own address: only that address may call the page.
//   appBridge.send('toast', { title: '你好' })
//   window.onPaid = result => ...      the app calls global functions by name
{
  const app = new URL(document.currentScript.src).origin

  addEventListener('message', ({ source, origin, data }) => {
    if (source !== parent || origin !== app || typeof data?.call !== 'string') return
    const called = data.call && window[data.call]
    const isDone = typeof called === 'function'
    parent.postMessage({ called: data.id, isDone }, app)
    if (isDone) called(...data.args)
  })

  window.appBridge = { send: (action, params) => parent.postMessage({ action, params }, app) }
}
