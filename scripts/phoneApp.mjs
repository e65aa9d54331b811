import { existsSync, readFileSync } from 'node:fs'
import { declareNeeds, needsOf, shrinkThumbnails } from './phoneProjects.ts'

// Capacitor runs this in the project's folder, each time that it has made or updated a native project.
if (existsSync('.env')) process.loadEnvFile('.env')
const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
declareNeeds('.', needsOf(process.env, version))
shrinkThumbnails('node_modules/@capgo/capacitor-wechat')
