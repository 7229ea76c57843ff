import type { StyleProp, ViewStyle } from 'react-native';

export interface WebViewProps {
	/** Of the first page: "http:" or "https:". */
	url: string;
	/** What a screen reader calls the view. */
	title: string;
	/** As which browser the view shows itself to the pages. */
	userAgent?: string;
	/** Keeps nothing of the pages beyond the view's life. */
	incognito?: boolean;
	/** Entries that a page finds in its own local storage before its content loads, if it is of this workspace. */
	storage?: PageStorage;
	/** Runs in every page once that has loaded. */
	script?: string;
	/** The address of each page that the view comes to. */
	onNavigate?: (address: string) => void;
	/** Asked before each page, also those inside the page; false keeps the view where it is. */
	mayLoad?: (address: string, isTopFrame: boolean) => boolean;
	/** What a page tells the app, as JSON text. Anybody's page may be open. */
	onMessage?: (text: string) => void;
	/** The site whose pages hold a conversation: they may use camera and microphone, and begin to play by themselves. */
	conversation?: string;
	/** Sent with the first page. */
	headers?: Readonly<Record<string, string>>;
	onLoadingChange?: (isLoading: boolean) => void;
	style?: StyleProp<ViewStyle>;
	testID?: string;
}

export interface PageStorage {
	/** The scheme, the host and the port that the page has to come from. */
	readonly origin: string;
	readonly entries: Readonly<Record<string, string>>;
}
