import { ActionSheet, Dialog } from 'vant'

// The import statement brings their stylesheets along.
export { ActionSheet, Dialog }
