import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { build, parse } from 'plist'
import { knownApps } from '../src/platform/knownApps.ts'

/** What the client needs of the native projects beside what Capacitor makes. */
interface Needs {
  /** Compared with the newest one at each start of the app. */
  version: string
  /** A store takes only a higher one than it has. */
  buildNumber: number
  /** The id that WeChat knows the app by, and the link by which it leads back to an iPhone. */
  wechatId: string
  wechatLink: string
}

export function needsOf(env: NodeJS.ProcessEnv, versionOfClient: string): Needs {
  const version = env.APP_VERSION || versionOfClient
  const [major, minor = 0, patch = 0] = version.split('.').map(part => parseInt(part))
  return {
    version,
    buildNumber: Number(env.APP_BUILD) || (major * 1000 + minor) * 1000 + patch,
    wechatId: env.VITE_WX_APP_ID ?? '',
    wechatLink: env.VITE_WX_APP_LINK ?? '',
  }
}

/** Declares in the projects that are there what they lack. What is declared already stays as it is. */
export function declareNeeds(folder: string, needs: Needs) {
  if (existsSync(join(folder, 'android'))) declareForAndroid(join(folder, 'android'), needs)
  if (existsSync(join(folder, 'ios'))) declareForIOS(join(folder, 'ios/App'), needs)
}

type Change = (text: string) => string
const change = (file: string, ...changes: Change[]) =>
  writeFileSync(
    file,
    changes.reduce((text, change) => change(text), readFileSync(file, 'utf8')),
  )

/** Where a later Capacitor makes other projects, it is better to know at once than to miss something on a phone. */
const replace = (pattern: RegExp, by: (found: string, value: string) => string): Change => {
  return text => {
    if (text.search(pattern) < 0) throw new Error(`scripts/phoneProjects.ts no longer fits the native sources: they have no ${pattern}.`)
    return text.replace(pattern, by)
  }
}
const set = (setting: RegExp, value: string | number) => replace(setting, found => found.replace(/\S+$/, String(value)))
const raise = (setting: RegExp, least: number) =>
  replace(setting, (found, value) => found.replace(value, String(Math.max(least, Number(value)))))
const unlessThere =
  (mark: string, change: Change): Change =>
  text =>
    text.includes(mark) ? text : change(text)
/** Adds an element of XML as the last one of its parent. */
const add = (parent: string, element: string) =>
  unlessThere(
    element,
    replace(new RegExp(` *</${parent}>`), end => `${element}\n${end}`),
  )

// ---- Android ----

const permissions = ['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION', 'POST_NOTIFICATIONS', 'REQUEST_INSTALL_PACKAGES', 'BLUETOOTH_SCAN']

const wechatActivity = 'ee.forgr.plugin.capacitor_wechat.WechatResponseActivity'
/** WeChat answers to two names in the app's own package. Both lead to the activity of the plugin. */
const wechatActivities = [
  `        <activity
            android:name="${wechatActivity}"
            android:exported="true"
            android:launchMode="singleTask"
            android:theme="@android:style/Theme.Translucent.NoTitleBar" />`,
  ...['WXEntryActivity', 'WXPayEntryActivity'].map(
    name => `        <activity-alias
            android:name="\${applicationId}.wxapi.${name}"
            android:exported="true"
            android:targetActivity="${wechatActivity}" />`,
  ),
]

function declareForAndroid(folder: string, { version, buildNumber, wechatId }: Needs) {
  // The scanner runs on no older Android.
  change(join(folder, 'variables.gradle'), raise(/minSdkVersion = (\d+)/, 26))
  change(join(folder, 'app/build.gradle'), set(/versionCode \d+/, buildNumber), set(/versionName "[^"]*"/, `"${version}"`))
  change(
    join(folder, 'app/src/main/AndroidManifest.xml'),
    ...(wechatId ? wechatActivities : []).map(activity => add('application', activity)),
    ...permissions.map(name => add('manifest', `    <uses-permission android:name="android.permission.${name}" />`)),
    unlessThere('</queries>', add('manifest', '    <queries>\n    </queries>')),
    ...Object.values(knownApps).map(({ android }) => add('queries', `        <package android:name="${android}" />`)),
  )
}

// ---- iOS ----

/** iOS shows its user why the app wants something, and ends an app that doesn't say. */
const reasons = {
  NSCameraUsageDescription: '用于扫描二维码，以及拍摄头像、评价和证件照片',
  NSPhotoLibraryUsageDescription: '用于从相册选择头像、评价和证件照片',
  NSPhotoLibraryAddUsageDescription: '用于将海报和二维码保存到相册',
  NSLocationWhenInUseUsageDescription: '用于查找附近的门店，计算距离和配送范围',
  // The app never asks for this, but what locates it could: the store wants a reason.
  NSLocationAlwaysAndWhenInUseUsageDescription: '用于查找附近的门店，计算距离和配送范围',
}
/** The store also wants to know why the plugins read the times of files, and what the app itself has stored. */
const privacy = {
  NSPrivacyAccessedAPITypes: [
    { NSPrivacyAccessedAPIType: 'NSPrivacyAccessedAPICategoryFileTimestamp', NSPrivacyAccessedAPITypeReasons: ['C617.1'] },
    { NSPrivacyAccessedAPIType: 'NSPrivacyAccessedAPICategoryUserDefaults', NSPrivacyAccessedAPITypeReasons: ['CA92.1'] },
  ],
}

interface PropertyList {
  LSApplicationQueriesSchemes?: string[]
  CFBundleURLTypes?: { CFBundleURLName?: string; CFBundleURLSchemes: string[] }[]
  'com.apple.developer.associated-domains'?: string[]
}
const changeList = (file: string, changed: (list: PropertyList) => object) =>
  writeFileSync(file, build({ ...changed(existsSync(file) ? (parse(readFileSync(file, 'utf8')) as PropertyList) : {}) }))
const joined = (known: string[] = [], ...wanted: string[]) => [...new Set([...known, ...wanted])]

function declareForIOS(folder: string, needs: Needs) {
  const schemes = Object.values(knownApps).map(({ ios }) => ios.replace('://', ''))
  changeList(join(folder, 'App/Info.plist'), info => ({
    ...info,
    ...reasons,
    // The system's own menus speak this language.
    CFBundleDevelopmentRegion: 'zh_CN',
    LSApplicationQueriesSchemes: joined(info.LSApplicationQueriesSchemes, ...schemes),
  }))
  changeList(join(folder, 'App/PrivacyInfo.xcprivacy'), info => ({ ...info, ...privacy }))
  change(
    join(folder, 'App.xcodeproj/project.pbxproj'),
    set(/MARKETING_VERSION = [^;]+/g, needs.version),
    set(/CURRENT_PROJECT_VERSION = [^;]+/g, needs.buildNumber),
    // The oldest web view that runs the client.
    raise(/IPHONEOS_DEPLOYMENT_TARGET = ([\d.]+)/g, 15.4),
    unlessThere('PrivacyInfo.xcprivacy', replace(/.*\bconfig\.xml.*\n/g, besideConfig)),
  )
  if (needs.wechatId && needs.wechatLink) leadBackFromWechat(folder, needs)
}

/** The project names each of its files in four places. Where it has `config.xml` the new one belongs, too. */
const besideConfig = (line: string) => line + line.replaceAll('config.xml', 'PrivacyInfo.xcprivacy').replaceAll('2FAD976', '2FAD986')

/** WeChat comes back by a universal link, and where that fails by a scheme of the app's own. */
function leadBackFromWechat(folder: string, { wechatId, wechatLink }: Needs) {
  changeList(join(folder, 'App/Info.plist'), info => ({
    ...info,
    LSApplicationQueriesSchemes: joined(info.LSApplicationQueriesSchemes, 'weixinULAPI', 'weixinURLParamsAPI'),
    CFBundleURLTypes: [
      ...(info.CFBundleURLTypes ?? []).filter(({ CFBundleURLName }) => CFBundleURLName !== 'weixin'),
      { CFBundleTypeRole: 'Editor', CFBundleURLName: 'weixin', CFBundleURLSchemes: [wechatId] },
    ],
  }))
  const domains = 'com.apple.developer.associated-domains'
  changeList(join(folder, 'App/App.entitlements'), rights => ({
    ...rights,
    [domains]: joined(rights[domains], `applinks:${new URL(wechatLink).host}`),
  }))
  const entitled = (line: string) => `${line.replace(/STYLE = .*/, 'ENTITLEMENTS = App/App.entitlements;')}\n${line}`
  change(join(folder, 'App.xcodeproj/project.pbxproj'), unlessThere('CODE_SIGN_ENTITLEMENTS', replace(/.*CODE_SIGN_STYLE = .*/g, entitled)))
  // The plugin takes the link from a notice that Capacitor doesn't send.
  const notice = `NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": userActivity])`
  change(
    join(folder, 'App/SceneDelegate.swift'),
    unlessThere(
      notice,
      replace(/( *)SceneDelegateProxy\.shared\.scene\(scene, continue: .*/, (line, indent) => `${indent}${notice}\n${line}`),
    ),
  )
}

// ---- WeChat's plugin ----

/**
 * The plugin lowers only the quality. Now it does so with a scaled picture (`compress` is the rest of its function), and where that isn't enough
 * with a smaller one.
 */
const scaleFirst = `    func makeThumbnail(from data: Data, longest: CGFloat = 512) -> Data? {
        guard let picture = UIImage(data: data) else { return nil }
        let side = max(picture.size.width, picture.size.height, longest)
        let size = CGSize(
            width: (picture.size.width * longest / side).rounded(.up),
            height: (picture.size.height * longest / side).rounded(.up)
        )
        let format = UIGraphicsImageRendererFormat()
        format.scale = 1
        let scaled = UIGraphicsImageRenderer(size: size, format: format).image { _ in
            picture.draw(in: CGRect(origin: .zero, size: size))
        }
        let thumbnail = compress(scaled)
        return (thumbnail?.count ?? 0) > 32 * 1024 ? makeThumbnail(from: data, longest: longest / 2) : thumbnail
    }

    func compress(_ image: UIImage) -> Data? {
`

/**
 * WeChat refuses what comes with a thumbnail of more than 32 KB. The plugin allows 128 KB and has no setting for it, so its sources are changed
 * where both builds take them from.
 */
export function shrinkThumbnails(plugin: string) {
  const android = join(plugin, 'android/src/main/java/ee/forgr/plugin/capacitor_wechat')
  change(join(android, 'WechatImageHelper.java'), set(/MAX_THUMB_BYTES = \d+(?= \* 1024;)/, 32))
  change(join(android, 'CapacitorWechatPlugin.java'), set(/buildThumbnail\(WechatImageHelper\.scaleDown\(bitmap, \d+/g, 512))
  change(
    join(plugin, 'ios/Sources/CapacitorWechatPlugin/CapacitorWechat+ShareBuilder.swift'),
    set(/current\.count > \d+(?= \* 1024,)/, 32),
    unlessThere(
      scaleFirst,
      replace(/.*func makeThumbnail\(from data: Data\).*\n.*guard let image = UIImage\(data: data\).*\n/, () => scaleFirst),
    ),
  )
}
