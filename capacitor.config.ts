import { existsSync } from 'node:fs'

if (existsSync('.env')) process.loadEnvFile('.env')

export default {
  appId: process.env.APP_ID || 'com.example.localcommerce',
  appName: '禾木集',
  webDir: 'dist',
  // The session of the web view and that of native requests are one.
  plugins: { CapacitorCookies: { enabled: true }, SplashScreen: { launchAutoHide: false } },
  server: { androidScheme: 'https' },
}
