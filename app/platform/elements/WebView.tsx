import { WebView as SystemWebView } from 'react-native-webview';
import { storageScript } from './pageStorage';
import type { WebViewProps } from './webViewTypes';

/** Web pages inside a screen. */
export function WebView({ url, title, storage, script, onNavigate, mayLoad, onLoadingChange, ...rest }: WebViewProps) {
	return (
		<SystemWebView
			{...rest}
			source={{ uri: url }}
			accessibilityLabel={title}
			injectedJavaScriptBeforeContentLoaded={storage && storageScript(storage)}
			injectedJavaScript={script}
			// Without it no script is run.
			onMessage={() => {}}
			sharedCookiesEnabled
			onNavigationStateChange={onNavigate && (state => onNavigate(state.url))}
			onShouldStartLoadWithRequest={mayLoad && (request => mayLoad(request.url))}
			onLoadStart={() => onLoadingChange?.(true)}
			onLoadEnd={() => onLoadingChange?.(false)}
		/>
	);
}
