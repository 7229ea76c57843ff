/** The names by which screens and stacks are opened, and what each is opened with. */

/** Each area of `views` adds its screens, in its `params.ts`. */
export interface ScreenParams {
	RoomsListView: undefined;
}

export type ScreenName = keyof ScreenParams;

/** What holds further screens: the drawer and its stacks, and the forms above it. */
export type StackName =
	| 'DrawerNavigator'
	| 'ChatsStackNavigator'
	| 'ProfileStackNavigator'
	| 'SettingsStackNavigator'
	| 'AdminPanelStackNavigator'
	| 'AccessibilityStackNavigator'
	| 'NewMessageStackNavigator'
	| 'E2ESaveYourPasswordStackNavigator'
	| 'E2EEnterYourPasswordStackNavigator'
	/** Beside the rooms list of a wide tablet: the sheet in which all forms open. */
	| 'ModalStackNavigator';

/** One of a stack's screens, to open the stack with. */
export type ScreenInStack = {
	[Name in ScreenName]: {
		readonly screen: Name;
		readonly params?: ScreenParams[Name];
		/** Without it the stack's first screen lies below, to go back to. */
		readonly initial?: boolean;
	};
}[ScreenName];

export type RouteName = ScreenName | StackName;

export type AppParams = {
	[Name in RouteName]: Name extends ScreenName ? ScreenParams[Name] : ScreenInStack | undefined;
};

/** What follows the name in a call. */
export type ParamsOf<Name extends RouteName> = undefined extends AppParams[Name]
	? [params?: AppParams[Name]]
	: [params: AppParams[Name]];

/**
 * The screens that the stacks above the open room hold. Their navigators can't be asked for them before they are open;
 * the table of screens tells.
 */
export const formScreens = {
	ModalStackNavigator: new Set<ScreenName>(),
	NewMessageStackNavigator: new Set<ScreenName>(),
	E2ESaveYourPasswordStackNavigator: new Set<ScreenName>(),
	E2EEnterYourPasswordStackNavigator: new Set<ScreenName>()
};
