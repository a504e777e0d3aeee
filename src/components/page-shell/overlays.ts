import { dialogs } from './on-demand'

// These answer taps, so they are there before the first one.
void dialogs.confirm()
void dialogs.actions()
