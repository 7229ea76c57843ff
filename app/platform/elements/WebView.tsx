import { WebView as SystemWebView, type WebViewMessageEvent } from 'react-native-webview';
import { storageScript } from './pageStorage';
import type { WebViewProps } from './webViewTypes';

/**
 * Web pages inside a screen. Only those of the site that is opened may use camera and microphone, and Android tells which
 * pages lie inside another: see `patches/react-native-webview`.
 */
export function WebView({
	url,
	title,
	storage,
	script,
	conversation,
	headers,
	onNavigate,
	mayLoad,
	onMessage,
	onLoadingChange,
	...rest
}: WebViewProps) {
	return (
		<SystemWebView
			{...rest}
			source={{ uri: url, headers: headers && { ...headers } }}
			accessibilityLabel={title}
			injectedJavaScriptBeforeContentLoaded={storage && storageScript(storage)}
			injectedJavaScript={script}
			// Without it no script is run. A page that changes its address without loading says so by a message.
			onMessage={({ nativeEvent }: WebViewMessageEvent) => {
				onNavigate?.(nativeEvent.url);
				onMessage?.(nativeEvent.data);
			}}
			mediaPlaybackRequiresUserAction={!conversation}
			allowsInlineMediaPlayback={!!conversation}
			sharedCookiesEnabled
			onNavigationStateChange={onNavigate && (state => onNavigate(state.url))}
			onShouldStartLoadWithRequest={mayLoad && (request => mayLoad(request.url, request.isTopFrame))}
			onLoadStart={() => onLoadingChange?.(true)}
			onLoadEnd={() => onLoadingChange?.(false)}
		/>
	);
}
