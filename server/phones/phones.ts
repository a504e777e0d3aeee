import page from './phones.html?raw'

/** Two phones side by side, so that one person can try a chat from both ends. */
export const phonesPage = page
