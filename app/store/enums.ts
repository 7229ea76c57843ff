/** What kind of room a leave or delete is about. `t` stands for a team, which is no room type of its own. */
export enum ERoomType {
	p = 'group',
	c = 'channel',
	d = 'direct',
	t = 'team',
	l = 'omnichannel'
}

/** The way by which a customer's chat came in. */
export enum OmnichannelSourceType {
	WIDGET = 'widget',
	EMAIL = 'email',
	SMS = 'sms',
	APP = 'app',
	API = 'api',
	OTHER = 'other'
}

export enum SortBy {
	Alphabetical = 'alphabetical',
	Activity = 'activity'
}

export enum DisplayMode {
	Condensed = 'condensed',
	Expanded = 'expanded'
}

/** Which navigation tree the app shows. */
export enum RootEnum {
	ROOT_LOADING = 'loading',
	ROOT_OUTSIDE = 'outside',
	ROOT_INSIDE = 'inside',
	ROOT_SET_USERNAME = 'setUsername',
	ROOT_SHARE_EXTENSION = 'shareExtension',
	ROOT_LOADING_SHARE_EXTENSION = 'loadingShareExtension'
}

/** The type letters of a subscription, and the type that a thread carries when it is opened as a room. */
export enum SubscriptionType {
	CHANNEL = 'c',
	GROUP = 'p',
	DIRECT = 'd',
	OMNICHANNEL = 'l',
	THREAD = 'thread'
}
