import { askForFirstPage } from './shell/ahead'

/** What the first page shows is asked for at once, while the client itself is still on its way. */
function start() {
  void askForFirstPage()
  void import('./client')
}
// In a browser that is too old index.html has put a message in the place of the client.
if (document.getElementById('app')) start()
