/*
 * Opens the workspace's administration in a web view and hands it the session from the store, as
 * entries for the page's storage. The script that goes with it helps the page to connect.
 */
import { useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { WebView } from '@/platform/elements/WebView';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useDrawerHeader } from '../useDrawerHeader';
import { reconnectScript } from './reconnectScript';

/**
 * In milliseconds: 31,536,000,000.
 */
const YEAR = 365 * 24 * 60 * 60 * 1000;
/**
 * The page sees Safari on an iPhone, whatever device the app runs on.
 */
const BROWSER =
	'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.0 Mobile/15E148 Safari/604.1';

/** The workspace's own pages for its administrators, who needn't sign in there once more. */
export function AdminPanelView() {
	const { bottom } = useSafeAreaInsets();
	const server = useAppSelector(state => state.server.server);
	const userId = useAppSelector(state => getUserSelector(state).id);
	const token = useAppSelector(state => getUserSelector(state).token);
	// Worked out once per mount; otherwise each render would give the storage a new time.
	const [expires] = useState(() => new Date(Date.now() + YEAR).toISOString());
	const title = i18n.t('Admin_Panel');
	useDrawerHeader({ title });

	// Stands after the hooks, which must run in the same order on each render, and before new
	// URL(), which throws on an empty address.
	if (!server || !userId || !token) return null;
	const storage = {
		origin: new URL(server).origin,
		entries: { 'Meteor.loginToken': token, 'Meteor.userId': userId, 'Meteor.loginTokenExpires': expires }
	};
	return (
		<SafeAreaContainer style={{ paddingBottom: bottom }}>
			<WebView
				url={`${server}/admin/info?layout=embedded`}
				title={title}
				userAgent={BROWSER}
				storage={storage}
				script={reconnectScript}
			/>
		</SafeAreaContainer>
	);
}
