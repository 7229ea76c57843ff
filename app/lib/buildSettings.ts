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

/**
 * The public key, in PEM form, of whoever signs what that service and the workspaces say of supported versions. Without it
 * no such document is believed.
 */
export const SUPPORTED_VERSIONS_KEY = process.env.EXPO_PUBLIC_SUPPORTED_VERSIONS_KEY ?? '';

/** Where users write when the app gives them trouble. */
export const SUPPORT_EMAIL = process.env.EXPO_PUBLIC_SUPPORT_EMAIL || 'support@sorvel.example';

/** The page of an Android app in the store, without the query that names the app. */
export const STORE_URL = process.env.EXPO_PUBLIC_STORE_URL || 'https://play.google.com/store/apps/details';

/** The licence under which the app's source is published. */
export const LICENSE_LINK = process.env.EXPO_PUBLIC_LICENSE_URL || `https://${SHORT_LINK_HOST}/i/license`;

export const DOCUMENTATION_LINK = process.env.EXPO_PUBLIC_DOCUMENTATION_URL || 'https://docs.sorvel.example/';
