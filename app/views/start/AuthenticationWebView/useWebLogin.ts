import { useEffect, useRef, useState } from 'react';
import { parseAddress } from '@/lib/addresses/addresses';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useDebounce } from '@/lib/waits/debounce';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import fetchWithHeaders from '@/server/httpIdentity';
import { loginOAuthOrSso } from '@/services/session/login';
import { useAppSelector } from '@/store/useAppSelector';
import type { AuthenticationParams } from '../params';
import { parsePageEvent, parseSamlOrCasRedirect } from './loginResults';

/** By then the workspace has heard from the provider, and a burst of addresses is over. */
const SETTLES_AFTER = 3000;

/** Watches where the pages of a login go, and signs in once they are through. */
export function useWebLogin({ url, authType, ssoToken }: AuthenticationParams) {
	const navigation = useAppNavigation();
	const server = useAppSelector(state => state.server.server);
	const siteUrl = useAppSelector(state => state.settings.Site_Url);
	const tokenUrl = useAppSelector(state => state.settings.Accounts_Iframe_api_url);
	const tokenMethod = useAppSelector(state => state.settings.Accounts_Iframe_api_method);
	const [workspace] = useState(connectedWorkspace);
	const [address, setAddress] = useState(url);
	const isSigningIn = useRef(false);
	const hasReturned = useRef(false);

	const closing = useRef<AbortController>(null);
	useEffect(() => {
		const controller = new AbortController();
		closing.current = controller;
		return () => controller.abort();
	}, []);

	async function signIn(credentials: Readonly<Record<string, unknown>>): Promise<void> {
		const signal = closing.current?.signal;
		if (isSigningIn.current || !signal) return;
		isSigningIn.current = true;
		try {
			await loginOAuthOrSso(credentials, workspace, signal);
		} catch (error) {
			// A user who would rather not give a code needn't be told, and needs the login screen either way.
			if (error) log(error);
		}
		isSigningIn.current = false;
		if (!signal.aborted && navigation.isFocused()) navigation.goBack();
	}
	const signInSoon = useDebounce(signIn, SETTLES_AFTER);

	const isOwnPage = ({ origin }: URL) => [server, siteUrl].some(own => own && parseAddress(own)?.origin === origin);

	/** Whether the login at the provider is over. */
	function handleSamlOrCasRedirect(address: string): boolean {
		const result = parseSamlOrCasRedirect(address, authType, ssoToken, isOwnPage);
		if (!result) return false;
		if (hasReturned.current) return true;
		hasReturned.current = true;
		if (result.kind === 'saml') void signIn(result.payload);
		else signInSoon(result.payload);
		return true;
	}

	/** The organisation may know the user already, and then its own server gives their login. */
	const askForToken = useDebounce(
		async () => {
			try {
				if (!tokenUrl) return;
				const question = { method: tokenMethod, signal: closing.current?.signal };
				const { login, loginToken } = await fetchWithHeaders(tokenUrl, question, response => response.json());
				const resume = login || loginToken;
				if (resume) await signIn({ resume });
			} catch (error) {
				// The page stays open for a login by hand.
				log(error);
			}
		},
		SETTLES_AFTER,
		{ leading: true, trailing: false }
	);

	function handlePageEvent(address: string): void {
		const told = parsePageEvent(address, isOwnPage);
		if (told?.event === 'try-iframe-login') askForToken();
		const resume = told?.token || told?.loginToken;
		if (told?.event === 'login-with-token' && resume) signInSoon({ resume });
	}

	return {
		/** Whose page is in front, for the user to see where they type a password. */
		host: parseAddress(address)?.host || address,
		onNavigate(address: string): void {
			setAddress(address);
			if (authType === 'iframe') handlePageEvent(address);
			else handleSamlOrCasRedirect(address);
		},
		/** The last page of a SAML login has nothing to show. */
		mayLoad: (address: string): boolean => authType !== 'saml' || !handleSamlOrCasRedirect(address)
	};
}
