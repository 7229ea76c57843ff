/*
 * Shows the pages of a login in a web view and leaves the decisions to `useWebLogin`: each address
 * goes to `onNavigate`, and `mayLoad` can hold a page back. The host that comes back becomes the
 * title.
 */
import { useLayoutEffect, useState } from 'react';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { WebView } from '@/platform/elements/WebView';
import { userAgent } from '@/platform/userAgent';
import { eventScript } from './loginResults';
import { useWebLogin } from './useWebLogin';

/** Signs in by web pages that the app has no forms for: the organisation's provider, or the workspace's own login page. */
export function AuthenticationWebView() {
	const navigation = useAppNavigation();
	const { params } = useAppRoute<'AuthenticationWebView'>();
	const { host, onNavigate, mayLoad } = useWebLogin(params);
	const [isLoading, setIsLoading] = useState(false);
	const title = host || 'SSO';

	// Runs again whenever the host changes, so the header follows the login from one site to the
	// next.
	useLayoutEffect(() => {
		navigation.setOptions({ title, headerLeft: () => <HeaderButton.CloseModal /> });
	}, [navigation, title]);

	// Only the `iframe` type gets the script, since it alone reads events from the address. The
	// spinner lies over the web view instead of replacing it, which would restart the login.
	return (
		<SafeAreaContainer testID='authentication-web-view'>
			<WebView
				key={params.url}
				url={params.url}
				title={title}
				userAgent={userAgent}
				incognito
				script={params.authType === 'iframe' ? eventScript : undefined}
				onNavigate={onNavigate}
				mayLoad={mayLoad}
				onLoadingChange={setIsLoading}
			/>
			{isLoading && <VQActivityIndicator size='large' absolute />}
		</SafeAreaContainer>
	);
}
