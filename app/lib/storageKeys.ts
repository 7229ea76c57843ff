/**
 * The names of the entries in the device's key-value stores. What belongs to a workspace joins one of
 * them and the workspace's address with "-": `TOKEN_KEY-address` and `CERTIFICATE_KEY-address`, but
 * `address-E2E_PUBLIC_KEY` and its two neighbours.
 */

// The encrypted store: the session.
export const CURRENT_SERVER = 'currentServer';
/** With a workspace's address: the id of the user signed in there. */
export const TOKEN_KEY = 'logintoken';
/** With a workspace's address: that user's login token. */
export const SESSION_KEY = 'sessiontoken';
/** With a workspace's address: the user and the tokens by which it reaches this device. */
export const PUSH_TOKEN_KEY = 'pushtoken';
/** With a workspace's address: it has said that it sends no pushes. */
export const NO_PUSH_KEY = 'nopush';
/** With a workspace's address: what has been heard of its rooms since the user was there. */
export const HEARD_KEY = 'heard';
/** With a workspace's address: the user is leaving it, and not all of it has been removed yet. */
export const LEAVING_KEY = 'leaving';
/** With a workspace's address: what its last user had written there and not yet sent when their session ended. */
export const UNSENT_WORK_KEY = 'unsentWork';
/** The sessions that have ended here, and not yet in their workspaces. */
export const FAREWELLS_KEY = 'farewells';
/** With a workspace's address and a newcomer's e-mail address: what they have written into its own fields. */
export const REGISTERED_FIELDS_KEY = 'registeredFields';
export const CERTIFICATE_KEY = 'VQ_CERTIFICATE_KEY';
export const E2E_PUBLIC_KEY = 'VQ_E2E_PUBLIC_KEY';
export const E2E_PRIVATE_KEY = 'VQ_E2E_PRIVATE_KEY';
/** The generated encryption password, kept until the user has saved it. */
export const E2E_RANDOM_PASSWORD_KEY = 'VQ_E2E_RANDOM_PASSWORD_KEY';

// The encrypted store: preferences of this device.
export const THEME_PREFERENCES_KEY = 'VQ_THEME_PREFERENCES_KEY';
export const USER_MENTIONS_PREFERENCES_KEY = 'VQ_USER_MENTIONS_PREFERENCES_KEY';
export const ROOM_MENTIONS_PREFERENCES_KEY = 'VQ_ROOM_MENTIONS_PREFERENCES_KEY';
export const AUTOPLAY_GIFS_PREFERENCES_KEY = 'VQ_AUTOPLAY_GIFS_PREFERENCES_KEY';
export const ALERT_DISPLAY_TYPE_PREFERENCES_KEY = 'VQ_ALERT_DISPLAY_TYPE_PREFERENCES_KEY';
/** Which threads the lists of them show. */
export const THREADS_FILTER_KEY = 'threadsFilter';
export const DEFAULT_BROWSER_KEY = 'DEFAULT_BROWSER_KEY';
export const NOTIFICATION_IN_APP_VIBRATION = 'NOTIFICATION_IN_APP_VIBRATION';
/** True while the user has yet to be told that the workspace no longer updates who is online. */
export const NOTIFICATION_PRESENCE_CAP = 'NOTIFICATION_PRESENCE_CAP';

// The plain store.
export const CRASH_REPORT_KEY = 'VQ_CRASH_REPORT_KEY';
export const ANALYTICS_EVENTS_KEY = 'VQ_ANALYTICS_EVENTS_KEY';
