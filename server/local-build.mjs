/**
 * Where `npm start` and the tests keep the app that they build, with `-maps` its source maps. `dist/` is for what is
 * deployed.
 */
export const LOCAL_APP = 'dist-local/app'
