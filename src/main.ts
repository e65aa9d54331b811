import { askForFirstPage } from './shell/ahead'

/** What the first page shows is asked for at once, while the client itself is still on its way. */
void askForFirstPage()
void import('./client')
