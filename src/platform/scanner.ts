import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner'
import { isPhoneApp } from './phone'

/**
 * Reads a QR code. The phone app has a scanner of its own, which covers the page and shows the `prompt`. In a browser `view`, a part of
 * the page, shows the camera's picture. `signal` ends the scan.
 */
interface ScanRequest {
  prompt: string
  view: HTMLVideoElement
  signal: AbortSignal
}
export type Scan = { text: string } | 'cancelled' | 'refused' | 'failed' | 'absent'

export const scanCode = (request: ScanRequest): Promise<Scan> => (isPhoneApp() ? scanByPhone(request) : scanByCamera(request))

// ---- The phone's scanner ----

const answers: Record<string, Scan> = { 'OS-PLUG-BARC-0006': 'cancelled', 'OS-PLUG-BARC-0007': 'refused' }
const pauseOfBusyScanner = 1000

async function scanByPhone({ prompt, signal }: ScanRequest): Promise<Scan> {
  const { registerPlugin } = await import('@capacitor/core')
  // Not imported from the plugin's own module, which adds a second scanner for browsers: 370 KB that no phone needs.
  const scanner = registerPlugin<CapacitorBarcodeScannerPlugin>('CapacitorBarcodeScanner')
  const [QR_CODE, BACK, PORTRAIT] = [0, 1, 1]
  const options = { hint: QR_CODE, scanInstructions: prompt, scanButton: false, cameraDirection: BACK, scanOrientation: PORTRAIT }

  for (let tries = 3; ; tries--) {
    try {
      return { text: (await scanner.scanBarcode(options)).ScanResult }
    } catch (failure) {
      const { code = '', message = '' } = failure as { code?: string; message?: string }
      const isBusy = /already in progress|another scan/i.test(message)
      if (!isBusy || tries === 1) return answers[code] ?? 'failed'
      await new Promise(done => setTimeout(done, pauseOfBusyScanner))
      if (signal.aborted) return 'cancelled'
    }
  }
}

// ---- The browser's camera ----

const refusals: Record<string, Scan> = { NotAllowedError: 'refused', NotFoundError: 'absent' }

async function scanByCamera({ view, signal }: ScanRequest): Promise<Scan> {
  // Browsers hide the camera from pages that did not come by https.
  if (!navigator.mediaDevices?.getUserMedia) return 'absent'
  const { frameLoop, QRCanvas, rearCamera } = await import('qr/dom.js')
  try {
    const camera = await rearCamera(view)
    const picture = new QRCanvas()
    return await new Promise<Scan>(resolve => {
      const stopLoop = frameLoop(async () => {
        const text = await camera.readFrame(picture, true)
        if (typeof text === 'string') end({ text })
      }, view)
      function end(scan: Scan) {
        stopLoop()
        camera.stop()
        resolve(scan)
      }
      signal.addEventListener('abort', () => end('cancelled'))
      if (signal.aborted) end('cancelled')
    })
  } catch (failure) {
    console.info(failure)
    return refusals[(failure as Error).name] ?? 'failed'
  }
}
