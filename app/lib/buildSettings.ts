/**
 * What a build of the app may set for itself, through the environment of the build command. The bundler
 * puts the values in where these very expressions stand, so they can't be read under a computed name.
 */

/** The host whose web links open the app and lead to its help pages. */
export const SHORT_LINK_HOST = process.env.EXPO_PUBLIC_SHORT_LINK_HOST || 'go.sorvel.example';

/** The hosted service: somebody who types only a workspace's name means the one below this domain. */
export const CLOUD_DOMAIN = process.env.EXPO_PUBLIC_CLOUD_DOMAIN || 'sorvel.example';

/** The community's workspace, which everybody may join. Empty when there is none. */
export const OPEN_WORKSPACE_URL = process.env.EXPO_PUBLIC_OPEN_WORKSPACE_URL ?? '';

/** The service that knows which versions of a workspace the app goes with. Empty when there is none. */
export const SUPPORTED_VERSIONS_URL = process.env.EXPO_PUBLIC_SUPPORTED_VERSIONS_URL ?? '';
