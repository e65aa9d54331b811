import { existsSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'

if (existsSync('.env')) process.loadEnvFile('.env')

const config: CapacitorConfig = {
  appId: process.env.APP_ID || 'com.example.localcommerce',
  appName: '禾木集',
  webDir: 'dist',
  // The session of the web view and that of native requests are one.
  plugins: { CapacitorCookies: { enabled: true }, SplashScreen: { launchAutoHide: false } },
  server: { androidScheme: 'https' },
}

export default config
