/*
 * Checks that the Android and iOS projects agree with each other and with the Capacitor
 * configuration. The first tests search the native files as plain text, which is read once when
 * the module loads. The last two run code: the phone build without a back end address, and the
 * filling of both projects in a temporary copy.
 */
import { spawnSync } from 'node:child_process'
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import capacitor from '../capacitor.config'
import { fillProjects, newerNode } from './phoneProjects'

/**
 * Paths are relative to the working directory, so the tests must start in the project's root.
 */
const read = (path: string) => readFileSync(path, 'utf8')
const manifest = read('android/app/src/main/AndroidManifest.xml')
const gradle = read('android/app/build.gradle')
const plist = read('ios/App/App/Info.plist')
const xcode = read('ios/App/App.xcodeproj/project.pbxproj')

/**
 * Returns the first group of each match, so a pattern needs the `g` flag and one group. Comparing
 * the whole list also checks how often a setting occurs.
 */
const all = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(([, found]) => found)
/**
 * Finds the string that follows a key in Info.plist; a missing key gives an empty list, which
 * fails the comparison.
 */
const prompt = (key: string) =>
  all(plist, new RegExp(`<key>${key}</key>\\s*<string>(.*)</string>`, 'g'))

test('both phone projects have the same name and version', () => {
  const strings = read('android/app/src/main/res/values/strings.xml')
  expect(all(strings, /name="app_name">(.*)</g)).toEqual([capacitor.appName])
  expect(prompt('CFBundleDisplayName')).toEqual([capacitor.appName])
  expect(all(gradle, /versionName "(.*)"/g)).toEqual(['1.2'])
  // The Xcode project states the version twice, and both places must change together with
  // Gradle's.
  expect(all(xcode, /MARKETING_VERSION = (.*);/g)).toEqual(['1.2', '1.2'])
  expect(all(gradle, /versionCode (.*)/g)).toEqual(['1'])
  expect(all(xcode, /CURRENT_PROJECT_VERSION = (.*);/g)).toEqual(['1', '1'])
})

test('links open the app', () => {
  // Browsers lower-case a URL scheme, and Android matches it case-sensitively.
  expect(all(manifest, /scheme="(.*)"/g)).toEqual(['voVodoruva', 'vovodoruva'])
  expect(plist).toMatch(/<key>CFBundleURLSchemes<\/key>\s*<array>\s*<string>qwapp</)
})

test('the login token stays out of backups', () => {
  expect(all(manifest, /android:allowBackup="(.*)"/g)).toEqual(['false'])
})

// Android refuses a call whose permission is undeclared; iOS terminates an app that lacks the usage
// description.
test.each([
  [
    'locate the phone',
    ['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'],
    '需要您的地理位置',
    'LocationWhenInUse',
  ],
  ['take a photo', ['CAMERA'], '上传交付物', 'Camera'],
  ['record a video', ['CAMERA'], '上传视频类型交付物', 'Microphone'],
  ['pick a photo', [], '读取您的相册', 'PhotoLibrary'],
  [
    'save a photo',
    ['WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'],
    '读取您的相册',
    'PhotoLibraryAdd',
  ],
  ['verify a fingerprint or face', ['USE_FINGERPRINT'], '使用Face', 'FaceID'],
])('both phone projects declare the permission to %s', (_, permissions, text, key) => {
  // The manifest may declare more than these, and an empty list passes with any manifest.
  expect(all(manifest, /android\.permission\.(\w+)"/g)).toEqual(expect.arrayContaining(permissions))
  // `Camera` becomes NSCameraUsageDescription, which must occur exactly once and contain the text.
  expect(prompt(`NS${key}UsageDescription`)).toEqual([expect.stringContaining(text)])
})

test('a phone build without a back end stops and says so', () => {
  const env = { ...process.env, VITE_API_URL: '' }
  // The script runs in a process of its own because it ends with `process.exit`; it stops before
  // the build starts.
  const { status, stderr } = spawnSync('npx', ['tsx', 'scripts/phone.ts'], {
    env,
    encoding: 'utf8',
  })
  expect(status).toBe(1)
  expect(stderr).toContain('VITE_API_URL=https://')
})

test(
  "the phone projects receive the built app and the installation's own id",
  { timeout: 300_000 },
  ({ skip }) => {
    // Tries out the same npx options that `fillProjects` uses, so that a machine which can't get
    // that Node.js skips the test instead of failing it.
    const tool = spawnSync('npx', ['--yes', ...newerNode, '--', 'node', '--version'])
    skip(tool.status !== 0, 'Node.js 24, which this needs, is not to be had here')

    // `cap sync` writes into the projects, so it works on a copy that is removed even if the test
    // fails.
    const folder = mkdtempSync(join(tmpdir(), 'phone-'))
    onTestFinished(() => rmSync(folder, { recursive: true }))
    for (const path of ['android', 'ios', 'capacitor.config.ts', 'package.json']) {
      // Leaves out earlier build output.
      const filter = (file: string) => !/[\\/](build|public|\.gradle)$/.test(file)
      cpSync(path, join(folder, path), { recursive: true, filter })
    }
    // The target is made absolute, because a relative one would be looked up from the temporary
    // folder.
    symlinkSync(resolve('node_modules'), join(folder, 'node_modules'))
    // The source index.html serves as the whole built app, which saves a build and can be compared
    // after the copying.
    cpSync('index.html', join(folder, 'dist/phone/index.html'))

    fillProjects(folder, { ...process.env, PHONE_APP_ID: 'com.example.own' })
    for (const project of ['android/app/src/main/assets', 'ios/App/App']) {
      expect(read(join(folder, project, 'capacitor.config.json'))).toContain('"com.example.own"')
      expect(read(join(folder, project, 'public/index.html'))).toBe(read('index.html'))
    }
    // Xcode's id comes from this file, which `fillProjects` writes after the sync.
    expect(read(join(folder, 'ios/installation.xcconfig'))).toContain('com.example.own')

    // Apple rejects the settings plugin. Every other plugin is in both projects.
    const plugins = (path: string) =>
      new Set(all(read(join(folder, path)), /node_modules\/((?:@[\w-]+\/)?[\w-]+)/g))
    const onIos = plugins('ios/App/CapApp-SPM/Package.swift')
    const onAndroid = [...plugins('android/capacitor.settings.gradle')]
    expect(onAndroid.filter((name) => !onIos.has(name))).toEqual([
      '@capacitor/android',
      'capacitor-native-settings',
    ])
  },
)
