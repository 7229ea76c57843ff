/**
 * Derives one union of actions from what the creators return, so an action's shape is written
 * once, in its creator. `ActionsOf` maps each export of a module to its return type, or to `never`
 * if it is no function, and the index by `keyof Creators` joins these: './actions/appState' gives
 * the actions of `foreground` and `background`. `typeof import` is for the compiler alone and
 * loads no module. A new file of creators counts only once it has a line in `AppAction`.
 */
type ActionsOf<Creators> = {
	[Name in keyof Creators]: Creators[Name] extends (...args: never[]) => infer Action ? Action : never;
}[keyof Creators];

/** Every action that the app dispatches, told apart by `type`. */
export type AppAction =
	| ActionsOf<typeof import('./actions/activeUsers')>
	| ActionsOf<typeof import('./actions/app')>
	| ActionsOf<typeof import('./actions/appState')>
	| ActionsOf<typeof import('./actions/connect')>
	| ActionsOf<typeof import('./actions/createChannel')>
	| ActionsOf<typeof import('./actions/createDiscussion')>
	| ActionsOf<typeof import('./actions/customEmojis')>
	| ActionsOf<typeof import('./actions/deepLinking')>
	| ActionsOf<typeof import('./actions/encryption')>
	| ActionsOf<typeof import('./actions/inAppFeedback')>
	| ActionsOf<typeof import('./actions/inquiry')>
	| ActionsOf<typeof import('./actions/inviteLinks')>
	| ActionsOf<typeof import('./actions/login')>
	| ActionsOf<typeof import('./actions/messages')>
	| ActionsOf<typeof import('./actions/permissions')>
	| ActionsOf<typeof import('./actions/roles')>
	| ActionsOf<typeof import('./actions/room')>
	| ActionsOf<typeof import('./actions/rooms')>
	| ActionsOf<typeof import('./actions/selectedUsers')>
	| ActionsOf<typeof import('./actions/server')>
	| ActionsOf<typeof import('./actions/settings')>
	| ActionsOf<typeof import('./actions/share')>
	| ActionsOf<typeof import('./actions/sortPreferences')>
	| ActionsOf<typeof import('./actions/supportedVersions')>
	| ActionsOf<typeof import('./actions/troubleshootingNotification')>
	| ActionsOf<typeof import('./actions/usersRoles')>
	| ActionsOf<typeof import('./actions/usersTyping')>
	| ActionsOf<typeof import('./actions/videoConf')>;
