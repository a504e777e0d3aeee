import { readFileSync } from 'node:fs'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { useBrowser } from './browser'
import type {} from './fixtures/host/page'
import { serveHostPage } from './fixtures/host/serve'

const { openPhone } = useBrowser()
let page: Awaited<ReturnType<typeof serveHostPage>>
beforeAll(async () => {
  page = await serveHostPage()
})
afterAll(() => page?.close())

const open = () => openPhone('', { address: page.address, permissions: ['microphone'] })

it('keeps the database over a reload, for the newest window alone', async () => {
  const first = await open()
  await first.evaluate(async () => {
    const db = await host.openDatabase()
    await db.batch([{ sql: 'create table note (text)' }, { sql: 'insert into note values (?)', many: [['a'], ['b']] }])
    await db.transaction(tx => tx.query("insert into note values ('c')"))
    Object.assign(window, { db })
  })
  const second = await first.context().newPage()
  await second.goto(page.address)
  const count = async () => {
    const [row] = await (await host.openDatabase()).query('select count(*) as n from note')
    return row!.n
  }
  expect(await second.evaluate(count)).toBe(3)
  await first.waitForFunction(() => host.databasesTaken === 1)
  const refusal = () => (window as any).db.query('select 1').catch((error: any) => error.errMsg)
  expect(await first.evaluate(refusal)).toContain('another window')
  await first.reload()
  expect(await first.evaluate(count)).toBe(3)
})

it('keeps the database in memory where the browser keeps no files', async () => {
  const phone = await open()
  await phone.context().route(/worker/, async route => {
    const answer = await route.fetch()
    const refuse = `StorageManager.prototype.getDirectory = () => Promise.reject(new DOMException('', 'SecurityError'));`
    await route.fulfill({ response: answer, body: refuse + (await answer.text()) })
  })
  const rows = await phone.evaluate(async () => {
    const db = await host.openDatabase()
    await db.batch([{ sql: 'create table note (text)' }, { sql: 'insert into note values (?)', many: [['a']] }])
    return db.query('select text from note')
  })
  expect(rows).toEqual([{ text: 'a' }])
})

it('starts anew in place of a damaged database', async () => {
  const phone = await open()
  const tables = await phone.evaluate(async () => {
    const db = await host.openDatabase()
    await db.query('create table note (text)')
    await db.close()

    async function overwrite(folder: FileSystemDirectoryHandle) {
      for await (const entry of folder.values()) {
        if (entry instanceof FileSystemDirectoryHandle) await overwrite(entry)
        else if (entry instanceof FileSystemFileHandle && (await entry.getFile()).size > 4096) {
          const writer = await entry.createWritable({ keepExistingData: true })
          await writer.write({ type: 'write', position: 4096, data: 'x'.repeat(8192) })
          await writer.close()
        }
      }
    }
    await overwrite(await navigator.storage.getDirectory())
    return (await host.openDatabase()).query('select * from sqlite_master')
  })
  expect(tables).toEqual([])
})

it('draws the beginning of a film, however busy the phone is', async () => {
  const phone = await open()
  const film = `data:video/webm;base64,${readFileSync('tests/fixtures/clip.webm', 'base64')}`
  const darkest = await phone.evaluate(async film => {
    await host.files.write('_doc/clip.webm', film)
    const dot = new OffscreenCanvas(1, 1).getContext('2d')!
    async function brightness() {
      const frame = await fetch(await host.files.url(await host.media.videoFrame('_doc/clip.webm', 0)))
      dot.drawImage(await createImageBitmap(await frame.blob()), 0, 0, 1, 1)
      return dot.getImageData(0, 0, 1, 1).data[0]!
    }
    const seen: number[] = []
    for (let round = 0; round < 20; round++) seen.push(...(await Promise.all([1, 2, 3, 4].map(brightness))))
    return Math.min(...seen)
  }, film)
  expect(darkest).toBeGreaterThan(200)
})

it('keeps private files over a reload', async () => {
  const phone = await open()
  await phone.evaluate(async () => {
    await host.files.write('_doc/a/one.txt', new Blob(['你好']))
    await host.files.write('_doc/a/one.txt', new Blob(['云栖屿']))
    await host.files.copy('_doc/a/one.txt', '_doc/a/two.txt')
    await host.files.move('_doc/a/two.txt', '_doc/a/b/three.txt')
    await host.files.write('_doc/a/dot.gif', 'data:image/gif;base64,R0lGODlhAQABAAAAACw=')
  })
  await phone.reload()
  const seen = await phone.evaluate(async () => {
    const { files } = host
    await files.remove('_doc/a/dot.gif')
    await files.remove('_doc/never/was')
    const address = await files.url('_doc/a/one.txt')
    const missing = await files.read('_doc/a/two.txt').catch(error => error.errMsg)
    return {
      list: await files.list('_doc/a'),
      moved: await files.read('_doc/a/b/three.txt'),
      size: await files.size('_doc/a/one.txt'),
      digest: await files.digest('_doc/a/one.txt'),
      shown: await (await fetch(address)).text(),
      missing,
      outside: await files.write('_doc/../x', new Blob()).catch(() => 'refused'),
    }
  })
  expect(seen).toEqual({
    list: ['_doc/a/one.txt'],
    moved: '云栖屿',
    size: 9,
    digest: '1e6daf3c18fe3bad98044dc71be366f3a37ce04b23d8d16fe4d360450c19b347',
    shown: '云栖屿',
    missing: 'files.read:fail no such file: _doc/a/two.txt',
    outside: 'refused',
  })
})

it('uploads, downloads and talks over a socket, until the network is gone', async () => {
  const phone = await open()
  const seen = await phone.evaluate(async () => {
    const { files, http } = host
    const progress: number[] = []
    await files.write('_doc/up.txt', new Blob(['content'.repeat(50_000)]))
    const upload = await http.upload({
      url: '/echo',
      path: '_doc/up.txt',
      name: 'file',
      form: { key: 'k' },
      onProgress: percent => progress.push(percent),
    })
    const stuck = await http
      .upload({ url: '/silent', path: '_doc/up.txt', name: 'file', timeout: 200 })
      .catch(error => error.errMsg)
    const download = await http.download({ url: location.href, to: '_doc/down.html' })
    const missing = await http.download({ url: '/nothing' })

    const socket = http.socket('/')
    const heard = await new Promise(resolve => {
      socket.onOpen = () => socket.send('hello')
      socket.onMessage = resolve
    })
    const closed = new Promise(resolve => (socket.onClose = () => resolve('closed')))
    window.standIn!.network('none')
    const failure = await http.request({ method: 'GET', url: '/' }).catch(error => error.errMsg)
    return {
      fields: [...upload.body.form.matchAll(/name="(\w+)"/g)].map(match => match[1]),
      last: progress.at(-1),
      stuck,
      download,
      downloaded: (await files.read('_doc/down.html')).includes('<title>Host layer'),
      missing,
      heard,
      closed: await closed,
      failure,
    }
  })
  expect(seen).toEqual({
    fields: ['key', 'file'],
    last: 100,
    stuck: 'request:fail timeout',
    download: { status: 200, path: '_doc/down.html' },
    downloaded: true,
    missing: { status: 404, path: '' },
    heard: 'heard hello',
    closed: 'closed',
    failure: 'request:fail abort',
  })
})

it('records sound and plays it; the limit ends a recording that nobody stops', async () => {
  const phone = await open()
  await phone.mouse.click(5, 5) // browsers play sound only after a tap
  const seen = await phone.evaluate(async () => {
    const { player, recorder } = host.media
    const begun = new Promise<void>(resolve => {
      const { start } = MediaRecorder.prototype
      MediaRecorder.prototype.start = function () {
        start.call(this)
        resolve()
      }
    })
    const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
    recorder.start({ duration: 300, sampleRate: 44_100, format: 'aac' })
    await begun // the microphone may be late
    await wait(2000)
    const limited = await recorder.stop()
    const ended = new Promise(resolve => {
      player.on('ended', () => resolve('ended'))
      player.on('error', () => resolve('error'))
    })
    await player.play(limited.tempFilePath)
    return { ...limited, ended: await ended, twice: await recorder.stop().catch(error => error.errMsg) }
  })
  expect(seen.duration).toBeGreaterThan(250)
  expect(seen.duration).toBeLessThan(1900)
  expect(seen.fileSize).toBeGreaterThan(100)
  expect(seen).toMatchObject({ ended: 'ended', twice: 'stopRecord:fail not recording' })
})

it('picks pictures in a real dialog, and tells when the user backs out', async () => {
  const phone = await open()
  const pick = async (paths: string[]) => {
    const dialog = phone.waitForEvent('filechooser')
    const picked = phone.evaluate(() =>
      host.media.pickImages({ count: 2, source: ['album'], extension: ['png', 'jpg'] }).then(
        async ({ tempFiles: [file], tempFilePaths }) => {
          const { width, height } = await host.media.imageInfo(tempFilePaths[0]!)
          const { name, type, pixels } = file!
          return { name, type, pixels, count: tempFilePaths.length, width, height }
        },
        error => ({ ...error }),
      ),
    )
    await (await dialog).setFiles(paths)
    return picked
  }
  expect(await pick(['public/content/gifts/rose.png', 'public/content/gifts/teddy-bear.png'])).toEqual({
    name: 'rose.png',
    type: 'image/png',
    pixels: 480 ** 2,
    count: 2,
    width: 480,
    height: 480,
  })
  const cancelled = await phone.evaluate(() => {
    const picked = host.media.pickImages().catch(error => ({ ...error }))
    document.querySelector('input[type=file]')!.dispatchEvent(new Event('cancel'))
    return picked
  })
  expect(cancelled).toEqual({ errMsg: 'chooseImage:fail cancel', code: 12, cancelled: true })
})

it('makes a large photo smaller where that may be, and leaves any other picture as it is', async () => {
  const phone = await open()
  const noise = { type: 'gaussian', mean: 128, sigma: 30 } as const
  const draw = (width: number, height: number) =>
    sharp({ create: { width, height, channels: 3, background: 'grey', noise } })
  const files = [
    { name: 'photo.jpg', mimeType: 'image/jpeg', buffer: await draw(3000, 2000).jpeg().toBuffer() },
    { name: 'chat.jpg', mimeType: 'image/jpeg', buffer: await draw(1000, 6000).jpeg().toBuffer() },
    { name: 'drawing.png', mimeType: 'image/png', buffer: await draw(3000, 1000).png().toBuffer() },
  ]
  const pick = async (sizeType: ('original' | 'compressed')[]) => {
    const dialog = phone.waitForEvent('filechooser')
    const widths = phone.evaluate(async sizeType => {
      const { tempFilePaths } = await host.media.pickImages({ count: 3, sizeType })
      return Promise.all(tempFilePaths.map(async path => (await host.media.imageInfo(path)).width))
    }, sizeType)
    await (await dialog).setFiles(files)
    return widths
  }
  expect(await pick(['original'])).toEqual([3000, 1000, 3000])
  expect(await pick(['original', 'compressed'])).toEqual([2048, 1000, 3000])
})

it('captures an element in the points of the screen, and refuses what it cannot draw', async () => {
  const phone = await open()
  const seen = await phone.evaluate(async () => {
    const box = document.createElement('div')
    box.style.cssText = 'width: 120px; height: 80px; background: rgb(200, 40, 60)'
    document.body.append(box)
    const { path, width, height } = await host.media.imageInfo(await host.capture(box))
    const context = document.createElement('canvas').getContext('2d')!
    const picture = new Image()
    picture.src = path
    await picture.decode()
    context.drawImage(picture, 0, 0)
    const colour = [...context.getImageData(100, 100, 1, 1).data]

    const failures = []
    box.innerHTML = '<img src="/nothing.png">'
    failures.push(await host.capture(box).catch(error => error.errMsg))
    box.style.display = 'none'
    failures.push(await host.capture(box).catch(error => error.errMsg))
    failures.push(await host.capture(null).catch(error => error.errMsg))
    return { width, height, colour, failures }
  })
  expect(seen).toEqual({
    width: 240,
    height: 160,
    colour: [200, 40, 60, 255],
    failures: [
      'capture:fail a picture is not readable',
      'capture:fail element without size',
      'capture:fail no such element',
    ],
  })
})

it('plays an animation, and a new one in its place', async () => {
  const data = JSON.parse(readFileSync('public/content/app/gift/bouquet.json', 'utf8'))
  const phone = await open()
  const seen = await phone.evaluate(async data => {
    const box = document.body.appendChild(document.createElement('div'))
    const heard: string[] = []
    const started = (renderer: 'svg' | 'canvas') =>
      new Promise<void>(resolve => {
        const animation = host.animate(box, { data, renderer, loop: true })
        animation.on('DOMLoaded', () => (heard.push(renderer), resolve()))
        animation.on('lottieLoadError', () => (heard.push('error'), resolve()))
      })
    await started('svg')
    await started('canvas')
    return { heard, children: [...box.children].map(child => child.localName) }
  }, data)
  expect(seen).toEqual({ heard: ['svg', 'canvas'], children: ['canvas'] })
})

it('draws with a font whose file did not come at first', async () => {
  const phone = await open()
  const address = '/digits.woff2'
  const load = () =>
    phone.evaluate(async address => {
      const text = document.body.appendChild(document.createElement('span'))
      text.style.font = '40px monospace'
      text.textContent = '1234567890'
      const before = text.offsetWidth
      const isLoaded = await host.loadFont('digits', address)
      text.style.fontFamily = 'digits, monospace'
      return [isLoaded, text.offsetWidth !== before]
    }, address)
  // The app's own stylesheet names it too.
  await phone.addStyleTag({ content: `@font-face { font-family: digits; src: url(${address}) }` })
  await phone.route(`**${address}`, route => route.abort())
  expect(await load()).toEqual([false, false])
  await phone.route(`**${address}`, route => route.fulfill({ path: 'public/static/fonts/barlow-condensed-700.woff2' }))
  expect(await load()).toEqual([true, true])
})

it('tells of the end of an animation once, also when its page comes back after it', async () => {
  const data = { v: '5.12.2', fr: 30, ip: 0, op: 3, w: 10, h: 10, assets: [], layers: [] }
  const phone = await open()
  const seen = await phone.evaluate(async data => {
    const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
    const heard: string[] = []
    const play = (options: { loop?: boolean; loopDelay?: number }) => {
      const box = document.body.appendChild(document.createElement('div'))
      const animation = host.animate(box, { data, ...options })
      const ended = new Promise<void>(resolve => {
        animation.on('lottieComplete', () => (heard.push('end'), resolve()))
        animation.on('loopComplete', () => (heard.push('repeat'), resolve()))
      })
      return { animation, ended }
    }
    const comeBack = async ({ animation, ended }: ReturnType<typeof play>) => {
      await ended
      animation.pause()
      await wait(50)
      animation.play()
      await wait(50)
      animation.stop()
    }
    await comeBack(play({}))
    await comeBack(play({ loop: true, loopDelay: 300 }))
    // The pause between two repetitions runs out while nobody looks.
    const { animation, ended } = play({ loop: true, loopDelay: 50 })
    await ended
    animation.pause()
    await wait(100)
    const repeated = new Promise<void>(resolve => animation.on('loopComplete', resolve))
    animation.play()
    await repeated
    animation.stop()
    return heard
  }, data)
  expect(seen.slice(0, 3)).toEqual(['end', 'repeat', 'repeat'])
  expect(seen.length).toBeGreaterThan(3)
})

it("joins a web page to the app, and tells the operator's pages from others", async () => {
  const phone = await open()
  const seen = await phone.evaluate(async () => {
    async function visit(address: string) {
      const heard: string[] = []
      const view = host.frame(document.body.appendChild(document.createElement('div')), address)
      await new Promise<void>(resolve =>
        view.onMessage(({ action, own, params }) => {
          heard.push([action, own, params?.orderId].join())
          if (action === 'toast') view.call('paid', { orderId: 7 })
          if (action === 'toast' && !own) setTimeout(resolve, 200)
          if (action === 'thanks') resolve()
        }),
      )
      view.close()
      return heard
    }
    const foreign = new URL('/hosted.html', location.href.replace('localhost', '127.0.0.1')).href
    return { own: await visit('/hosted.html'), foreign: await visit(foreign) }
  })
  expect(seen).toEqual({
    own: ['onmounted,true,', 'toast,true,', 'thanks,true,7'],
    foreign: ['onmounted,false,', 'toast,false,'],
  })
})
