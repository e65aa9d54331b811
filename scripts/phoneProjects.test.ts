/*
 * Checks the changes to native projects and to WeChat's plugin on temporary copies. Each test that
 * changes files writes them to a folder of its own, runs declareNeeds or shrinkThumbnails there
 * and reads the results back from disk. The project samples hold little more than the lines that
 * the changes search for. The plugin's sources come from node_modules, so it must be installed and
 * the tests started in the project's root.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { parse } from 'plist'
import { expect, onTestFinished, test } from 'vitest'
import { declareNeeds, needsOf, shrinkThumbnails } from './phoneProjects'

/** What Capacitor makes, as far as something is changed in it. */
const made = {
  'android/variables.gradle': 'ext {\n    minSdkVersion = 24\n    targetSdkVersion = 36\n}',
  'android/app/build.gradle': '        versionCode 1\n        versionName "1.0"\n',
  'android/app/src/main/AndroidManifest.xml': `<manifest>
    <application>
        <activity android:name=".MainActivity" />
    </application>
    <uses-permission android:name="android.permission.INTERNET" />
</manifest>
`,
  'ios/App/App/Info.plist': '<plist version="1.0"><dict><key>CFBundleDevelopmentRegion</key><string>en</string></dict></plist>',
  'ios/App/App/SceneDelegate.swift': '        SceneDelegateProxy.shared.scene(scene, continue: userActivity)\n',
  'ios/App/App.xcodeproj/project.pbxproj': `				2FAD9762203C412B000D30F8 /* config.xml */,
				CODE_SIGN_STYLE = Automatic;
				CURRENT_PROJECT_VERSION = 1;
				IPHONEOS_DEPLOYMENT_TARGET = 15.0;
				MARKETING_VERSION = 1.0;
`,
}
/**
 * Only files that exist before a run. App.entitlements is made by the run itself, so readAll
 * leaves it out and a test reads it by name.
 */
const files = Object.keys(made) as (keyof typeof made)[]

function folderOf(texts: Record<string, string>) {
  const folder = mkdtempSync(join(tmpdir(), 'projects-'))
  // Vitest accepts this only while a test runs, so folderOf has to be called inside of one.
  onTestFinished(() => rmSync(folder, { recursive: true }))
  for (const [file, text] of Object.entries(texts)) {
    mkdirSync(dirname(join(folder, file)), { recursive: true })
    writeFileSync(join(folder, file), text)
  }
  return { folder, read: (file: string) => readFileSync(join(folder, file), 'utf8') }
}
/**
 * A changed text replaces its whole sample file. The environment is passed as an object, so what
 * is set on the machine doesn't reach the results.
 */
function projects(changed: Partial<typeof made> = {}) {
  const { folder, read } = folderOf({ ...made, ...changed })
  return { read, readAll: () => files.map(read), declare: (env = {}) => declareNeeds(folder, needsOf(env, '1.2.10')) }
}
const wechat = { VITE_WX_APP_ID: 'wx1', VITE_WX_APP_LINK: 'https://shop.example/app/' }

test('both projects get what the client needs, and a second run adds nothing', () => {
  const { read, readAll, declare } = projects()
  declare(wechat)
  const once = readAll()
  // Settings are set to the same values, lists are merged without duplicates and added elements
  // are found by their text, so nothing may appear twice.
  declare(wechat)
  expect(readAll()).toEqual(once)

  expect(read('android/variables.gradle')).toContain('minSdkVersion = 26\n    targetSdkVersion = 36')
  // 1.2.10 becomes (1 × 1000 + 2) × 1000 + 10 = 1002010.
  expect(read('android/app/build.gradle')).toBe('        versionCode 1002010\n        versionName "1.2.10"\n')
  const manifest = new DOMParser().parseFromString(read('android/app/src/main/AndroidManifest.xml'), 'application/xml')
  const named = (path: string) => [...manifest.querySelectorAll(path)].map(element => element.getAttribute('android:name'))
  expect(named('manifest > uses-permission')).toContain('android.permission.ACCESS_FINE_LOCATION')
  expect(named('manifest > queries > package')).toContain('com.tencent.mm')
  expect(named('application > activity-alias')).toEqual([
    '${applicationId}.wxapi.WXEntryActivity',
    '${applicationId}.wxapi.WXPayEntryActivity',
  ])

  expect(parse(read('ios/App/App/Info.plist'))).toMatchObject({
    CFBundleDevelopmentRegion: 'zh_CN',
    NSCameraUsageDescription: expect.any(String),
    LSApplicationQueriesSchemes: expect.arrayContaining(['iosamap', 'weixin', 'weixinULAPI']),
    CFBundleURLTypes: [{ CFBundleURLSchemes: ['wx1'] }],
  })
  expect(parse(read('ios/App/App/App.entitlements'))).toEqual({ 'com.apple.developer.associated-domains': ['applinks:shop.example'] })
  // The pattern follows the order of lines in the sample: the entitlements go in before
  // CODE_SIGN_STYLE, and the target 15.0 is raised to 15.4. Moving lines in the sample breaks it.
  expect(read('ios/App/App.xcodeproj/project.pbxproj')).toMatch(
    /ENTITLEMENTS = App\/App\.entitlements;[^]*VERSION = 1002010;[^]*TARGET = 15\.4;[^]*VERSION = 1\.2\.10;/,
  )
})

test('without an id at WeChat nothing leads back from there, and what is declared already stays', () => {
  const { read, declare } = projects({
    'android/variables.gradle': 'minSdkVersion = 28',
    'ios/App/App/Info.plist': `<plist version="1.0"><dict><key>LSApplicationQueriesSchemes</key><array><string>alipay</string></array></dict></plist>`,
  })
  declare()
  // The larger of 26 and 28 is kept: a minimum is raised, never lowered.
  expect(read('android/variables.gradle')).toBe('minSdkVersion = 28')
  expect(read('android/app/src/main/AndroidManifest.xml')).not.toContain('wxapi')
  const info = parse(read('ios/App/App/Info.plist')) as Record<string, unknown>
  expect(info.LSApplicationQueriesSchemes).toContain('alipay')
  expect(info).not.toHaveProperty('CFBundleURLTypes')
  expect(read('ios/App/App/SceneDelegate.swift')).toBe(made['ios/App/App/SceneDelegate.swift'])
})

test('a project that looks otherwise is not passed over', () => {
  // There is no number after versionCode, so the pattern finds nothing. The error comes before
  // this file is written.
  const { declare } = projects({ 'android/app/build.gradle': 'versionCode = providers.version' })
  expect(() => declare()).toThrow('no longer fits')
})

// A missing part of a version counts as 0, so 2.1 gives 2001000. APP_BUILD replaces the derived
// number and leaves the version alone.
test.each([
  [{}, '1.0.0', 1_000_000],
  [{ APP_VERSION: '2.1' }, '2.1', 2_001_000],
  [{ APP_BUILD: '77' }, '1.0.0', 77],
])('%o makes version %s, build %i', (env, version, buildNumber) => expect(needsOf(env, '1.0.0')).toMatchObject({ version, buildNumber }))

/** Where WeChat's plugin makes its thumbnails. */
const makers = [
  'android/src/main/java/ee/forgr/plugin/capacitor_wechat/WechatImageHelper.java',
  'android/src/main/java/ee/forgr/plugin/capacitor_wechat/CapacitorWechatPlugin.java',
  'ios/Sources/CapacitorWechatPlugin/CapacitorWechat+ShareBuilder.swift',
]
/**
 * Works on copies of the installed sources, so the plugin in node_modules stays as it is.
 * `changed` can alter the texts before they are written.
 */
function wechatPlugin(changed = (text: string) => text) {
  const textOf = (file: string) => changed(readFileSync(join('node_modules/@capgo/capacitor-wechat', file), 'utf8'))
  const { folder, read } = folderOf(Object.fromEntries(makers.map(file => [file, textOf(file)])))
  return { readAll: () => makers.map(read), shrink: () => shrinkThumbnails(folder) }
}

test("WeChat's plugin makes thumbnails that WeChat takes, and a second run changes nothing", () => {
  const { readAll, shrink } = wechatPlugin()
  shrink()
  const once = readAll()
  shrink()
  expect(readAll()).toEqual(once)

  const all = once.join()
  // As a set, all limits found must be the same 32 KB, the one in the inserted Swift function
  // included.
  expect(new Set(all.match(/\d+ \* 1024/g))).toEqual(new Set(['32 * 1024']))
  expect(new Set(all.match(/scaleDown\(bitmap, \d+/g))).toEqual(new Set(['scaleDown(bitmap, 512']))
  // The inserted function ends with the head of `compress`, which takes over the rest of the
  // plugin's own function; finding jpegData after it shows that the two parts fit together.
  expect(all).toMatch(/func makeThumbnail\(.* = 512\)[^]* compress\(scaled\)[^]*func compress\([^]*image\.jpegData/)
})

// Each name belongs to a pattern that shrinkThumbnails searches for, so renaming it stands for a
// plugin whose sources have changed.
test.each(['MAX_THUMB_BYTES', 'scaleDown', 'current.count', 'func makeThumbnail'])('a plugin without %s is not passed over', name => {
  const { shrink } = wechatPlugin(text => text.replaceAll(name, 'other'))
  expect(shrink).toThrow('no longer fits')
})
