import { type CSSProperties, useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { WebViewProps } from './webViewTypes';

/** All but leading the client itself to another page. */
const ALLOWED = 'allow-scripts allow-same-origin allow-forms allow-popups allow-downloads allow-modals';

const DEVICES = ['camera', 'microphone', 'display-capture', 'autoplay', 'fullscreen'];

/**
 * Web pages inside a screen. A browser lets nobody look into a page of another site, or run a script there. A page that
 * knows of this view tells it the address at which it stands, as `{ pageAddress }`, and asks for what it is to find in its
 * storage, as `{ wantsStorage: true }`; the browser vouches for the site from which it comes. Other pages are just shown.
 */
export function WebView(props: WebViewProps) {
	const { url, title, conversation, incognito, onLoadingChange, style, testID } = props;
	const frame = useRef<HTMLIFrameElement>(null);
	const told = useRef(props);
	told.current = props;

	useEffect(() => {
		told.current.onLoadingChange?.(true);
		const listen = ({ source, origin, data }: MessageEvent) => {
			const page = frame.current?.contentWindow;
			if (!page || source !== page || typeof data !== 'object' || data === null) return;
			const { storage, onNavigate, onMessage } = told.current;
			if (data.wantsStorage === true && origin === storage?.origin) {
				page.postMessage({ storage: storage.entries }, storage.origin);
			}
			if (typeof data.pageAddress === 'string' && data.pageAddress.startsWith(`${origin}/`)) {
				onNavigate?.(data.pageAddress);
			} else onMessage?.(JSON.stringify(data));
		};
		window.addEventListener('message', listen);
		return () => window.removeEventListener('message', listen);
	}, []);

	// A `javascript:` address would run with the client's rights.
	if (!/^https?:/.test(url)) return null;
	return (
		<iframe
			ref={frame}
			src={url}
			title={title}
			sandbox={ALLOWED}
			allow={conversation && DEVICES.map(device => `${device} ${conversation}`).join('; ')}
			{...(incognito && { credentialless: '' })}
			onLoad={() => onLoadingChange?.(false)}
			data-testid={testID}
			style={{ border: 0, width: '100%', flex: 1, ...(StyleSheet.flatten(style) as CSSProperties) }}
		/>
	);
}
